// Open arcs and chords, and every curve with a pattern.
#include "kest/components/nav/angles.h"
#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/draw/pens.h"

#include <numbers>

void VLXdrawArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop)
{
    VLXdrawArcRotated(centre, radii, start, stop, 0);
}

void VLXdrawArcRotated(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation)
{
    const VLXarcBuffer arc(centre, radii, start, stop, rotation);
    VLXpoly(arc.points, arc.count, 0);
}

void VLXchord(const VLXpoint& centre, const VLXpoint& radii, double start, double stop)
{
    VLXchordRotated(centre, radii, start, stop, 0);
}

void VLXchordRotated(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation)
{
    const VLXarcBuffer arc(centre, radii, start, stop, rotation);
    VLXpoly(arc.points, arc.count, 1);
}

void VLXfillChord(const VLXpoint& centre, const VLXpoint& radii, double start, double stop)
{
    VLXfillChordRotated(centre, radii, start, stop, 0);
}

void VLXfillChordRotated(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double rotation)
{
    const VLXarcBuffer arc(centre, radii, start, stop, rotation);
    VLXpolyFill(arc.points, arc.count);
}

void VLXfillChordBox(double x1, double y1, double x2, double y2, double x3, double y3, double x4, double y4)
{
    const VLXpoint radii { (x2 - x1) / 2, (y2 - y1) / 2 }, centre { x1 + radii.x, y1 + radii.y };
    auto towards
        = [&](double x, double y) { return 180 - std::atan2(centre.y - y, centre.x - x) * degreesPerRadian; };
    VLXfillChord(centre, radii, towards(x3, y3), towards(x4, y4));
}

// How many degrees a unit of length takes along the ellipse, whose perimeter is only estimated.
static double DegreesPerUnit(const VLXpoint& radii)
{
    const double a = std::abs(radii.x), b = std::abs(radii.y);
    const double flatness = std::pow((a - b) / (a + b), 2) / 4;
    return 360 / (std::numbers::pi / 4 * (a + b) * (3 * (1 + flatness) + 1 / (1 - flatness)));
}

static VLXrhythm EvenDashes(const VLXpoint& radii, double dash)
{
    constexpr double finest = 0.001;
    return { std::max(dash * DegreesPerUnit(radii), finest) };
}

static void DrawInRhythm(const VLXpoint& centre, const VLXpoint& radii, double start, double sweep,
    double rotation, const VLXrhythm& rhythm)
{
    const double first = VLXwithinOneTurn(start);
    rhythm.Walk(sweep, 0, [&](double from, double to) {
        VLXdrawArcRotated(centre, radii, first + from, first + std::min(to, sweep), rotation);
    });
}

// Dashes from an angle to itself go all the way round; a pattern draws nothing there.
static double SweepOfDashes(double start, double stop) { return stop - start + (stop <= start ? 360 : 0); }
static double StopOfPattern(double start, double stop) { return stop < start ? stop + 360 : stop; }

void VLXdashArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double dash)
{
    DrawInRhythm(centre, radii, start, SweepOfDashes(start, stop), 0, EvenDashes(radii, dash));
}

void VLXdashDotArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop, double firstDash,
    double secondDash, double gap)
{
    const double degrees = DegreesPerUnit(radii);
    DrawInRhythm(centre, radii, start, SweepOfDashes(start, stop), 0,
        { firstDash * degrees, gap * degrees, secondDash * degrees, gap * degrees });
}

static bool IsSolid(const char* pattern)
{
    const int cells = VLXrhythm::CellsOf(pattern);
    return cells <= 0 || (cells == 1 && pattern[1]);
}

static bool HasDashes(const char* pattern) { return VLXrhythm::CellsOf(pattern) > 1; }

void VLXstippleArc(const VLXpoint& centre, const VLXpoint& radii, double start, double stop,
    const char* pattern, double rotation)
{
    stop = StopOfPattern(start, stop);
    if (IsSolid(pattern))
        VLXdrawArcRotated(centre, radii, start, stop, rotation);
    if (HasDashes(pattern)) {
        const VLXrhythm rhythm(pattern, VLXstippleUnit() * DegreesPerUnit(radii));
        DrawInRhythm(centre, radii, start, stop - start, rotation, rhythm);
    }
}

void VLXstippleArcUpright(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, const char* pattern)
{
    VLXstippleArc(centre, radii, start, stop, pattern, 0);
}

void VLXstippleArcLineStyle(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, int style, double rotation)
{
    VLXstippleArc(centre, radii, start, stop, VLXgetLineStyle(style), rotation);
}

void VLXstippleArcLineStyleUpright(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, int style)
{
    VLXstippleArcLineStyle(centre, radii, start, stop, style, 0);
}

void VLXstippleChord(const VLXpoint& centre, const VLXpoint& radii, double start, double stop,
    const char* pattern, double rotation)
{
    if (IsSolid(pattern))
        VLXchordRotated(centre, radii, start, StopOfPattern(start, stop), rotation);
    if (!HasDashes(pattern))
        return;
    VLXstippleArc(centre, radii, start, stop, pattern, rotation);
    const VLXarcBuffer arc(centre, radii, start, StopOfPattern(start, stop), rotation);
    if (arc.count)
        VLXstippleLine({ arc.points[0], arc.points[arc.count - 1] }, pattern);
}

void VLXstippleChordLineStyle(
    const VLXpoint& centre, const VLXpoint& radii, double start, double stop, int style, double rotation)
{
    VLXstippleChord(centre, radii, start, stop, VLXgetLineStyle(style), rotation);
}

void VLXdashEllipse(const VLXpoint& centre, const VLXpoint& radii, double dash)
{
    VLXdashArc(centre, radii, 0, 360, dash);
}

// Here the last dash is drawn whole, also where it runs into the first.
void VLXdashEllipseOffset(const VLXpoint& centre, const VLXpoint& offset, const VLXpoint& radii, double dash)
{
    EvenDashes(radii, dash).Walk(360, 0, [&](double from, double to) {
        VLXdrawArc(centre + offset, radii, from, to);
    });
}

void VLXellipsePattern(const VLXpoint& centre, const VLXpoint& radii, const char* pattern)
{
    VLXellipsePatternRotated(centre, radii, pattern, 0);
}

void VLXellipsePatternRotated(
    const VLXpoint& centre, const VLXpoint& radii, const char* pattern, double rotation)
{
    VLXstippleArc(centre, radii, 0, 360, pattern, rotation);
}

void VLXellipseLineStyle(const VLXpoint& centre, const VLXpoint& radii, int style)
{
    VLXellipseLineStyleRotated(centre, radii, style, 0);
}

void VLXellipseLineStyleRotated(const VLXpoint& centre, const VLXpoint& radii, int style, double rotation)
{
    VLXstippleArcLineStyle(centre, radii, 0, 360, style, rotation);
}
