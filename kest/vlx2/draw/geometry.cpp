#include "kest/vlx2/draw/geometry.h"

#include "kest/components/nav/angles.h"

#include <numbers>

double VLXwithinOneTurn(double angle)
{
    const double rest = std::fmod(angle, 360);
    return rest < 0 ? rest + 360 : rest;
}

double VLXwithinHalfTurn(double angle) { return WrapLongitude(std::fmod(angle, 360)); }

double VLXfloor(double value) { return std::floor(value); }

VLXpoint VLXrotated(const VLXpoint& point, double angle)
{
    // Many points in a row are turned by the same angle.
    static double lastAngle = 0, cosine = 1, sine = 0;
    if (angle == 0)
        return point;
    if (angle != lastAngle) {
        const double degrees = VLXwithinOneTurn(angle);
        const double radians = degrees >= 1e-7 ? degrees * (std::numbers::pi / 180) : 0;
        lastAngle = angle;
        cosine = std::cos(radians);
        sine = std::sin(radians);
    }
    return { point.x * cosine + point.y * sine, -point.x * sine + point.y * cosine };
}

void VLXrotatePoint(VLXpoint* point, double angle) { *point = VLXrotated(*point, angle); }

void VLXrotateXY(double* x, double* y, double angle)
{
    if (!x || !y)
        return;
    const VLXpoint point = VLXrotated({ *x, *y }, angle);
    *x = point.x;
    *y = point.y;
}

void VLXrotatePointArray(VLXpoint* points, int count, double angle)
{
    VLXrotatePoints(points, count, angle, 1, 1, 0, 0);
}

void VLXrotatePoints(
    VLXpoint* points, int count, double angle, double scaleX, double scaleY, double offsetX, double offsetY)
{
    const VLXpoint scale { scaleX, scaleY }, offset { offsetX, offsetY };
    for (int i = 0; i < count; i++)
        points[i] = VLXrotated(points[i] * scale, angle) + offset;
}

double VLXdistance(const VLXpoint& a, const VLXpoint& b)
{
    const auto [x, y] = b - a;
    return std::sqrt(x * x + y * y);
}

VLXrect VLXboundsOf(const VLXpoint* points, int count)
{
    VLXrect bounds { points->x, points->y, points->x, points->y };
    for (int i = 1; i < count; i++)
        bounds = VLXrectUnion(bounds, { points[i].x, points[i].y, points[i].x, points[i].y });
    return bounds;
}

VLXrect VLXrectUnion(const VLXrect& a, const VLXrect& b)
{
    return { std::min(a.x1, b.x1), std::min(a.y1, b.y1), std::max(a.x2, b.x2), std::max(a.y2, b.y2) };
}

bool VLXrectHolds(const VLXrect& rect, const VLXpoint& point)
{
    return point.x >= rect.x1 && point.x <= rect.x2 && point.y >= rect.y1 && point.y <= rect.y2;
}

std::array<VLXpoint, 4> VLXcornersOf(const VLXrect& rect)
{
    return { { { rect.x1, rect.y1 }, { rect.x2, rect.y1 }, { rect.x2, rect.y2 }, { rect.x1, rect.y2 } } };
}
