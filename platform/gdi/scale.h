// Pictures at another size.
#pragma once

#include "platform/gdi/pixels.h"

namespace Layer {

// Which source pixels, from ... to - 1, fall on each target pixel of a row or a column.
struct Axis {
    struct Part {
        int from, to;
    };
    int first = 0; // the target pixel of the first part
    std::vector<Part> parts;
    double scale, start; // source position = scale * target pixel + start, for mixing neighbours

    // Negative lengths run backwards from their start. Only the target pixels lowest ... limit - 1 count, and
    // of the source what lies in 0 ... size - 1.
    Axis(int start, int length, int sourceStart, int sourceLength, int size, int lowest, int limit);

    Part SourceRange() const;
};

// A 32-bit picture with its own memory, cut out of a larger one at left, top.
struct Picture : Pixels {
    std::vector<uint32_t> storage;
    int left, top;
    Picture(int width, int height, int left = 0, int top = 0);
    Picture(const Picture&) = delete;
};

// Fill the target, which has a pixel for each part of the axes.
void Shrink(const Picture& source, const Axis& columns, const Axis& rows, int mode, Picture& target);
void Interpolate(const Picture& source, const Axis& columns, const Axis& rows, Picture& target);

}
