#include "platform/gdi/ellipse.h"

#include <algorithm>
#include <cmath>

namespace Layer {

// The gap between the ellipse and a side of its box, at a distance from the middle of that side.
static double Depth(double radius, double otherRadius, double distance)
{
    double part = distance / otherRadius;
    return radius - radius * std::sqrt(std::max(0.0, 1 - part * part));
}

std::vector<EllipseRow> EllipseRows(int width, int height)
{
    if (width <= 0 || height <= 0)
        return {};
    std::vector<EllipseRow> rows(size_t(height), { width, -1 });
    if (width <= 2 || height <= 2) {
        std::ranges::fill(rows, EllipseRow { 0, width - 1 });
        return rows;
    }
    auto add = [&](int x, int y) {
        x = std::min(x, (width - 1) / 2); // the other half mirrors this one
        EllipseRow& row = rows[size_t(std::min(y, (height - 1) / 2))];
        row.outer = std::min(row.outer, x);
        row.inner = std::max(row.inner, x);
    };
    // Flat parts of the ellipse take the nearest pixel in each column, steep parts that in each row.
    double across = (width - 1) / 2.0, down = (height - 1) / 2.0;
    for (int x = 0; x <= (width - 1) / 2; x++) {
        double y = Depth(down, across, across - x);
        if ((across - x) * down * down <= (down - y) * across * across)
            add(x, int(std::lround(y)));
    }
    for (int y = 0; y <= (height - 1) / 2; y++) {
        double x = Depth(across, down, down - y);
        bool isSteep = (across - x) * down * down >= (down - y) * across * across;
        if (isSteep || rows[size_t(y)].inner < 0) // a row may lie between the two kinds
            add(int(std::lround(x)), y);
    }
    add(0, height / 2);
    add(width / 2, 0);
    for (size_t y = 1; y <= size_t(height - 1) / 2; y++)
        rows[y].inner = std::max(rows[y].inner, rows[y - 1].outer - 1);
    for (size_t y = 0; y < rows.size() / 2; y++)
        rows[rows.size() - 1 - y] = rows[y];
    return rows;
}

std::vector<EllipseRow> RoundRectRows(int width, int height, int ellipseWidth, int ellipseHeight)
{
    ellipseWidth = std::clamp(ellipseWidth, 1, std::max(width, 1));
    ellipseHeight = std::clamp(ellipseHeight, 1, std::max(height, 1));
    auto rows = EllipseRows(ellipseWidth, ellipseHeight);
    for (EllipseRow& row : rows) {
        if (2 * (row.inner + 1) >= ellipseWidth)
            row.inner = width - 1 - row.outer; // the flat top and bottom reach from corner to corner
    }
    if (height > ellipseHeight)
        rows.insert(rows.begin() + ellipseHeight / 2, size_t(height - ellipseHeight), EllipseRow { 0, 0 });
    return rows;
}

static int64_t Cross(POINT one, POINT other)
{
    return int64_t { one.x } * other.y - int64_t { one.y } * other.x;
}

static POINT Minus(POINT one, POINT other) { return { one.x - other.x, one.y - other.y }; }

Sector::Sector(POINT centre, POINT first, POINT last)
    : centre(centre)
    , first(Minus(first, centre))
    , last(Minus(last, centre))
{
}

// Rows grow downwards, so counter-clockwise to the eye is where the cross product is negative.
bool Sector::Contains(int x, int y) const
{
    POINT at = Minus({ 2 * x, 2 * y }, centre);
    int64_t opening = -Cross(first, last);
    bool pointsSameWay = int64_t { first.x } * last.x + int64_t { first.y } * last.y > 0;
    if (opening == 0 && pointsSameWay)
        return true;
    bool afterFirst = Cross(first, at) <= 0, beforeLast = Cross(at, last) <= 0;
    return opening >= 0 ? afterFirst && beforeLast : afterFirst || beforeLast;
}

std::vector<POINT> ArcCorners(const RECT& box, POINT first, POINT last)
{
    double x = (box.left + box.right - 1) / 2.0, y = (box.top + box.bottom - 1) / 2.0;
    double across = (box.right - 1 - box.left) / 2.0, down = (box.bottom - 1 - box.top) / 2.0;
    if (across <= 0 || down <= 0)
        return {};
    double from = std::atan2((y - first.y) / down, (first.x - x) / across);
    double to = std::atan2((y - last.y) / down, (last.x - x) / across);
    if (to <= from)
        to += 2 * M_PI;
    int steps = std::clamp(int((to - from) * std::sqrt(std::max(across, down)) * 2), 4, 2000);
    std::vector<POINT> corners;
    for (int i = 0; i <= steps; i++) {
        double angle = from + (to - from) * i / steps;
        corners.push_back({ LONG(std::lround((x + across * std::cos(angle)) * 16)),
            LONG(std::lround((y - down * std::sin(angle)) * 16)) });
    }
    return corners;
}

}
