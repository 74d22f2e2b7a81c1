#include "tools/displayart/path.h"

#include <algorithm>
#include <cmath>
#include <numbers>

Point Polar(Point centre, double radius, double degrees)
{
    const double angle = degrees * std::numbers::pi / 180;
    return { centre.x + radius * std::cos(angle), centre.y + radius * std::sin(angle) };
}

Path& Path::operator+=(const Path& other)
{
    figures.insert(figures.end(), other.figures.begin(), other.figures.end());
    return *this;
}

Path Path::Mapped(const std::function<Point(Point)>& map) const
{
    Path mapped = *this;
    for (Figure& figure : mapped.figures)
        std::ranges::transform(figure.points, figure.points.begin(), map);
    return mapped;
}

Path Path::Moved(double x, double y) const
{
    return Mapped([=](Point point) { return Point { point.x + x, point.y + y }; });
}

Path Path::Scaled(double x, double y) const
{
    return Mapped([=](Point point) { return Point { point.x * x, point.y * y }; });
}

Edges Path::Bounds() const
{
    if (figures.empty())
        return {};
    Edges bounds = { INFINITY, -INFINITY, INFINITY, -INFINITY };
    for (const Figure& figure : figures) {
        for (const auto [x, y] : figure.points) {
            bounds = { std::min<float>(bounds.left, x), std::max<float>(bounds.right, x),
                std::min<float>(bounds.bottom, y), std::max<float>(bounds.top, y) };
        }
    }
    return bounds;
}

Path Line(std::vector<Point> points) { return { { { std::move(points), false } } }; }

Path Polygon(std::vector<Point> points) { return { { { std::move(points), true } } }; }

Path Symmetric(std::vector<Point> points)
{
    for (size_t i = points.size(); i-- > 0;)
        points.push_back({ -points[i].x, points[i].y });
    return Polygon(points);
}

static void AddArc(std::vector<Point>& points, Point centre, double radius, double from, double to)
{
    const int steps = std::max(1, int(std::abs(to - from) / 2));
    for (int i = 0; i <= steps; i++)
        points.push_back(Polar(centre, radius, from + (to - from) * i / steps));
}

Path Box(double left, double right, double bottom, double top, double radius)
{
    if (radius <= 0)
        return Polygon({ { left, bottom }, { right, bottom }, { right, top }, { left, top } });
    std::vector<Point> points;
    AddArc(points, { right - radius, top - radius }, radius, 0, 90);
    AddArc(points, { left + radius, top - radius }, radius, 90, 180);
    AddArc(points, { left + radius, bottom + radius }, radius, 180, 270);
    AddArc(points, { right - radius, bottom + radius }, radius, 270, 360);
    return Polygon(points);
}

Path Arc(Point centre, double radius, double fromDegrees, double toDegrees)
{
    std::vector<Point> points;
    AddArc(points, centre, radius, fromDegrees, toDegrees);
    return Line(points);
}

Path Circle(Point centre, double radius) { return Polygon(Arc(centre, radius, 0, 360).figures[0].points); }

Path Spoke(Point centre, double fromRadius, double toRadius, double degrees)
{
    return Line({ Polar(centre, fromRadius, degrees), Polar(centre, toRadius, degrees) });
}
