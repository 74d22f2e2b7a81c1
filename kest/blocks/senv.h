// What the environment module publishes: the aircraft's place, weight and air. Snapshots rely on these types.
#pragma once

#include <array>
#include <cstdint>

struct EnvOutput {
    double magneticVariation = 0;

    // lb
    double grossWeight = 0, zeroFuelWeight = 0, fuelWeight = 0;
    std::array<double, 10> tankQuantities {};
    double reserved1 = 0;
    double minimumGrossWeight = 0, maximumGrossWeight = 0;
    double minimumZeroFuelWeight = 0, maximumZeroFuelWeight = 0;
    double minimumFuelWeight = 0, maximumFuelWeight = 0;
    double reserved2 = 0, reserved3 = 0;

    // Until the module's first step, the values of a standard day at sea level. Degrees C, Pa, m/s, kg/m3.
    double staticAirTemperature = 15, staticAirTemperatureCopy = 15, totalAirTemperature = 15;
    double seaLevelPressure = 101325, seaLevelSoundSpeed = 340.3, seaLevelTemperature = 15;
    double isaDeviation = 0;
    double staticPressure = 101325, dynamicPressure = 0, airDensity = 1.225;
    double theta = 1, delta = 1, sigma = 1; // ratios of temperature, pressure and density
    double windSpeed = 0, windDirection = 0; // kt, degrees

    double latitude = 0, longitude = 0;
    bool onGround = true;
    bool touchdown = false, liftOff = false; // in the frame in which it happens
    double altitude = 0, heightAboveGround = 0, altitudeCopy = 0, groundElevation = 0; // ft
    double trueTrack = 0, magneticTrack = 0, trueHeading = 0, magneticHeading = 0;
    int32_t reserved4 = 0;
};
