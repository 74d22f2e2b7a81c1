// GIF files. They stay compressed until a frame is shown: all frames of a long film would fill the memory.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "platform/imaging/pixmap.h"

struct GifFileType;

namespace Imaging {

class Gif {
public:
    // Of a file that is damaged further on, the frames before that place. Nothing without a whole frame.
    static std::optional<Gif> Read(std::string_view file);

    size_t FrameCount() const { return patches.size(); }
    // Pass the same picture in each call. The next frame costs least.
    void Show(size_t frame, Pixmap& picture);

private:
    struct Patch {
        int left, top, width, height;
        int disposal; // what becomes of its place before the next one is laid
        size_t start; // in the file
        std::array<uint32_t, 256> colors; // 0 for the transparent one
    };

    bool FindNextPatch(GifFileType& file, size_t start);
    std::vector<uint8_t> Unpack(const Patch& patch) const; // the pixels' colours
    void Lay(const Patch& patch, Pixmap& picture);
    void TakeAway(const Patch& patch, Pixmap& picture);

    int width = 0, height = 0;
    std::string packed;
    std::vector<Patch> patches;
    size_t laid = 0; // patches that the picture has so far
    Pixmap before; // the picture without the last of them, where that is to be taken back
};

}
