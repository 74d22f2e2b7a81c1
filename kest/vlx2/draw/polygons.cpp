#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/views.h"

#include <algorithm>

constexpr int mostPoints = 999;

static VLXpoint pixels[mostPoints]; // the caller's points stay as they are
static bool isCulling = true;

void VLXsetClipTest(bool on) { isCulling = on; }

void VLXgetClipBounds(VLXrect* bounds) { *bounds = { 0, 0, VLXviewWidthUnits(), VLXviewHeightUnits() }; }

static bool Overlap(double a1, double a2, double b1, double b2)
{
    return std::min(a1, a2) <= std::max(b1, b2) && std::min(b1, b2) <= std::max(a1, a2);
}

bool VLXrectVisible(const VLXrect& shape, const VLXrect& bounds)
{
    return Overlap(shape.x1, shape.x2, bounds.x1, bounds.x2)
        && Overlap(shape.y1, shape.y2, bounds.y1, bounds.y2);
}

static VLXrect BoundsOf(const VLXpoint* points, int count)
{
    VLXrect bounds { points->x, points->y, points->x, points->y };
    for (int i = 1; i < count; i++) {
        const auto [x, y] = points[i];
        bounds = { std::min(bounds.x1, x), std::min(bounds.y1, y), std::max(bounds.x2, x),
            std::max(bounds.y2, y) };
    }
    return bounds;
}

// False when there is nothing to draw.
static bool ToPixels(const VLXpoint& offset, const VLXpoint* points, int count)
{
    if (!points || count < 2 || count > mostPoints)
        return false;
    for (int i = 0; i < count; i++)
        pixels[i] = { points[i].x + offset.x, points[i].y + offset.y };
    if (isCulling) {
        VLXrect view;
        VLXgetClipBounds(&view);
        if (!VLXrectVisible(BoundsOf(pixels, count), view))
            return false;
    }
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
