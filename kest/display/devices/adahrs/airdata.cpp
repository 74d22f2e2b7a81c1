#include "kest/display/devices/adahrs/airdata.h"

#include "kest/components/tables/table1d.h"

#include <cmath>

constexpr double freezingPoint = 273.15; // kelvin
constexpr double seaLevelTemp = freezingPoint + 15, seaLevelPressure = 10132;
constexpr double machPerKnot = 0.0015119443604475356;
constexpr double probeRecovery = 0.95; // of the air's heating by compression

// clang-format off

// Feet, and tenths of hPa.
static const Table1D pressureAtAltitude = {
    { -3000, 11247 }, { -1000, 10504 }, { 0, 10132 }, { 1000, 9772 }, { 2000, 9421 }, { 3000, 9081 },
    { 4000, 8751 }, { 5000, 8431 }, { 6000, 8121 }, { 7000, 7819 }, { 8000, 7527 }, { 9000, 7244 },
    { 10000, 6969 }, { 11000, 6704 }, { 12000, 6446 }, { 13000, 6196 }, { 14000, 5954 }, { 15000, 5721 },
    { 16000, 5494 }, { 17000, 5275 }, { 18000, 5063 }, { 19000, 4858 }, { 20000, 4660 }, { 21000, 4469 },
    { 22000, 4283 }, { 23000, 4104 }, { 24000, 3932 }, { 25000, 3765 }, { 26000, 3604 }, { 27000, 3449 },
    { 28000, 3299 }, { 29000, 3154 }, { 30000, 3015 }, { 31000, 2881 }, { 32000, 2751 }, { 33000, 2626 },
    { 34000, 2507 }, { 35000, 2391 }, { 50000, 1166 },
};

// The density as a share of that at sea level, and feet.
static const Table1D altitudeAtDensity = {
    { 0.00f, 145457.125f }, { 0.05f, 73500.4f }, { 0.10f, 60774.31f }, { 0.15f, 52310.72f },
    { 0.20f, 45797.52f }, { 0.25f, 40433.46f }, { 0.30f, 35837.08f }, { 0.35f, 31794.3f },
    { 0.40f, 28171.97f }, { 0.45f, 24881.14f }, { 0.50f, 21859.23f }, { 0.55f, 19060.39f },
    { 0.60f, 16449.94f }, { 0.65f, 14000.98f }, { 0.70f, 11692.16f }, { 0.75f, 9506.28f },
    { 0.80f, 7429.19f }, { 0.85f, 5449.18f }, { 0.90f, 3556.36f }, { 0.95f, 1742.36f },
    { 1.00f, 0 }, { 1.05f, -1676.93f }, { 1.10f, -3293.84f }, { 1.15f, -4855.46f },
    { 1.20f, -6365.96f }, { 1.25f, -7829.06f }, { 1.30f, -9248.05f }, { 1.35f, -10625.87f },
    { 1.40f, -11965.19f }, { 1.45f, -13268.4f }, { 1.50f, -14537.67f }, { 1.55f, -15774.97f },
    { 1.60f, -16982.1f }, { 1.65f, -18160.71f }, { 1.70f, -19312.3f }, { 1.75f, -20438.26f },
    { 1.80f, -21539.88f }, { 1.85f, -22618.32f }, { 1.90f, -23674.69f }, { 1.95f, -24710.01f },
    { 2.00f, -25725.2f },
};

// clang-format on

void ComputeDensityAltitude(Adc1Data& air)
{
    if (air.pressureAltitudeStatus != StatusValid || air.totalTempStatus != StatusValid
        || air.indicatedAirspeedStatus != StatusValid) {
        air.densityAltitudeStatus = StatusFailed;
        return;
    }
    double pressureRatio = pressureAtAltitude.Lookup(air.pressureAltitude) / seaLevelPressure;
    double mach = air.indicatedAirspeed * machPerKnot;
    double staticTemp = (air.totalTemp + freezingPoint) / (1 + 0.2 * probeRecovery * mach * mach);
    air.densityAltitude = altitudeAtDensity.Lookup(float(pressureRatio / (staticTemp / seaLevelTemp)));
    air.densityAltitudeStatus = StatusValid;
}

void ApplyEngineAirTemp(Adc1Data& air, StatusValue9 airTemp)
{
    constexpr uint8_t badTemp = 4, badTrueAirspeed = 8;
    bool known = airTemp.status == StatusValid;

    if (known && air.trueAirspeedStatus == StatusValid && air.totalTempStatus == StatusValid) {
        double ratio = (airTemp.value + freezingPoint) / (air.totalTemp + freezingPoint);
        air.trueAirspeed = float(air.trueAirspeed * std::sqrt(ratio));
    } else {
        air.trueAirspeedStatus = StatusFailed;
        air.validity |= badTrueAirspeed;
    }
    air.totalTemp = float(airTemp.value);
    air.totalTempStatus = airTemp.status;
    air.validity = known ? air.validity & ~badTemp : air.validity | badTemp;
}
