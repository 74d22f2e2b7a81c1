// The picture of the frame that shows. Without gdiplus.dll a reel shows only its texts.
#pragma once

#include <string>
#include <windows.h>

struct GpImage;

class ReelPicture {
public:
    ReelPicture() = default;
    ReelPicture(const ReelPicture&) = delete;
    ~ReelPicture();

    // Reads the file only when it is another than last time. False for one that can't be read.
    bool Draw(HDC dc, const std::string& file, const RECT& place);

private:
    std::string loadedFile;
    GpImage* image = nullptr;
};

// Around all use of pictures.
void OpenImaging();
void CloseImaging();
