#include "kest/vlx2/draw/vlxisp.h"

#include <algorithm>

static bool IsBetween(VLXreal value, double one, double other)
{
    return value >= std::min(one, other) && value <= std::max(one, other);
}

static bool IsInRanges(const VLXsegment& segment, const VLXpoint& point)
{
    return IsBetween(point.x, segment.start.x, segment.end.x)
        && IsBetween(point.y, segment.start.y, segment.end.y);
}

static bool IsVertical(const VLXsegment& segment) { return VLXreal(segment.start.x) == segment.end.x; }

namespace {

// The line through a segment that isn't vertical.
struct Line {
    explicit Line(const VLXsegment& segment)
        : slope((segment.start.y - segment.end.y) / (segment.start.x - segment.end.x))
        , intercept(segment.start.y - slope * segment.start.x)
    {
    }
    VLXpoint At(double x) const { return { x, slope * x + intercept }; }

    double slope, intercept;
};

}

bool VLXpointOnSegment(const VLXsegment& segment, const VLXpoint& point)
{
    if (!IsInRanges(segment, point))
        return false;
    const VLXrealPoint start = segment.start, end = segment.end;
    return start == point || end == point || start.x == end.x || start.y == end.y
        || VLXreal(Line(segment).At(point.x).y) == point.y;
}

// Whether the edge crosses the ray up from the point. A vertex on the ray counts as lying left of it, so an
// outline that only touches the ray there crosses it twice or not at all.
static bool PassesAbove(const VLXsegment& edge, const VLXpoint& point)
{
    return (edge.start.x > point.x) != (edge.end.x > point.x) && Line(edge).At(point.x).y < point.y;
}

bool VLXpointInPolygon(const VLXpoint* vertices, int count, const VLXpoint& point, bool* onEdge)
{
    *onEdge = false;
    if (!vertices || count < 1)
        return false;
    if (count == 1)
        return *onEdge = vertices[0] == point;
    bool isInside = false;
    for (int i = 0; i < count; i++) {
        const VLXsegment edge { vertices[i], vertices[(i + 1) % count] };
        if (VLXpointOnSegment(edge, point))
            return *onEdge = true;
        isInside ^= PassesAbove(edge, point);
    }
    return isInside;
}

bool VLXpointInRect(const VLXrect& rect, const VLXpoint& point, bool* onBorder)
{
    const VLXreal x = point.x, y = point.y;
    *onBorder = x == rect.x1 || x == rect.x2 || y == rect.y1 || y == rect.y2;
    return x >= rect.x1 && x <= rect.x2 && y >= rect.y1 && y <= rect.y2;
}

bool VLXpointInEllipse(const VLXpoint& centre, const VLXpoint& radii, const VLXpoint& point, bool* onBorder)
{
    const VLXpoint way = point - centre;
    VLXreal distance = std::abs(way.y), toBorder = std::abs(radii.y);
    if (VLXreal(way.x) != 0) {
        const double slope = way.y / way.x, borderX = 1 / std::hypot(1 / radii.x, slope / radii.y);
        distance = VLXdistance(centre, point);
        toBorder = std::hypot(borderX, slope * borderX);
    }
    if (toBorder == distance)
        *onBorder = true;
    return toBorder >= distance;
}

// Where two segments on one line overlap, compared along the axis given.
static bool Overlap(VLXsegment first, VLXsegment second, double VLXpoint::*axis, VLXpoint* point,
    bool* overlaps, VLXsegment* overlap)
{
    for (VLXsegment* segment : { &first, &second }) {
        if (segment->start.*axis > segment->end.*axis)
            std::swap(segment->start, segment->end);
    }
    const VLXpoint start = first.start.*axis >= second.start.*axis ? first.start : second.start;
    const VLXpoint end = first.end.*axis <= second.end.*axis ? first.end : second.end;
    const VLXreal length = end.*axis - start.*axis;
    *overlaps = length > 0;
    if (length > 0)
        *overlap = { start, end };
    if (length == 0)
        *point = start;
    return length >= 0;
}

bool VLXsegmentIntersection(
    const VLXsegment& first, const VLXsegment& second, VLXpoint* point, bool* overlaps, VLXsegment* overlap)
{
    constexpr double sameVertical = 0.001;
    *overlaps = false;
    if (IsVertical(first) && IsVertical(second)) {
        return std::abs(first.start.x - second.start.x) < sameVertical
            && Overlap(first, second, &VLXpoint::y, point, overlaps, overlap);
    }
    if (IsVertical(first)) {
        *point = Line(second).At(first.start.x);
    } else if (IsVertical(second)) {
        *point = Line(first).At(second.start.x);
    } else {
        const Line one(first), other(second);
        if (VLXreal(one.slope) == other.slope) {
            return VLXreal(one.intercept) == other.intercept
                && Overlap(first, second, &VLXpoint::x, point, overlaps, overlap);
        }
        *point = one.At((other.intercept - one.intercept) / (one.slope - other.slope));
    }
    return IsInRanges(first, *point) && IsInRanges(second, *point);
}

static double Dot(const VLXpoint& a, const VLXpoint& b) { return a.x * b.x + a.y * b.y; }

double VLXdistanceToSegment(const VLXsegment& segment, const VLXpoint& point, VLXpoint* nearest)
{
    const VLXpoint way = segment.end - segment.start;
    const double along = Dot(point - segment.start, way), whole = Dot(way, way);
    *nearest = along <= 0 ? segment.start
        : along >= whole  ? segment.end
                          : segment.start + way * (along / whole);
    return VLXdistance(point, *nearest);
}

void VLXclipSegmentToEllipse(VLXsegment* segment, const VLXpoint& centre, const VLXpoint& radii)
{
    VLXpoint start = segment->start, end = segment->end;
    if (std::max(VLXdistance(start, centre), VLXdistance(end, centre)) <= std::min(radii.x, radii.y))
        return;
    if (start.x == end.x ? start.y > end.y : start.x > end.x)
        std::swap(start, end);

    // With the ellipse squeezed to the unit circle, a quadratic equation says where the line crosses it.
    const VLXpoint squeeze { 1 / radii.x, 1 / radii.y };
    const VLXpoint from = (start - centre) * squeeze, way = (end - start) * squeeze;
    const double a = Dot(way, way), b = Dot(from, way), discriminant = b * b - a * (Dot(from, from) - 1);
    if (!(discriminant >= 0 && a > 0))
        return;
    auto at = [&](double part) { return part <= 0 ? start : part >= 1 ? end : start + (end - start) * part; };
    *segment = { at((-b + std::sqrt(discriminant)) / a), at((-b - std::sqrt(discriminant)) / a) };
}
