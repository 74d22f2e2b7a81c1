// Pixels with an alpha channel.
#pragma once

#include <cstdint>
#include <vector>

namespace Imaging {

constexpr uint32_t opaque = 0xFF000000;

// Rows from the top. Pixels are 0xAARRGGBB with premultiplied alpha.
struct Pixmap {
    Pixmap() = default;
    Pixmap(int width, int height)
        : width(width)
        , height(height)
        , pixels(size_t(width) * size_t(height))
    {
    }

    uint32_t* Row(int y) { return pixels.data() + size_t(y) * size_t(width); }
    const uint32_t* Row(int y) const { return pixels.data() + size_t(y) * size_t(width); }

    int width = 0, height = 0;
    std::vector<uint32_t> pixels;
};

// A few bytes of a file must not cost more than 256 MB.
constexpr bool IsSoundSize(int64_t width, int64_t height)
{
    constexpr int64_t longest = 16'384, mostPixels = 1 << 26;
    return width > 0 && height > 0 && width <= longest && height <= longest && width * height <= mostPixels;
}

}
