// Outlines to fill or stroke, with y upwards.
#pragma once

#include <functional>
#include <vector>

#include "kest/display/draw/geometry.h"

struct Point {
    double x, y;
};

// Degrees count counter-clockwise from the right.
Point Polar(Point centre, double radius, double degrees);

struct Path {
    struct Figure {
        std::vector<Point> points;
        bool isClosed;
    };
    std::vector<Figure> figures;

    Path& operator+=(const Path& other);
    friend Path operator+(Path first, const Path& second) { return first += second; }

    Path Mapped(const std::function<Point(Point)>& map) const;
    Path Moved(double x, double y) const;
    Path Scaled(double x, double y) const;
    Edges Bounds() const;
};

Path Line(std::vector<Point> points);
Path Polygon(std::vector<Point> points);
// The closed shape whose right half is given, from one end to the other. The left half mirrors it in x = 0.
Path Symmetric(std::vector<Point> rightHalf);
Path Box(double left, double right, double bottom, double top, double cornerRadius = 0);
Path Arc(Point centre, double radius, double fromDegrees, double toDegrees);
Path Circle(Point centre, double radius);
Path Spoke(Point centre, double fromRadius, double toRadius, double degrees);
