#include "kest/generic/include/toint32.h"
#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/views.h"

#include <algorithm>
#include <cmath>
#include <numbers>

constexpr double toRadians = std::numbers::pi / 180;
constexpr int mostEllipsePoints = 400;

static double WithinOneTurn(double angle)
{
    const double rest = std::fmod(angle, 360);
    return rest < 0 ? rest + 360 : rest;
}

static VLXpoint Turned(const VLXpoint& point, double cosine, double sine)
{
    return { point.x * cosine + point.y * sine, -point.x * sine + point.y * cosine };
}

void VLXrotatePoint(VLXpoint* point, double angle)
{
    angle = WithinOneTurn(angle);
    if (angle >= 1e-7)
        *point = Turned(*point, std::cos(angle * toRadians), std::sin(angle * toRadians));
}

void VLXrotateXY(double* x, double* y, double angle)
{
    if (!x || !y)
        return;
    VLXpoint point { *x, *y };
    VLXrotatePoint(&point, angle);
    *x = point.x;
    *y = point.y;
}

// A stop that lies whole turns behind the start, once that is no longer negative, means the full ellipse.
static double Sweep(double start, double stop)
{
    const double difference = stop - (start < 0 ? WithinOneTurn(start) : start);
    const double sweep = WithinOneTurn(difference);
    return difference > 1 && sweep < 1e-8 ? 360 : sweep;
}

// The step between two points, in radians, at which the curve still looks round.
static double StepFor(const VLXpoint& radii)
{
    double x, y;
    VLXgetScale(&x, &y);
    const double pixels = std::max({ 0.5, std::abs(x * radii.x), std::abs(y * radii.y) });
    return std::acos(1 - 1 / pixels) / 4;
}

void VLXarcPoints(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation,
    int mostPoints, VLXpoint* points, int* count)
{
    *count = 0;
    const double sweep = Sweep(start, stop) * toRadians;
    if (!points || mostPoints < 2 || radii.x == 0 || radii.y == 0 || !(sweep >= 0.0001))
        return;
    *count = std::max(ToInt32(std::fmin(sweep / StepFor(radii) + 1e-9, mostPoints)), 2);

    const double cosine = std::cos(rotation * toRadians), sine = std::sin(rotation * toRadians);
    for (int i = 0; i < *count; i++) {
        const double angle = start * toRadians + i * sweep / (*count - 1);
        const VLXpoint point
            = Turned({ radii.x * std::cos(angle), -radii.y * std::sin(angle) }, cosine, sine);
        points[i] = { centre.x + point.x, centre.y + point.y };
    }
}

struct EllipseInPixels {
    EllipseInPixels(const VLXpoint& centre, const VLXpoint& radii)
    {
        VLXarcPoints(centre, radii, 0, 360, 0, mostEllipsePoints, points, &count);
        VLXscalePoints(points, count);
    }

    VLXpoint points[mostEllipsePoints]; // the last repeats the first
    int count;
};

void VLXellipse(const VLXpoint& centre, const VLXpoint& radii)
{
    const EllipseInPixels ellipse(centre, radii);
    VLXcall(VLXcurrentTable().poly, ellipse.points, ellipse.count, 0);
}

void VLXfillEllipse(const VLXpoint& centre, const VLXpoint& radii)
{
    const EllipseInPixels ellipse(centre, radii);
    VLXcall(VLXcurrentTable().polyFill, ellipse.points, ellipse.count);
}
