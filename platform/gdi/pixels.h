// Rows of pixels in any of the depths: 1, 4, 8, 24 and 32 bits.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace Layer {

// A pixel's value is its colour (0x00RRGGBB) with 24 and 32 bits, else an index into colors.
struct Pixels {
    int width = 0, height = 0, bitsPerPixel = 32;
    int rowBytes = 0; // negative where the rows lie from bottom to top in memory
    uint8_t* bits = nullptr; // the top row
    std::vector<uint32_t> colors; // 0x00RRGGBB

    uint8_t* Row(int y) const { return bits + ptrdiff_t(y) * rowBytes; }
    uint32_t* Row32(int y) const { return reinterpret_cast<uint32_t*>(Row(y)); }
    bool HasColorTable() const { return bitsPerPixel <= 8; }
};

// Bytes from one row to the next: a multiple of four, but of two for calls such as SetBitmapBits.
constexpr int RowBytes(int width, int bitsPerPixel, int alignment = 4)
{
    int bytes = int((int64_t(width) * bitsPerPixel + 7) / 8);
    return (bytes + alignment - 1) / alignment * alignment;
}

void ReadRow(const Pixels& pixels, int x, int y, int count, uint32_t* values);
void WriteRow(const Pixels& pixels, int x, int y, int count, const uint32_t* values);

uint32_t ColorOf(const Pixels& pixels, uint32_t value);
// The value whose colour comes nearest.
uint32_t ValueOf(const Pixels& pixels, uint32_t color);

// The tables of new pictures with 1, 4 and 8 bits.
std::vector<uint32_t> DefaultColors(int bitsPerPixel);

constexpr uint32_t SwapRedAndBlue(uint32_t color)
{
    return (color & 0xFF) << 16 | (color & 0xFF00) | (color >> 16 & 0xFF);
}

// One colour over another, covering 0 ... 255 parts of it.
inline uint32_t Mix(uint32_t below, uint32_t above, uint32_t coverage)
{
    uint32_t part = coverage + (coverage >> 7); // 0 ... 256
    uint32_t redBlue = ((above & 0xFF00FF) * part + (below & 0xFF00FF) * (256 - part)) >> 8 & 0xFF00FF;
    uint32_t green = ((above & 0xFF00) * part + (below & 0xFF00) * (256 - part)) >> 8 & 0xFF00;
    return redBlue | green;
}

}
