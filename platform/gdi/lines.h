// Lines one pixel wide.
#pragma once

#include "platform/gdi/canvas.h"

namespace Layer {

// The pixels of a line without its last one, numbered from its start. Where the line passes exactly between
// two pixels it takes the upper or the left one, in whatever direction it is drawn.
class ThinLine {
public:
    ThinLine(POINT from, POINT to);

    int Length() const { return length; }
    POINT At(int step) const;
    // The steps whose pixels lie in the box.
    struct Steps {
        int first, end;
    };
    Steps Within(const pixman_box32_t& box) const;

private:
    int SideAt(int64_t step) const;
    int64_t FirstWithSide(int64_t side) const;

    friend void PaintLine(Canvas&, const ThinLine&, const Ink&);

    POINT from, to;
    bool isSteep;
    int length, sideLength; // along its main direction and across it
    int forward, sideways; // 1 or -1
    int bias; // decides exact midpoints
};

void PaintLine(Canvas& canvas, const ThinLine& line, const Ink& ink);

// The corners are pixels of the surface.
void PaintPolyline(Canvas& canvas, std::span<const POINT> corners, bool isClosed);

}
