#include "kest/display/devices/companion/sensorcomparison.h"

#include "kest/display/blocks/companion.h"
#include "kest/display/devices/directions.h"

#include <algorithm>
#include <utility>

constexpr float fastestCompared = 25; // degrees a second

static bool BothValid(uint8_t first, uint8_t second) { return first == StatusValid && second == StatusValid; }

static bool AnglesDiffer(float first, float second, float rate, float allowed, float allowedForRate)
{
    double apart = std::abs(WrapNorthAs0(first) - WrapNorthAs0(second));
    return rate < fastestCompared && std::min(apart, 360 - apart) > allowed + allowedForRate * rate;
}

static float AltitudeLimit(const Adc1Data& air)
{
    float atItsHeight = 50 + (std::clamp(+air.pressureAltitude, 5000.f, 30000.f) - 5000) * 0.004f;
    return atItsHeight + std::abs(air.altitudeRate) * (1.f / 12);
}

void SensorComparison::Rate::Update(float value, uint8_t status, uint32_t time)
{
    bool hasPrevious = std::exchange(valid, status == StatusValid);
    if (!valid)
        return;
    perSecond = hasPrevious && time != lastTime ? std::abs(value - lastValue) * 1000 / (time - lastTime) : 0;
    lastValue = value;
    lastTime = time;
}

void SensorComparison::CompareAttitude(const Ahrs1Data& own, const Ahrs1Data& other, uint32_t time)
{
    if (own.sequence != attitudeSeen.own) {
        pitchRate.Update(own.pitch, own.pitchStatus, time);
        rollRate.Update(own.roll, own.rollStatus, time);
    }
    const Sequences now { own.sequence, other.sequence };
    if (std::exchange(attitudeSeen, now) == now)
        return;

    Set(CompanionAlarmWord::Pitch,
        BothValid(own.pitchStatus, other.pitchStatus) && pitchRate.valid
            && AnglesDiffer(own.pitch, other.pitch, pitchRate.perSecond, 3, 0.3f));
    Set(CompanionAlarmWord::Roll,
        BothValid(own.rollStatus, other.rollStatus) && rollRate.valid
            && AnglesDiffer(own.roll, other.roll, rollRate.perSecond, 3, 0.3f));
    Set(CompanionAlarmWord::Heading,
        BothValid(own.headingStatus, other.headingStatus)
            && BothValid(own.turnRateStatus, other.turnRateStatus)
            && AnglesDiffer(own.heading, other.heading, std::abs(own.turnRate), 6, 0.6f));
}

void SensorComparison::CompareAirData(const Adc1Data& own, const Adc1Data& other, uint32_t time)
{
    constexpr float slowestCompared = 40; // knots
    if (own.sequence != airDataSeen.own)
        airspeedRate.Update(own.indicatedAirspeed, own.indicatedAirspeedStatus, time);
    const Sequences now { own.sequence, other.sequence };
    if (std::exchange(airDataSeen, now) == now)
        return;

    Set(CompanionAlarmWord::Airspeed,
        BothValid(own.indicatedAirspeedStatus, other.indicatedAirspeedStatus)
            && own.indicatedAirspeed > slowestCompared
            && std::abs(own.indicatedAirspeed - other.indicatedAirspeed) > 4 + 0.4f * airspeedRate.perSecond);
    Set(CompanionAlarmWord::Altitude,
        BothValid(own.pressureAltitudeStatus, other.pressureAltitudeStatus)
            && std::abs(own.pressureAltitude - other.pressureAltitude) > AltitudeLimit(own));
}
