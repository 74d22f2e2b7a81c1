#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/views.h"

#include <cmath>

static bool isScaling = true;

void VLXsetScaling(bool on) { isScaling = on; }

void VLXscalePoint(VLXpoint* point) { VLXscalePoints(point, 1); }

void VLXscalePoints(VLXpoint* points, int count)
{
    if (!isScaling)
        return;
    double x, y;
    VLXgetScale(&x, &y);
    for (int i = 0; i < count; i++) {
        points[i] = { points[i].x * x, points[i].y * y };
        VLXroundPoint(&points[i]);
    }
}

void VLXroundPoint(VLXpoint* point) { *point = { VLXroundCoord(point->x), VLXroundCoord(point->y) }; }

double VLXroundCoord(double value) { return VLXroundsToPixels() ? std::round(value) : value; }
