// Ellipses and pies. None of them is culled.
#include "kest/generic/include/toint32.h"
#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/views.h"

#include <algorithm>
#include <cmath>
#include <numbers>

constexpr double toRadians = std::numbers::pi / 180;

// One or more whole turns mean the full ellipse. A negative start is first brought within 0 to 360.
static double Sweep(double start, double stop)
{
    const double difference = stop - (start < 0 ? VLXwithinOneTurn(start) : start);
    const double sweep = VLXwithinOneTurn(difference);
    return difference > 1 && sweep < 1e-8 ? 360 : sweep;
}

// The step between two points, in radians, at which the curve still looks round.
static double StepFor(const VLXpoint& radii)
{
    const auto [x, y] = radii * VLXpixelsPerUnit();
    return std::acos(1 - 1 / std::max({ 0.5, std::abs(x), std::abs(y) })) / 4;
}

void VLXarcPoints(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation,
    int mostPoints, VLXpoint* points, int* count)
{
    *count = 0;
    const double sweep = Sweep(start, stop) * toRadians;
    if (!points || mostPoints < 2 || radii.x == 0 || radii.y == 0 || !(sweep >= 0.0001))
        return;
    *count = std::max(ToInt32(std::fmin(sweep / StepFor(radii) + 1e-9, mostPoints)), 2);

    const double first = std::fmod(start, 360) * toRadians;
    for (int i = 0; i < *count; i++) {
        const double angle = first + i * sweep / (*count - 1);
        points[i] = VLXrotated({ radii.x * std::cos(angle), -radii.y * std::sin(angle) }, rotation) + centre;
    }
}

static void Outline(VLXarcBuffer& arc, int closed)
{
    VLXscalePoints(arc.points, arc.count);
    VLXcall(VLXcurrentTable().poly, arc.points, arc.count, closed);
}

static void Fill(VLXarcBuffer& arc)
{
    VLXscalePoints(arc.points, arc.count);
    VLXcall(VLXcurrentTable().polyFill, arc.points, arc.count);
}

void VLXcircle(double x, double y, double radius) { VLXellipse({ x, y }, { radius, radius }); }

void VLXellipse(const VLXpoint& centre, const VLXpoint& radii) { VLXellipseRotated(centre, radii, 0); }

void VLXellipseOffset(const VLXpoint& centre, const VLXpoint& offset, const VLXpoint& radii)
{
    VLXellipse(centre + offset, radii);
}

void VLXellipseRotated(const VLXpoint& centre, const VLXpoint& radii, double rotation)
{
    VLXarcBuffer ellipse(centre, radii, 0, 360, rotation);
    Outline(ellipse, 0); // its last point repeats the first
}

void VLXfillEllipse(const VLXpoint& centre, const VLXpoint& radii)
{
    VLXfillEllipseRotated(centre, radii, 0);
}

void VLXfillEllipseOffset(const VLXpoint& centre, const VLXpoint& offset, const VLXpoint& radii)
{
    VLXfillEllipse(centre + offset, radii);
}

void VLXfillEllipseRotated(const VLXpoint& centre, const VLXpoint& radii, double rotation)
{
    VLXarcBuffer ellipse(centre, radii, 0, 360, rotation);
    Fill(ellipse);
}

void VLXarc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop)
{
    VLXarcRotated(centre, radii, start, stop, 0);
}

void VLXarcRotated(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation)
{
    VLXarcBuffer pie(centre, radii, start, stop, rotation);
    pie.CloseThrough(centre);
    Outline(pie, 1);
}

void VLXfillArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop)
{
    VLXfillArcRotated(centre, radii, start, stop, 0);
}

void VLXfillArcRotated(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation)
{
    VLXarcBuffer pie(centre, radii, start, stop, rotation);
    pie.CloseThrough(centre);
    Fill(pie);
}
