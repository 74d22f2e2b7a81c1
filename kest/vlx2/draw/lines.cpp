// Single lines, and the dashed and patterned polylines that are made of them.
#include "kest/vlx2/draw/inside.h"
#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/views.h"

#include <algorithm>
#include <cmath>

static void DrawRaw(const VLXpoint& start, const VLXpoint& end)
{
    VLXlineRaw(start.x, start.y, end.x, end.y);
}

static void DrawSolid(const VLXpoint& start, const VLXpoint& end)
{
    const VLXpoint ends[] = { start, end };
    VLXpoly(ends, 2, 0);
}

int VLXline(double x1, double y1, double x2, double y2)
{
    VLXsegment segment { { x1, y1 }, { x2, y2 } };
    if (VLXisCulled(&segment))
        return 0;
    VLXscalePoint(&segment.start);
    VLXscalePoint(&segment.end);
    DrawRaw(segment.start, segment.end);
    return 1;
}

void VLXlineRaw(double x1, double y1, double x2, double y2)
{
    const VLXpoint ends[] = { { x1, y1 }, { x2, y2 } };
    VLXcall(VLXcurrentTable().poly, ends, 2, 0);
}

void VLXdashLine(const VLXsegment& given, double dash, double gap)
{
    VLXsegment segment = given;
    const double period = dash + gap;
    if (!(period > 0) || VLXisCulled(&segment))
        return;
    VLXscalePoint(&segment.start);
    VLXscalePoint(&segment.end);
    const VLXpoint exact = segment.end - segment.start, way { std::trunc(exact.x), std::trunc(exact.y) };
    const double length = std::trunc(VLXdistance({}, way));
    VLXpoint stroke = way * (dash / length);
    VLXroundPoint(&stroke);
    for (int piece = 0; piece * period < length && piece < vlxMostPieces; piece++) {
        const VLXpoint from = segment.start + way * (piece * period / length);
        DrawRaw(from, from + stroke);
    }
}

void VLXdashLineOffset(const VLXpoint& offset, const VLXsegment& segment, double dash, double gap)
{
    VLXdashLine(segment + offset, dash, gap);
}

void VLXdashDotLine(const VLXsegment& segment, double firstDash, double secondDash, double gap)
{
    const double length = std::trunc(VLXdistance(segment.start, segment.end));
    const double period = firstDash + secondDash + 2 * gap;
    if (!(period > 0) || (gap == 0 && (firstDash == 0 || secondDash == 0))
        || std::max(firstDash, secondDash) + gap > length)
        return;
    const VLXpoint direction = (segment.end - segment.start) * (1 / length);
    auto draw = [&](double from, double dash) {
        const VLXpoint start = segment.start + direction * from, end = start + direction * dash;
        VLXline(start.x, start.y, end.x, end.y);
    };
    for (int round = 0; round * period < length && round < vlxMostPieces / 2; round++) {
        draw(round * period, firstDash);
        draw(round * period + firstDash + gap, secondDash);
    }
}

static void DrawInRhythm(const VLXsegment& segment, const VLXrhythm& rhythm, double phase)
{
    const double length = VLXdistance(segment.start, segment.end);
    if (!std::isnormal(length))
        return;
    const VLXpoint direction = (segment.end - segment.start) * (1 / length);
    rhythm.Walk(length, phase, [&](double from, double to) {
        DrawSolid(segment.start + direction * from, segment.start + direction * std::min(to, length));
    });
}

void VLXstippleLine(const VLXsegment& given, const char* pattern)
{
    VLXsegment segment = given;
    if (VLXrhythm::CellsOf(pattern) <= 1)
        DrawSolid(segment.start, segment.end);
    else if (!VLXisCulled(&segment))
        DrawInRhythm(segment, VLXrhythm(pattern, VLXstippleUnit()), 0);
}

void VLXstippleLineStyle(const VLXsegment& segment, int style)
{
    VLXstippleLine(segment, VLXgetLineStyle(style));
}

template <typename Draw> static void EachSide(const VLXpoint* points, int count, bool isClosed, Draw draw)
{
    for (int i = 1; i < count + isClosed; i++)
        draw(VLXsegment { points[i - 1], points[i % count] });
}

void VLXdashPoly(const VLXpoint* points, int count, int closed, double dash, double gap)
{
    if (points && count >= 2 && count <= vlxMostPoints)
        EachSide(points, count, closed == 1, [&](const VLXsegment& side) { VLXdashLine(side, dash, gap); });
}

void VLXstipplePoly(const VLXpoint* points, int count, int closed, const char* pattern)
{
    const int cells = VLXrhythm::CellsOf(pattern);
    if (cells <= 1)
        return VLXpoly(points, count, closed);
    if (!points || count < 2 || VLXisCulled(VLXboundsOf(points, count)))
        return;
    const double unit = VLXstippleUnit();
    const VLXrhythm rhythm(pattern, unit);
    double cellsGoneBy = 0;
    // The sides aren't cut to the view, which would shift their dashes.
    EachSide(points, count, closed == 1, [&](const VLXsegment& side) {
        // The cycle is twice the pattern, because an odd number of runs comes back inverted.
        DrawInRhythm(side, rhythm, std::floor(std::fmod(cellsGoneBy, 2 * cells)) * unit);
        cellsGoneBy += VLXdistance(side.start, side.end) / unit;
    });
}

void VLXpolyLineStyle(const VLXpoint* points, int count, int closed, int style)
{
    VLXstipplePoly(points, count, closed, VLXgetLineStyle(style));
}
