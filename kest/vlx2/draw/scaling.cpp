#include "kest/generic/include/toint32.h"
#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/views.h"

#include <cmath>

static bool isScaling = true;

void VLXsetScaling(bool on) { isScaling = on; }

static VLXpoint Factors() { return isScaling ? VLXpixelsPerUnit() : VLXpoint { 1, 1 }; }

void VLXscalePoint(VLXpoint* point) { VLXscalePoints(point, 1); }

void VLXscalePoints(VLXpoint* points, int count)
{
    if (!isScaling)
        return;
    const VLXpoint factors = Factors();
    for (int i = 0; i < count; i++) {
        points[i] = points[i] * factors;
        VLXroundPoint(&points[i]);
    }
}

void VLXscalePointExact(VLXpoint* point) { *point = *point * Factors(); }

void VLXscaleRect(VLXrect* rect)
{
    const auto [x, y] = Factors();
    *rect = { rect->x1 * x, rect->y1 * y, rect->x2 * x, rect->y2 * y };
}

void VLXscaleRectToInts(const VLXrect& rect, int* x1, int* y1, int* x2, int* y2)
{
    VLXrect scaled = rect;
    VLXscaleRect(&scaled);
    *x1 = ToInt32(VLXroundCoord(scaled.x1));
    *y1 = ToInt32(VLXroundCoord(scaled.y1));
    *x2 = ToInt32(VLXroundCoord(scaled.x2));
    *y2 = ToInt32(VLXroundCoord(scaled.y2));
}

VLXrect VLXrectInPixels(const VLXrect& rect)
{
    int x1, y1, x2, y2;
    VLXscaleRectToInts(rect, &x1, &y1, &x2, &y2);
    return { double(x1), double(y1), double(x2), double(y2) };
}

void VLXroundPoint(VLXpoint* point)
{
    if (VLXroundsToPixels())
        *point = { std::round(point->x), std::round(point->y) };
}

double VLXroundCoord(double value) { return VLXroundsToPixels() ? std::round(value) : value; }
