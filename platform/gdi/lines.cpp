#include "platform/gdi/lines.h"

#include <algorithm>
#include <cstdlib>

#include "platform/gdi/stroke.h"

namespace Layer {

ThinLine::ThinLine(POINT from, POINT to)
    : from(from)
    , to(to)
{
    int width = to.x - from.x, height = to.y - from.y;
    isSteep = std::abs(height) > std::abs(width);
    int along = isSteep ? height : width, across = isSteep ? width : height;
    length = std::abs(along);
    sideLength = std::abs(across);
    forward = along < 0 ? -1 : 1;
    sideways = across < 0 ? -1 : 1;
    bias = across < 0 ? 1 : 0;
}

int ThinLine::SideAt(int64_t step) const
{
    return length ? int((2 * sideLength * step + length - 1 + bias) / (2 * int64_t { length })) : 0;
}

int64_t ThinLine::FirstWithSide(int64_t side) const
{
    if (side <= 0)
        return 0;
    if (side > sideLength)
        return length;
    int64_t double2 = 2 * int64_t { sideLength };
    return (2 * int64_t { length } * side - length + 1 - bias + double2 - 1) / double2;
}

POINT ThinLine::At(int step) const
{
    int along = step * forward, across = SideAt(step) * sideways;
    return isSteep ? POINT { from.x + across, from.y + along } : POINT { from.x + along, from.y + across };
}

// Steps first ... end - 1 in which start + step * direction stays within lowest ... limit - 1.
static void Narrow(int start, int direction, int lowest, int limit, int64_t& first, int64_t& end)
{
    int64_t enter = direction > 0 ? int64_t { lowest } - start : int64_t { start } - limit + 1;
    int64_t leave = direction > 0 ? int64_t { limit } - start : int64_t { start } - lowest + 1;
    first = std::max(first, enter);
    end = std::min(end, leave);
}

static bool Holds(const pixman_box32_t& box, POINT point)
{
    return point.x >= box.x1 && point.x < box.x2 && point.y >= box.y1 && point.y < box.y2;
}

ThinLine::Steps ThinLine::Within(const pixman_box32_t& box) const
{
    if (Holds(box, from) && Holds(box, to))
        return { 0, length };
    int64_t first = 0, end = length;
    int64_t firstSide = 0, endSide = int64_t { sideLength } + 1;
    if (isSteep) {
        Narrow(from.y, forward, box.y1, box.y2, first, end);
        Narrow(from.x, sideways, box.x1, box.x2, firstSide, endSide);
    } else {
        Narrow(from.x, forward, box.x1, box.x2, first, end);
        Narrow(from.y, sideways, box.y1, box.y2, firstSide, endSide);
    }
    if (first >= end || firstSide >= endSide)
        return { 0, 0 };
    if (firstSide > 0)
        first = std::max(first, FirstWithSide(firstSide));
    if (endSide <= sideLength)
        end = std::min(end, FirstWithSide(endSide));
    return first < end ? Steps { int(first), int(end) } : Steps { 0, 0 };
}

// The pixels of part of a line, one after the other.
struct Walk {
    uint32_t* pixel;
    int count;
    ptrdiff_t forward, sideways;
    int error, grows, falls; // a step sideways is due when the error passes zero

