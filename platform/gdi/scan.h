// Filled outlines as runs of pixels.
#pragma once

#include <span>

#include "platform/gdi/canvas.h"

namespace Layer {

// Closed figures, their corners in sixteenths of a pixel.
class Outline {
public:
    void Add(POINT corner) { corners.push_back(corner); }
    void AddPixel(POINT pixel) { corners.push_back({ pixel.x * 16, pixel.y * 16 }); }
    void Close(); // the figure; the next corner begins another
    void Clear();

    // The runs between top and bottom whose grid points lie inside. Left and upper edges belong to the
    // figure, right and lower ones don't. The result lives until the next call on this thread.
    std::span<const Run> Scan(int fillMode, int top, int bottom) const;

private:
    std::vector<POINT> corners;
    std::vector<size_t> ends;
};

// An empty one for this thread, its memory kept from one drawing call to the next.
Outline& EmptyOutline();

}
