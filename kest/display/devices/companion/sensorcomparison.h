// Whether the two sensor units agree. The faster a value changes, the further apart they may be.
#pragma once

#include "kest/display/blocks/adahrs.h"

class SensorComparison {
public:
    // The time is in milliseconds. Until one of the units has sent anew, the answers stay as they were.
    void CompareAttitude(const Ahrs1Data& own, const Ahrs1Data& other, uint32_t time);
    void CompareAirData(const Adc1Data& own, const Adc1Data& other, uint32_t time);

    uint32_t GetMiscompares() const { return miscompares; } // the bits of CompanionAlarmWord

private:
    class Rate {
    public:
        void Update(float value, uint8_t status, uint32_t time);

        float perSecond = 0; // without its sign
        bool valid = false;

    private:
        float lastValue = 0;
        uint32_t lastTime = 0;
    };

    struct Sequences {
        bool operator==(const Sequences&) const = default;
        uint8_t own = 0, other = 0;
    };

    void Set(uint32_t bit, bool differs) { miscompares = differs ? miscompares | bit : miscompares & ~bit; }

    Rate pitchRate, rollRate, airspeedRate; // of the own unit
    Sequences attitudeSeen, airDataSeen;
    uint32_t miscompares = 0;
};
