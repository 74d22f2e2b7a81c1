#include "platform/gdi/stroke.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>

#include "platform/gdi/lines.h"
#include "platform/gdi/scan.h"

namespace Layer {

struct Vector {
    double x, y;
    Vector operator+(Vector other) const { return { x + other.x, y + other.y }; }
    Vector operator-(Vector other) const { return { x - other.x, y - other.y }; }
    Vector operator*(double factor) const { return { x * factor, y * factor }; }
    double Length() const { return std::hypot(x, y); }
};

static Vector From(POINT point) { return { double(point.x), double(point.y) }; }
static POINT Rounded(Vector point) { return { LONG(std::lround(point.x)), LONG(std::lround(point.y)) }; }
static double Cross(Vector one, Vector other) { return one.x * other.y - one.y * other.x; }
static double Dot(Vector one, Vector other) { return one.x * other.x + one.y * other.y; }

// Where a line enters and leaves a box, as parts of its length.
using Share = std::pair<double, double>;

static std::optional<Share> ShareWithin(Vector from, Vector to, Vector lowest, Vector highest)
{
    Share share = { 0, 1 };
    for (double Vector::*axis : { &Vector::x, &Vector::y }) {
        const double way = to.*axis - from.*axis;
        const double toLowest = lowest.*axis - from.*axis, toHighest = highest.*axis - from.*axis;
        if (way == 0 && (toLowest > 0 || toHighest < 0))
            return {};
        if (way == 0)
            continue;
        share.first = std::max(share.first, std::min(toLowest / way, toHighest / way));
        share.second = std::min(share.second, std::max(toLowest / way, toHighest / way));
    }
    return share.first <= share.second ? std::optional(share) : std::nullopt;
}

// Corners of a circle of radius 1, enough for the pen's width.
static std::span<const Vector> Circle(int width)
{
    static const auto circles = [] {
        std::vector<std::vector<Vector>> all;
        for (int corners : { 8, 16, 32, 64 }) {
            auto& circle = all.emplace_back();
            for (int i = 0; i < corners; i++)
                circle.push_back({ std::cos(2 * M_PI * i / corners), std::sin(2 * M_PI * i / corners) });
        }
        return all;
    }();
    return circles[size_t(width <= 4 ? 0 : width <= 12 ? 1 : width <= 50 ? 2 : 3)];
}

// Adds the pieces of a stroke to an outline, all turning the same way, so that a winding fill joins them.
class Stroker {
public:
    Stroker(const Pen& pen, Outline& outline, const pixman_box32_t& seen)
        : pen(pen)
        , outline(outline)
        , circle(Circle(pen.width))
        , radius(pen.width * 8.0)
        , lowest { seen.x1 * 16.0 - 10 * radius, seen.y1 * 16.0 - 10 * radius }
        , highest { seen.x2 * 16.0 + 10 * radius, seen.y2 * 16.0 + 10 * radius }
    {
    }

    void Add(std::span<const POINT> corners, bool isClosed)
    {
        if (pen.dashes.empty())
            return AddLine(corners, isClosed);
        std::vector<POINT> all(corners.begin(), corners.end());
        if (isClosed)
            all.push_back(corners.front());
        AddDashes(all);
    }

private:
    void AddLine(std::span<const POINT> corners, bool isClosed)
    {
        size_t count = corners.size(), segments = isClosed ? count : count - 1;
        if (segments == 0 || (count == 2 && corners[0].x == corners[1].x && corners[0].y == corners[1].y))
            return AddDot(From(corners.front()));
        for (size_t i = 0; i < segments; i++) {
            Vector from = From(corners[i]), to = From(corners[(i + 1) % count]);
            bool joinsBefore = i > 0 || isClosed, joinsAfter = i + 1 < segments || isClosed;
            AddSegment(from, to, joinsBefore, joinsAfter);
            if (joinsAfter && pen.joins != PS_JOIN_ROUND)
                AddCorner(from, to, From(corners[(i + 2) % count]));
        }
    }

    void AddDashes(std::span<const POINT> corners)
    {
        std::vector<POINT> piece = { corners.front() };
        size_t dash = 0;
        double left = pen.dashes[0] * 16.0;
        for (size_t i = 1; i < corners.size(); i++) {
            Vector at = From(corners[i - 1]), to = From(corners[i]);
            for (double rest = (to - at).Length(); rest > left; rest = (to - at).Length()) {
                at = at + (to - at) * (left / rest);
                piece.push_back(Rounded(at));
                if (dash % 2 == 0)
                    AddLine(piece, false);
                at = PastUnseenDashes(at, to);
                piece = { Rounded(at) };
                dash = (dash + 1) % pen.dashes.size();
                left = pen.dashes[dash] * 16.0;
            }
            left -= (to - at).Length();
            piece.push_back(corners[i]);
        }
        if (dash % 2 == 0)
            AddLine(piece, false);
    }

