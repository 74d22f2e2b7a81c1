#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/views.h"

static VLXpoint pixels[vlxMostPoints]; // the caller's points stay as they are

// False when there is nothing to draw.
static bool ToPixels(const VLXpoint& offset, const VLXpoint* points, int count)
{
    if (!points || count < 2 || count > vlxMostPoints)
        return false;
    for (int i = 0; i < count; i++)
        pixels[i] = points[i] + offset;
    if (VLXisCulled(VLXboundsOf(pixels, count)))
        return false;
    VLXscalePoints(pixels, count);
    return true;
}

void VLXpoly(const VLXpoint* points, int count, int closed) { VLXpolyOffset({}, points, count, closed); }

void VLXpolyFill(const VLXpoint* points, int count) { VLXpolyFillOffset({}, points, count); }

void VLXpolyOffset(const VLXpoint& offset, const VLXpoint* points, int count, int closed)
{
    if (ToPixels(offset, points, count))
        VLXcall(VLXcurrentTable().poly, pixels, count, closed);
}

void VLXpolyFillOffset(const VLXpoint& offset, const VLXpoint* points, int count)
{
    if (ToPixels(offset, points, count))
        VLXcall(VLXcurrentTable().polyFill, pixels, count);
}

void VLXpolypolyline(const VLXpoint* points, const int* counts, int lines)
{
    VLXcall(VLXcurrentTable().polypolyline, points, counts, lines);
}

void VLXrectFrame(const VLXrect& rect) { VLXpoly(VLXcornersOf(rect).data(), 4, 1); }

void VLXrectFill(const VLXrect& rect)
{
    if (VLXisCulled(rect))
        return;
    const auto [x1, y1, x2, y2] = VLXrectInPixels(rect);
    VLXcall(VLXcurrentTable().rectFill, x1, y1, x2, y2);
}

void VLXrectFrameOffset(const VLXpoint& offset, const VLXrect& rect) { VLXrectFrame(rect + offset); }
void VLXrectFillOffset(const VLXpoint& offset, const VLXrect& rect) { VLXrectFill(rect + offset); }
