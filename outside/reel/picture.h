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

    // Keeps the last file's image, so that it is read once. False for a file that can't be read.
    bool Draw(HDC dc, const std::string& file, const RECT& place);

private:
    std::string loadedFile;
    GpImage* image = nullptr;
};

// Load gdiplus.dll and free it; a ReelPicture lives between the two.
void OpenImaging();
void CloseImaging();
