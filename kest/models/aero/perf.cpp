#include "kest/models/aero/perf.h"

#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "kest/models/aero/perfdata.h"

#include <algorithm>
#include <cmath>

constexpr double highestMach = 3; // what is above it is an airspeed
constexpr double gravity = standardGravity * knotsPerMetrePerSecond; // kt/s

static double MachOf(double speed, double altitude, double isaDeviation)
{
    return speed > highestMach ? MachFromCas(speed, altitude, isaDeviation) : speed;
}

double PerfFuelFlow(double speed, double altitude, double verticalSpeed, double, double isaDeviation)
{
    return LFI4Dgetx(PerfData.ac_perf, MachOf(speed, altitude, isaDeviation), verticalSpeed, altitude);
}

double PerfCasForFuelFlow(double verticalSpeed, double fuelFlow, double altitude, double, double isaDeviation)
{
    float mach = LFI4Dgety(PerfData.ac_perf, fuelFlow, verticalSpeed, altitude);
    return CasFromMach(mach, altitude, isaDeviation);
}

double PerfEngineSetting(
    double altitude, double, double speed, double fuelFlow, double dragFactor, double isaDeviation)
{
    double cas = speed > highestMach ? speed : CasFromMach(speed, altitude, isaDeviation);
    double mach = MachFromCas(cas * dragFactor, altitude, isaDeviation);
    double verticalSpeed = LFI4Dgetz(PerfData.ac_perf, fuelFlow, mach, altitude);
    return std::clamp(verticalSpeed, -10000.0, 10000.0);
}

double PerfSpeedRate(
    double verticalSpeed, double fuelFlow, double altitude, double weight, double cas, double dragFactor)
{
    if (cas <= 0)
        return 0;
    double available = PerfEngineSetting(std::max(altitude, 0.0), weight, cas, fuelFlow, dragFactor, 0);
    double feetPerSecond = cas * 0.00027778 * 6080;
    return (available - verticalSpeed) / 60 / feetPerSecond * gravity;
}

double PerfAngleOfAttack(
    double altitude, double flap, double weight, double tas, double flightPathAngle, double isaDeviation)
{
    double metresPerSecond = tas * metresPerSecondPerKnot;
    if (metresPerSecond == 0)
        return 0;
    double sigma;
    AtmosphereRatios(altitude, isaDeviation, nullptr, nullptr, nullptr, &sigma);
    double newtons = weight * 4.44746031521435 * Cos(flightPathAngle);
    double pressure = sigma * 0.5 * 1.225 * metresPerSecond * metresPerSecond;
    return LFIgetx(PerfData.lfi_cla, newtons / (pressure * PerfData.wingArea), flap);
}

double PerfPitchAttitude(
    double altitude, double flap, double weight, double speed, double verticalSpeed, double isaDeviation)
{
    double theta;
    AtmosphereRatios(altitude, isaDeviation, nullptr, &theta, nullptr, nullptr);
    double tas = sqrt(theta) * MachOf(speed, altitude, isaDeviation) * soundSpeed;
    double gamma = ClimbAngle(verticalSpeed, tas);
    return gamma + PerfAngleOfAttack(altitude, flap, weight, tas, gamma, isaDeviation);
}

double PerfIdleN1(double altitude, double, double) { return LFIgety(PerfData.idle_n1, altitude, 0); }

double PerfIdleN1Mach(double altitude, double speed, double isaDeviation)
{
    double mach = speed >= highestMach ? MachFromCas(speed, altitude, isaDeviation) : speed;
    return LFIgety(PerfData.idle_n1_mach, mach, altitude);
}

double PerfMaxN1(double altitude) { return LFIgety(PerfData.max_n1, altitude, 0); }

// The height of the air between two pressures, in feet.
static double HeightBetween(double upper, double lower)
{
    return (1 - pow(upper / lower, 1 / 5.2561)) * 145454.5455;
}

double BaroPressureAltitude(double indicatedAltitude, double setting)
{
    return indicatedAltitude + HeightBetween(setting, 29.92);
}

double BaroIndicatedAltitude(double pressureAltitude, double setting)
{
    return pressureAltitude - HeightBetween(setting, 29.92);
}

double BaroAltitudeFromPressure(double referenceAltitude, double pressure, double referencePressure)
{
    if (referencePressure == 0 || pressure <= 0)
        return noAltitude;
    return referenceAltitude + HeightBetween(pressure, referencePressure);
}

double DensityAltitude(double pressureAltitude, double outsideAirTemperature)
{
    double standard, temperature, delta;
    AtmosphereRatios(pressureAltitude, 0, &standard, nullptr, nullptr, nullptr);
    double deviation = outsideAirTemperature - standard;
    if (std::abs(deviation) < 0.01)
        return pressureAltitude;
    AtmosphereRatios(pressureAltitude, deviation, &temperature, nullptr, &delta, nullptr);
    double density = delta * standardPressure / ((temperature + zeroCelsius) * gasConstant);
    return (1 - pow(density / 1.225, 0.234956885)) / 6.875e-6;
}

// At the engine's intake, where the air is brought to a stop: ratios to a standard day at sea level.
struct IntakeRatios {
    double temperature, temperatureRoot, pressure;
};

static IntakeRatios IntakeAt(double mach, double altitude, double isaDeviation)
{
    double celsius, delta;
    AtmosphereRatios(altitude, isaDeviation, &celsius, nullptr, &delta, nullptr);
    double rise = 1 + 0.2 * mach * mach;
    double temperature = (celsius + zeroCelsius) * rise * 0.0034702942809550245;
    if (temperature <= 0)
        temperature = 1;
    return { temperature, sqrt(temperature), delta * pow(rise, 3.5) };
}

void EngineCorrectedFlow(double* fuelFlow, const double* engineValueIn, double* engineValue,
    const double* fuelFlowIn, double mach, double altitude, double isaDeviation)
{
    IntakeRatios intake = IntakeAt(mach, altitude, isaDeviation);
    double flowRatio = pow(intake.temperature, 0.67) * intake.pressure;
    if (fuelFlow && engineValueIn)
        *fuelFlow = flowRatio * LFIgety(PerfData.epr_ff_corr, *engineValueIn / intake.temperatureRoot, mach);
    if (engineValue && fuelFlowIn) {
        double corrected = flowRatio > 0 ? *fuelFlowIn / flowRatio : *fuelFlowIn;
        *engineValue = intake.temperatureRoot * LFIgety(PerfData.ff_epr_corr, corrected, mach);
    }
}

double EngineCorrectedValue(double value, double mach, double altitude, double isaDeviation)
{
    return value * IntakeAt(mach, altitude, isaDeviation).temperatureRoot;
}
