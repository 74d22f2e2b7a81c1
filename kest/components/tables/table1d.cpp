#include "kest/components/tables/table1d.h"

Table1D::Table1D(std::initializer_list<Point> list) { Init(list); }

void Table1D::InitDynamic(std::span<const Point> list)
{
    Clear();
    Reserve(list.size());
    for (const Point& point : list)
        Add(point.x, point.y);
}

void Table1D::Add(float x, float y)
{
    float slope = 0;
    if (!points.empty()) {
        Point& before = points.back();
        slope = x == before.x ? 0 : (y - before.y) / (x - before.x);
        before.slope = slope;
    }
    points.push_back({ x, y, slope });
}

float Table1D::Lookup(float x) const
{
    if (points.size() < 2)
        return points.empty() ? 0 : points[0].y;
    const bool ascending = points.front().x <= points.back().x;
    auto isBeyond = [&](size_t point) { return ascending ? x > points[point].x : x < points[point].x; };
    const size_t last = points.size() - 2;
    if (segment > last || !isBeyond(segment) || isBeyond(segment + 1)) {
        segment = 0;
        while (segment < last && isBeyond(segment + 1))
            segment++;
    }
    const Point& start = points[segment];
    return start.y + (x - start.x) * start.slope;
}

static bool Crosses(const Table1D::Point& start, const Table1D::Point& end, float y)
{
    return start.y < end.y ? start.y < y && y <= end.y : end.y <= y && y < start.y;
}

float Table1D::InverseLookup(float y, int occurrence) const
{
    if (points.size() >= 2 && points.back().slope == 0) {
        const float start = points.front().y, end = points.back().y;
        if (end < start ? y <= end : y >= end && y > start)
            return points.back().x;
    }
    return Crossing(y, occurrence);
}

float Table1D::Crossing(float y, int occurrence) const
{
    if (points.size() < 2)
        return 0;
    const Point* line = points.data();
    const Point* lastLine = line + points.size() - 2;
    const Point* slope = line; // the first one tells which way the curve leaves its start
    while (slope < lastLine && slope->slope == 0)
        slope++;
    bool atOrBeforeStart = y == line->y || (slope->slope != 0 && (y < line->y) == (slope[0].y < slope[1].y));
    if (!atOrBeforeStart) {
        while (line < lastLine && !(Crosses(line[0], line[1], y) && --occurrence <= 0))
            line++;
    }
    return line->slope == 0 ? line->x : line->x + (y - line->y) / line->slope;
}

int Table1D::CountCrossings(float y) const
{
    int count = 0;
    for (size_t i = 1; i < points.size(); i++)
        count += Crosses(points[i - 1], points[i], y);
    return count;
}

static float Blend(float a, float b, float fraction) { return a + (b - a) * fraction; }

float BlendTable1D(float x, float fraction, const Table1D& a, const Table1D& b)
{
    return Blend(a.Lookup(x), b.Lookup(x), fraction);
}

float BlendTable2D(float x, float z, float fraction, const Table2D& a, const Table2D& b)
{
    return Blend(a.Lookup(x, z), b.Lookup(x, z), fraction);
}

template <typename Member>
static void Follow(TableBracket& last, const std::vector<Member>& members, float Member::*place, float input)
{
    if (last.input == input)
        return;
    last.input = input;
    for (size_t i = 0; i + 1 < members.size(); i++) {
        if (input >= members[i].*place && input < members[i + 1].*place)
            last.segment = i;
    }
    const float lower = members[last.segment].*place, upper = members[last.segment + 1].*place;
    last.fraction = (input - lower) / (upper - lower);
}

float Table2D::Lookup(float x, float z) const
{
    if (curves.size() < 2)
        return curves.empty() ? 0 : curves[0].table.Lookup(x);
    Follow(last, curves, &Curve::z, z);
    return BlendTable1D(x, last.fraction, curves[last.segment].table, curves[last.segment + 1].table);
}

float Table3D::Lookup(float x, float z, float w) const
{
    if (sheets.size() < 2)
        return sheets.empty() ? 0 : sheets[0].table.Lookup(x, z);
    Follow(last, sheets, &Sheet::w, w);
    return BlendTable2D(x, z, last.fraction, sheets[last.segment].table, sheets[last.segment + 1].table);
}
