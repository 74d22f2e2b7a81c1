// Hit tests. They compare with a tolerance, so that a computed point still lies on its edge.
#pragma once

#include "kest/vlx2/draw/geometry.h"

#include <cmath>

struct VLXreal {
    static constexpr double tolerance = 1e-7;
    double dVal;

    constexpr VLXreal(double value = 0)
        : dVal(value)
    {
    }

    friend bool operator==(VLXreal a, VLXreal b) { return std::abs(b.dVal - a.dVal) < tolerance; }
    friend bool operator!=(VLXreal a, VLXreal b) { return std::abs(b.dVal - a.dVal) > tolerance; }
    friend bool operator<=(VLXreal a, VLXreal b) { return a.dVal < b.dVal || a == b; }
    friend bool operator>=(VLXreal a, VLXreal b) { return b <= a; }
    friend bool operator<(VLXreal a, VLXreal b) { return a.dVal < b.dVal && !(a == b); }
    friend bool operator>(VLXreal a, VLXreal b) { return b < a; }

    friend VLXreal operator+(VLXreal a, VLXreal b) { return a.dVal + b.dVal; }
    friend VLXreal operator-(VLXreal a, VLXreal b) { return a.dVal - b.dVal; }
    friend VLXreal operator*(VLXreal a, VLXreal b) { return a.dVal * b.dVal; }
    friend VLXreal operator/(VLXreal a, VLXreal b) { return a.dVal / b.dVal; } // never by 0
};

struct VLXrealPoint {
    VLXreal x, y;

    VLXrealPoint(const VLXpoint& point = {})
        : x(point.x)
        , y(point.y)
    {
    }
    explicit operator VLXpoint() const { return { x.dVal, y.dVal }; }

    bool operator==(const VLXrealPoint& other) const { return x == other.x && y == other.y; }
    bool operator!=(const VLXrealPoint& other) const { return x != other.x || y != other.y; }
};

// Edges and borders count as inside.
bool VLXpointOnSegment(const VLXsegment& segment, const VLXpoint& point);
bool VLXpointInPolygon(const VLXpoint* vertices, int count, const VLXpoint& point, bool* onEdge);
// The flag is also set outside, in line with a side.
bool VLXpointInRect(const VLXrect& rect, const VLXpoint& point, bool* onBorder);
// The flag is never cleared.
bool VLXpointInEllipse(const VLXpoint& centre, const VLXpoint& radii, const VLXpoint& point, bool* onBorder);

// The segments meet in a point, or overlap in a piece.
bool VLXsegmentIntersection(
    const VLXsegment& first, const VLXsegment& second, VLXpoint* point, bool* overlaps, VLXsegment* overlap);
double VLXdistanceToSegment(const VLXsegment& segment, const VLXpoint& point, VLXpoint* nearest);
// A segment whose line misses the ellipse stays as it is. After a cut its right or lower end comes first.
void VLXclipSegmentToEllipse(VLXsegment* segment, const VLXpoint& centre, const VLXpoint& radii);
