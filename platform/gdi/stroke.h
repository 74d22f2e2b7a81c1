// Lines of wide pens.
#pragma once

#include "platform/gdi/canvas.h"

namespace Layer {

// Draws with the selected pen, corners in sixteenths of a pixel. Everything that one call covers is painted
// once, also where the pen passes twice: an exclusive-or pen restores what it drew before.
void PaintStroke(Canvas& canvas, std::span<const POINT> corners, bool isClosed);

// Pixels from the origin. Lines are cut there, so that a wide pen's edges, in sixteenths, fit 32 bits too.
constexpr int farthestCorner = 1 << 21;
Path CutToReach(std::span<const POINT> corners, bool isClosed); // from pixels to sixteenths

// Several strokes painted as one.
void PaintStrokes(Canvas& canvas, const Path& path);

}
