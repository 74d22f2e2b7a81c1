// A clamp for limits that come from a file.
#pragma once

// The two limits may come in either order.
constexpr double Within(double value, double one, double other)
{
    const double lower = one < other ? one : other, upper = one < other ? other : one;
    return value < lower ? lower : value > upper ? upper : value;
}
