// What the performance tables say. Altitudes in feet, vertical speeds in feet per minute, weights in pounds,
// fuel flow of all engines in pounds per hour, temperature as the deviation from the standard atmosphere. A
// speed up to 3 is a Mach number, any other one a calibrated airspeed in knots.
#pragma once

// The fuel flow that holds a speed at a vertical speed, and the speed that a fuel flow holds.
double PerfFuelFlow(double speed, double altitude, double verticalSpeed, double weight, double isaDeviation);
double PerfCasForFuelFlow(
    double verticalSpeed, double fuelFlow, double altitude, double weight, double isaDeviation);

// The vertical speed at which the speed stays as it is. A drag factor above 1 counts as more speed.
double PerfEngineSetting(
    double altitude, double weight, double speed, double fuelFlow, double dragFactor, double isaDeviation);

// What happens to the speed at another vertical speed, in kt/s.
double PerfSpeedRate(
    double verticalSpeed, double fuelFlow, double altitude, double weight, double cas, double dragFactor);

// Degrees; the flap fraction goes from 0 to 1.
double PerfAngleOfAttack(
    double altitude, double flap, double weight, double tas, double flightPathAngle, double isaDeviation);
double PerfPitchAttitude(
    double altitude, double flap, double weight, double speed, double verticalSpeed, double isaDeviation);

double PerfIdleN1(double altitude, double speed, double isaDeviation);
double PerfIdleN1Mach(double altitude, double speed, double isaDeviation); // here 3 is already an airspeed
double PerfMaxN1(double altitude);

// Pressures in inches of mercury.
double BaroPressureAltitude(double indicatedAltitude, double setting);
double BaroIndicatedAltitude(double pressureAltitude, double setting);
double BaroAltitudeFromPressure(double referenceAltitude, double pressure, double referencePressure);
double DensityAltitude(double pressureAltitude, double outsideAirTemperature);

// Between measured engine values and those of a standard day. An output without its input stays as it was.
void EngineCorrectedFlow(double* fuelFlow, const double* engineValueIn, double* engineValue,
    const double* fuelFlowIn, double mach, double altitude, double isaDeviation);
double EngineCorrectedValue(double value, double mach, double altitude, double isaDeviation);
