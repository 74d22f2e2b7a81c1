// Angles in degrees. Every wrap corrects by one turn, so its input lies within a turn of the range.
#pragma once

constexpr double radiansPerDegree = 0.01745329252;
constexpr double degreesPerRadian = 57.29577951;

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
