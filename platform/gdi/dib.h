// Device-independent bitmaps: the form in which programs and files hand over pictures.
#pragma once

#include <optional>

#include "platform/gdi/objects.h"

namespace Layer {

struct Dib : Pixels {
    bool isBottomUp = false; // how its owner counts the rows; here they always run from the top
    std::vector<uint8_t> unpacked; // where the owner's form has no pixels that could be read in place
};

constexpr size_t unknownSize = SIZE_MAX;

// The header with its colour table; 0 when it is damaged. size: what can be read from there on.
size_t DibHeaderBytes(const void* info, size_t size = unknownSize);

// The colour table. The colours of DIB_PAL_COLORS come from the palette.
std::vector<uint32_t> DibColors(const void* info, UINT usage, Palette* palette);

// lines: how many rows the bits hold, when not all. Nothing when header or size can't be right, or the bits
// end too early.
struct DibBits {
    const void* bits;
    size_t size = unknownSize;
    int lines = INT32_MAX;
};
std::optional<Dib> OpenDib(
    const void* info, const DibBits& bits, UINT usage = DIB_RGB_COLORS, Palette* palette = nullptr);

}
