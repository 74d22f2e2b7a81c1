// Air data: calibrated and true airspeed in knots, pressure altitude in feet, the deviation from the standard
// atmosphere in degrees Celsius. Each may be missing.
#pragma once

#include "kest/components/nav/novalue.h"

constexpr double soundSpeed = 661.4751349; // at sea level, kt
constexpr double knotsPerFootPerMinute = 0.009874624;
constexpr double knotsPerMetrePerSecond = 1.943800003, metresPerSecondPerKnot = 0.514456219;
constexpr double metresPerFoot = 0.3048037064;
constexpr double hoursPerSecond = 0.0002777777778;
constexpr double pascalsPerInch = 3386.389, inchesPerPascal = 0.0002953; // of mercury
constexpr double standardGravity = 9.80665; // m/s2

// The standard atmosphere. Formulas that were fitted with other figures have those in their own files.
constexpr double standardPressure = 101325; // Pa, at sea level
constexpr double seaLevelKelvin = 288.16, zeroCelsius = 273.16; // K
constexpr double seaLevelCelsius = 15.16, tropopauseCelsius = -56.34; // at a deviation of 0
constexpr double lapseRatePerMetre = 0.0065, lapseRatePerFoot = 0.00198122; // degrees
constexpr double tropopauseInFeet = 36088.8, tropopauseInMetres = 11000;
constexpr double gasConstant = 287.053; // of dry air, J/(kg K)
// The radius of a turn, in nm, is TAS squared / (this times the tangent of the bank).
constexpr double turnConstant = 68682;

// Any output may be null: temperature in degrees Celsius, and the ratios of temperature, pressure and density
// to those at sea level.
void AtmosphereRatios(double altitude, double deviation, double* temperature, double* theta, double* delta,
    double* sigma, double largestDeviation = 50);

float MachFromTas(float tas, float altitude, float deviation);
float MachFromCas(float cas, float altitude, float deviation);
double MachFromCas(double cas, double altitude, double deviation);
float CasFromMach(float mach, float altitude, float deviation);
float MachFromTasCorrected(float tas, float altitude, float deviation, float tasIncrement); // tas + increment
float CasFromTasCorrected(float tas, float altitude, float deviation, float tasIncrement);

// How steeply a vertical speed leads up, in degrees.
double ClimbAngle(double verticalSpeed, double tas);

// The altitude at which a calibrated airspeed and a Mach number are the same speed.
float PressureAltitudeFromCasMach(float cas, float mach);

// Vertical speed in feet per minute. Speeds up to 2 are Mach numbers.
float GroundSpeedFromAirData(
    float speed, float verticalSpeed, float altitude, float deviation, float headwind);
double GroundSpeedFromCas(
    double cas, double verticalSpeed, double altitude, double deviation, double headwind);
double GroundSpeedFromMach(
    double mach, double verticalSpeed, double altitude, double deviation, double headwind);

// The share of a speed in direction 1 that points in direction 2.
float WindComponent(float speed, float direction1, float direction2);

double AngleDifference(double a, double b); // a - b, the short way round
float BankCommandFromHeadingError(float error); // without a sign

void SecondsToHms(float total, int* hours, int* minutes, int* seconds); // of a day
void SplitDegrees(
    double angle, int* degrees, double* minutes, double* seconds); // minutes with their fraction
