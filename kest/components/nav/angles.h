// Angles in degrees. Every wrap corrects by one turn, so its input must lie within a turn of the range.
#pragma once

#include "kest/generic/include/within.h"

#include <algorithm>
#include <cmath>

constexpr double radiansPerDegree = 0.01745329252;
constexpr double degreesPerRadian = 57.29577951;

inline double Sin(double angle) { return std::sin(angle * radiansPerDegree); }
inline double Cos(double angle) { return std::cos(angle * radiansPerDegree); }

// Exactly 0 at the angles whose sine or cosine is 0, where rounding would leave a rest.
inline double ExactSin(double angle) { return std::fmod(angle, 180) == 0 ? 0 : Sin(angle); }
inline double ExactCos(double angle) { return std::fmod(angle - 90, 180) == 0 ? 0 : Cos(angle); }

// Courses: [0, 360)
template <typename Real> constexpr Real NormalizeCourse(Real angle)
{
    return angle < 0 ? angle + 360 : angle >= 360 ? angle - 360 : angle;
}

// Longitudes: [-180, 180)
template <typename Real> constexpr Real WrapLongitude(Real angle)
{
    return angle >= 180 ? angle - 360 : angle < -180 ? angle + 360 : angle;
}

// Turns: (-180, 180]
template <typename Real> constexpr Real WrapTurn(Real angle)
{
    return angle > 180 ? angle - 360 : angle <= -180 ? angle + 360 : angle;
}

// To either side no more than the limit.
constexpr double Limited(double value, double limit) { return Within(value, -limit, limit); }
