// The one conversion of a number to a 32-bit integer.
#pragma once

#include <cstdint>

// Cuts toward zero. What doesn't fit, not-a-number too, gives the smallest integer.
constexpr int32_t ToInt32(double value)
{
    return value > -2147483649.0 && value < 2147483648.0 ? static_cast<int32_t>(value) : INT32_MIN;
}