    // Further on by whole rounds of the pattern, as far as nothing of them can be seen.
    Vector PastUnseenDashes(Vector at, Vector to) const
    {
        const double round = std::accumulate(pen.dashes.begin(), pen.dashes.end(), 0.0) * 16;
        const double length = (to - at).Length();
        const double unseen = ShareWithin(at, to, lowest, highest).value_or(Share { 1, 1 }).first * length;
        return unseen > round && round > 0 ? at + (to - at) * (std::floor(unseen / round) * round / length)
                                           : at;
    }

    void AddPoint(Vector point) { outline.Add(Rounded(point)); }

    void AddDot(Vector centre)
    {
        for (Vector corner : circle)
            AddPoint(centre + corner * radius);
        outline.Close();
    }

    void AddSegment(Vector from, Vector to, bool joinsBefore, bool joinsAfter)
    {
        double length = (to - from).Length();
        if (length == 0)
            return;
        Vector along = (to - from) * (radius / length), side = { along.y, -along.x };
        AddEnd(to, along, side, joinsAfter);
        AddEnd(from, along * -1, side * -1, joinsBefore);
        outline.Close();
    }

    // From one long side of the segment to the other, around its end.
    void AddEnd(Vector end, Vector along, Vector side, bool isJoined)
    {
        bool isRound = (isJoined ? pen.joins : pen.ends) == 0;
        if (!isRound && !isJoined && pen.ends == PS_ENDCAP_SQUARE)
            end = end + along;
        AddPoint(end + side);
        if (isRound)
            AddHalfCircle(end, side);
        AddPoint(end - side);
    }

    void AddHalfCircle(Vector centre, Vector side)
    {
        size_t count = circle.size();
        double turn = std::atan2(side.y, side.x) / (2 * M_PI);
        auto first = size_t(std::floor((turn + 1) * double(count))) + 1;
        for (size_t i = 0; i < count / 2; i++) {
            Vector corner = circle[(first + i) % count] * radius;
            if (Cross(side, corner) > 0)
                AddPoint(centre + corner);
        }
    }

    // Fills the notch that two segments leave on the outer side of their corner.
    void AddCorner(Vector before, Vector corner, Vector after)
    {
        Vector in = corner - before, out = after - corner;
        double turn = Cross(in, out);
        if (in.Length() == 0 || out.Length() == 0 || turn == 0)
            return;
        double outer = turn > 0 ? radius : -radius;
        Vector first = Vector { in.y, -in.x } * (outer / in.Length());
        Vector second = Vector { out.y, -out.x } * (outer / out.Length());
        std::vector<Vector> points = { corner, corner + first };
        // Beyond ten half widths a mitred corner is cut off.
        double closeness = 1 + Dot(first, second) / (radius * radius);
        if (pen.joins == PS_JOIN_MITER && closeness > 2 / 100.0)
            points.push_back(corner + (first + second) * (1 / closeness));
        points.push_back(corner + second);
        if (turn < 0)
            std::ranges::reverse(points);
        for (Vector point : points)
            AddPoint(point);
        outline.Close();
    }

    const Pen& pen;
    Outline& outline;
    std::span<const Vector> circle;
    double radius;
    Vector lowest, highest; // no piece outside of these reaches what is seen
};

static void PaintOutline(Canvas& canvas, const Outline& outline)
{
    auto extents = canvas.Extents();
    canvas.Paint(outline.Scan(WINDING, extents.y1, extents.y2), canvas.PenInk());
}

void PaintStroke(Canvas& canvas, std::span<const POINT> corners, bool isClosed)
{
    Outline& outline = EmptyOutline();
    Stroker(*canvas->state.pen, outline, canvas.Extents()).Add(corners, isClosed);
    PaintOutline(canvas, outline);
}

Path CutToReach(std::span<const POINT> corners, bool isClosed)
{
    constexpr Vector reach = { farthestCorner, farthestCorner };
    Path path;
    bool isJoined = false;
    for (size_t i = 0; i + (isClosed ? 0 : 1) < corners.size(); i++) {
        const Vector from = From(corners[i]), to = From(corners[(i + 1) % corners.size()]);
        const std::optional<Share> share = ShareWithin(from, to, reach * -1, reach);
        if (!share)
            continue;
        auto at = [&](double part) { return Rounded((from + (to - from) * part) * 16); };
        if (!isJoined)
            path.figures.emplace_back().points.push_back(at(share->first));
        path.figures.back().points.push_back(at(share->second));
        isJoined = share->second == 1;
    }
    return path;
}

void PaintStrokes(Canvas& canvas, const Path& path)
{
    const Pen& pen = *canvas->state.pen;
    if (!pen.IsWide()) {
        for (const Path::Figure& figure : path.figures) {
            auto corners = figure.points;
            for (POINT& corner : corners)
                corner = { (corner.x + 8) >> 4, (corner.y + 8) >> 4 };
            PaintPolyline(canvas, corners, figure.isClosed);
        }
        return;
    }
    Outline& outline = EmptyOutline();
    Stroker stroker(pen, outline, canvas.Extents());
    for (const Path::Figure& figure : path.figures)
        stroker.Add(figure.points, figure.isClosed);
    PaintOutline(canvas, outline);
}

}
