// Points and rectangles in the plane. Angles are degrees, counter-clockwise on a screen whose y grows down.
#pragma once

#include "kest/generic/include/vlxpoint.h"

#include <array>

// Round the origin
VLXpoint VLXrotated(const VLXpoint& point, double angle);
void VLXrotatePoint(VLXpoint* point, double angle);
void VLXrotateXY(double* x, double* y, double angle);
void VLXrotatePointArray(VLXpoint* points, int count, double angle);
// Scaled first, moved last.
void VLXrotatePoints(
    VLXpoint* points, int count, double angle, double scaleX, double scaleY, double offsetX, double offsetY);
inline constexpr auto& VLXrotatePointAt = VLXrotatePoint;
inline constexpr auto& VLXrotateXYAt = VLXrotateXY;

double VLXwithinOneTurn(double angle); // from 0 up to 360
double VLXwithinHalfTurn(double angle); // from -180 up to 180
double VLXfloor(double value);

inline VLXpoint VLXpointAdd(const VLXpoint& a, const VLXpoint& b) { return a + b; }
inline VLXpoint VLXpointSum(VLXpoint* point, const VLXpoint& other) { return *point = *point + other; }
inline VLXpoint VLXpointDiff(VLXpoint* point, const VLXpoint& other) { return *point = *point - other; }
inline bool VLXpointsEqual(const VLXpoint& a, const VLXpoint& b) { return a == b; }
double VLXdistance(const VLXpoint& a, const VLXpoint& b);

// These take and give rectangles whose first corner is the upper left one.
VLXrect VLXboundsOf(const VLXpoint* points, int count); // of one point at least
VLXrect VLXrectUnion(const VLXrect& a, const VLXrect& b);
bool VLXrectHolds(const VLXrect& rect, const VLXpoint& point); // its border counts
inline double VLXrectWidth(const VLXrect& rect) { return rect.x2 - rect.x1; }
std::array<VLXpoint, 4> VLXcornersOf(const VLXrect& rect);
