// A part of a surface as it shows at a scale.
#pragma once

#include <vector>

#include "platform/gdi/surface.h"

namespace Layer {

struct Stretched {
    // The part counts in the pixels that are shown.
    Stretched(const Surface& surface, double scale, const RECT& part);
    Stretched(const Stretched&) = delete;

    const uint32_t* pixels; // at scale 1 the surface's own
    int rowBytes;

private:
    std::vector<uint32_t> storage;
};

}