    template <typename Put> void Each(Put put)
    {
        for (int i = 0; i < count; i++) {
            put(pixel);
            int straight = error + grows, diagonal = error + (grows - falls);
            bool isDue = straight > 0;
            error = isDue ? diagonal : straight;
            pixel += isDue ? forward + sideways : forward;
        }
    }
};

void PaintLine(Canvas& canvas, const ThinLine& line, const Ink& ink)
{
    if (ink.isNothing || !line.length)
        return;
    Surface& surface = *canvas->surface;
    int top = std::min(line.from.y, line.to.y), bottom = std::max(line.from.y, line.to.y) + 1;
    if (surface.bitsPerPixel != 32) {
        auto [first, end] = line.Within(canvas.Extents());
        for (int i = first; i < end; i++) {
            POINT pixel = line.At(i);
            Run run = { pixel.y, pixel.x, pixel.x + 1 };
            canvas.Paint(std::span(&run, 1), ink);
        }
        return;
    }
    ptrdiff_t rowStep = surface.rowBytes / 4;
    ptrdiff_t forward = line.isSteep ? rowStep * line.forward : line.forward;
    ptrdiff_t sideways = line.isSteep ? line.sideways : rowStep * line.sideways;
    for (const pixman_box32_t& box : canvas.BoxesFrom(top)) {
        if (box.y1 >= bottom)
            break;
        auto [first, end] = line.Within(box);
        if (first >= end)
            continue;
        POINT at = first ? line.At(first) : line.from, to = end < line.length ? line.At(end - 1) : line.to;
        // How far the exact line is from the next sideways step.
        int64_t error = 2 * int64_t { line.sideLength } * first - line.length + line.bias
            - 2 * int64_t { line.length } * std::abs(line.isSteep ? at.x - line.from.x : at.y - line.from.y);
        Walk walk = { surface.Row32(at.y) + at.x, end - first, forward, sideways, int(error),
            2 * line.sideLength, 2 * line.length };
        if (ink.table == copyTable)
            walk.Each([&](uint32_t* pixel) { *pixel = ink.value; });
        else
            walk.Each([&](uint32_t* pixel) { CombineValue(ink.table, pixel, ink.value, 1); });
        canvas.Touch(
            std::min(at.x, to.x), std::min(at.y, to.y), std::max(at.x, to.x) + 1, std::max(at.y, to.y) + 1);
    }
}

// The dashes run on over the whole polyline, one step for each pixel. Gaps take the back colour when the
// context's back mode is opaque.
class DashedPainter {
public:
    explicit DashedPainter(Canvas& canvas)
        : canvas(canvas)
        , dashes(canvas->state.pen->dashes)
        , ink(canvas.PenInk())
        , gapInk(canvas.InkOf(canvas->state.backColor, ink.table))
        , left(int(dashes.front()))
    {
        gapInk.isNothing = canvas->state.backMode != OPAQUE;
    }

    void Paint(const ThinLine& line)
    {
        auto [first, end] = line.Within(canvas.Extents());
        Advance(first);
        for (int i = first; i < end; i++) {
            POINT pixel = line.At(i);
            Run run = { pixel.y, pixel.x, pixel.x + 1 };
            canvas.Paint(std::span(&run, 1), dash % 2 ? gapInk : ink);
            Advance(1);
        }
        Advance(line.Length() - end);
    }

private:
    void Advance(int steps)
    {
        for (; steps >= left; left = int(dashes[dash])) {
            steps -= left;
            dash = (dash + 1) % dashes.size();
        }
        left -= steps;
    }

    Canvas& canvas;
    const std::vector<DWORD>& dashes;
    Ink ink, gapInk;
    size_t dash = 0;
    int left;
};

static void PaintThin(Canvas& canvas, std::span<const POINT> corners, bool isClosed)
{
    auto eachLine = [&](auto paint) {
        for (size_t i = 1; i < corners.size(); i++)
            paint(ThinLine(corners[i - 1], corners[i]));
        if (isClosed)
            paint(ThinLine(corners.back(), corners.front()));
    };
    if (canvas->state.pen->dashes.empty()) {
        Ink ink = canvas.PenInk();
        eachLine([&](const ThinLine& line) { PaintLine(canvas, line, ink); });
    } else {
        DashedPainter painter(canvas);
        eachLine([&](const ThinLine& line) { painter.Paint(line); });
    }
}

void PaintPolyline(Canvas& canvas, std::span<const POINT> corners, bool isClosed)
{
    const Pen& pen = *canvas->state.pen;
    if (pen.style == PS_NULL || corners.empty())
        return;
    auto isFar = [](POINT corner) {
        return std::max(std::abs(int64_t { corner.x }), std::abs(int64_t { corner.y })) > farthestCorner;
    };
    if (std::ranges::any_of(corners, isFar))
        return PaintStrokes(canvas, CutToReach(corners, isClosed));
    if (!pen.IsWide())
        return PaintThin(canvas, corners, isClosed);
    static thread_local std::vector<POINT> fine;
    fine.clear();
    for (POINT corner : corners)
        fine.push_back({ corner.x * 16, corner.y * 16 });
    PaintStroke(canvas, fine, isClosed);
}

}
