// What a block says about each of its values.
#pragma once

#include <cstdint>

enum NavStatus : uint8_t {
    StatusUnsupported = 0, // the source never gives this value
    StatusNoData = 1,
    StatusFailed = 2,
    StatusValid = 4,
    StatusTest = 5,
};

enum ToFrom : int32_t { NeitherToNorFrom, FlagTo, FlagFrom };

// Valid from low to high, both included.
constexpr NavStatus RangeStatus(double value, double low, double high)
{
    return value >= low && value <= high ? StatusValid : StatusFailed;
}

struct [[gnu::packed]] StatusValue9 {
    double value = 0;
    uint8_t status = StatusFailed;
};

struct [[gnu::packed]] StatusValue5 {
    int32_t value = 0;
    uint8_t status = StatusFailed;
};

struct [[gnu::packed]] StatusValue3 {
    uint8_t value[2] = {};
    uint8_t status = StatusFailed;
};

static_assert(sizeof(StatusValue9) == 9 && sizeof(StatusValue5) == 5 && sizeof(StatusValue3) == 3);
