// The traffic bus. Nothing in the trainer fills it, so its words say "failure" and name no aircraft.
#pragma once

#include "kest/links/common/linkwords.h"

struct TrafficInputs {
    // Named by their ARINC labels.
    struct Discrete {
        StatusInt value { 0, statusFailure };
        std::array<uint8_t, 4> fields {};
    };
    struct Intruder {
        double range = 0; // nm
        int32_t rangeFlags = 0;
        double altitude = 0; // ft
        int32_t altitudeFlags = 0;
        double bearing = 0;
        int32_t bearingFlags = 0;
    };

    Discrete word013, word016, word270, word274;
    StatusInt word015 { 0, statusFailure }, word015Second { 0, statusFailure };
    StatusDouble word203 { 0, statusFailure }, word320 { 0, statusFailure };
    StatusBits word350 { statusFailure };
    int32_t trafficWord = 0;
    int32_t count = 0; // below 0 the list isn't sent at all
    std::array<Intruder, 31> intruders; // their number has five bits

    void AddWords(WordBatch& words) const;
};
