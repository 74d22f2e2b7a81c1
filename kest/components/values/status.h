// Numbers that travel with a status: only under normal operation does the number mean anything.
#pragma once

#include <cstdint>

enum SignalStatus : int16_t {
    statusFailure,
    statusNoComputedData,
    statusFunctionalTest,
    statusNormal,
    statusNoData, // not received, or not sent
};

template <typename T> struct StatusValue {
    T value {};
    SignalStatus status = statusNoData;
};

using StatusInt = StatusValue<int32_t>;
using StatusDouble = StatusValue<double>;
