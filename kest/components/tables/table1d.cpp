#include "kest/components/tables/table1d.h"

#include <cmath>

Table1D::Table1D(std::initializer_list<Point> list)
{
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
    bool ascending = points.front().x <= points.back().x;
    const Point* line = points.data();
    const Point* lastLine = line + points.size() - 2;
    while (line < lastLine && (ascending ? x > line[1].x : x < line[1].x))
        line++;
    return line->y + (x - line->x) * line->slope;
}

static bool Crosses(const Table1D::Point& start, const Table1D::Point& end, float y)
{
    return start.y < end.y ? start.y < y && y <= end.y : end.y <= y && y < start.y;
}

float Table1D::InverseLookup(float y, int occurrence) const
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

template <typename Member, typename LookUp>
static float Blend(const std::vector<Member>& members, float Member::*position, float value, LookUp lookUp)
{
    if (members.size() < 2)
        return members.empty() ? 0 : lookUp(members[0].table);
    size_t upper = 1;
    while (upper + 1 < members.size() && value >= members[upper].*position)
        upper++;
    const Member &a = members[upper - 1], &b = members[upper];
    float fraction = (value - a.*position) / (b.*position - a.*position);
    return std::lerp(lookUp(a.table), lookUp(b.table), fraction);
}

float Table2D::Lookup(float x, float z) const
{
    return Blend(curves, &Curve::z, z, [&](const Table1D& table) { return table.Lookup(x); });
}

float Table3D::Lookup(float x, float z, float w) const
{
    return Blend(sheets, &Sheet::w, w, [&](const Table2D& table) { return table.Lookup(x, z); });
}
