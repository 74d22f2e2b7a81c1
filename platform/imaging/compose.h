// Lays a part of one picture over another: stretched, without its key colours, more or less opaque.
#pragma once

#include <gdiplus.h>
#include <optional>

#include "platform/imaging/pixmap.h"

struct GpImageAttributes {
    struct KeyRange {
        ARGB low, high;
    };

    std::optional<KeyRange> keys;
    float opacity = 1;
};

namespace Imaging {

struct Area {
    int x, y, width, height;
};

struct Overlay {
    const Pixmap& picture;
    Area from, to; // where the first lies outside the picture, the target stays as it is
    GpImageAttributes attributes = {};

    RECT Reach(const RECT& limits) const; // the part of them that it covers; all 0 for none
};

// Draws on this rectangle of the target: `pixels` are its rows, one after another without a gap.
void Compose(const Overlay& overlay, uint32_t* pixels, const RECT& place);

}
