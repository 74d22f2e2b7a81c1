// Conversions between the units of one quantity. A marker for "no value" passes unchanged, and so does any
// value when a code is unknown:
//     ConvertSpeed(100, Unit::knot, Unit::metrePerSecond)
#pragma once

namespace Unit {
// A random minute lasts 4 to 18 minutes, another length at each call.
enum Time { day, hour, minute, second, perSecond, perMinute, perHour, perDay, randomMinute };
enum Length { metre, foot, nauticalMile, kilometre, degreeOfArc, statuteMile };
enum Speed {
    knot,
    nauticalMilePerSecond,
    metrePerSecond,
    footPerSecond,
    footPerMinute,
    kilometrePerHour,
    kilometrePerSecond,
    milePerHour
};
enum Acceleration { g, knotPerSecond, nauticalMilePerSecond2, footPerSecond2, metrePerSecond2 };
enum Angle { degree, arcMinute, arcSecond, radian, quarterTurn, revolution };
enum Pressure { pascals, hectopascal, millibar, psi, inchOfMercury };
enum Temperature { celsius, kelvin, fahrenheit, rankine };
enum Area { squareFoot, squareMetre, squareNauticalMile, squareKilometre };
enum Volume {
    usGallon,
    litre,
    usQuart,
    cubicFoot,
    cubicMetre,
    cubicNauticalMile,
    cubicKilometre,
    imperialGallon
};
enum Force { poundForce, newton };
enum Mass { pound, kilogram, tonne };
enum Energy { footPound, joule, erg, btu };
enum Density { poundPerCubicFoot, kilogramPerCubicMetre };
enum MassFlow { kilogramPerSecond, poundPerSecond, kilogramPerHour, poundPerHour };
enum VolumeFlow { litrePerSecond, usGallonPerSecond, litrePerHour, usGallonPerHour };
}

bool UnitValueIsSet(double value); // false for -99988, -99999, -88888 and -77777

double ConvertTime(double value, int from, int to); // between a period and a rate, the reciprocal
double ConvertLength(double value, int from, int to);
double ConvertSpeed(double value, int from, int to);
double ConvertAcceleration(double value, int from, int to);
double ConvertAngle(double value, int from, int to);
double ConvertPressure(double value, int from, int to);
double ConvertTemperature(double value, int from, int to);
double ConvertArea(double value, int from, int to);
double ConvertVolume(double value, int from, int to);
double ConvertForce(double value, int from, int to);
double ConvertMass(double value, int from, int to);
double ConvertEnergy(double value, int from, int to);
double ConvertDensity(double value, int from, int to);
double ConvertMassFlow(double value, int from, int to);
double ConvertVolumeFlow(double value, int from, int to);

double UnitScaleA(double value);
double UnitScaleB(double value);

// The fluids 0 to 9, treated as ideal gases; any other gives -99999. Masses in lb, pressures in psi,
// temperatures in degrees Rankine.
constexpr double fluidStandardPressure = 14.695950254, fluidStandardTemperature = 518.67;

double FluidDensity(int fluid); // lb per cubic foot, in the standard state
double FluidStandardFactor(int fluid); // its gas constant
double FluidVolumeCubicFeet(double mass, int fluid, double pressure, double temperature);
double FluidVolumeFromMass(double mass, int fluid, double pressure, double temperature); // US gallons
double FluidMassFromCubicFeet(double volume, int fluid, double pressure, double temperature);
double FluidMassFromGallons(double volume, int fluid, double pressure, double temperature);
