// Conversions between the units of one quantity, whose sizes stand in the same order in units.cpp. A marker
// for "no value" passes unchanged, and so does any value when a code is unknown:
//     ConvertSpeed(100, Unit::knot, Unit::metrePerSecond)
#pragma once

namespace Unit {
// A random minute lasts 4 to 18 minutes, another length at each call.
enum Time : int { day, hour, minute, second, perSecond, perMinute, perHour, perDay, randomMinute };
enum Length : int { metre, foot, nauticalMile, kilometre, degreeOfArc, statuteMile };
enum Speed : int {
    knot,
    nauticalMilePerSecond,
    metrePerSecond,
    footPerSecond,
    footPerMinute,
    kilometrePerHour,
    kilometrePerSecond,
    milePerHour
};
enum Acceleration : int { g, knotPerSecond, nauticalMilePerSecond2, footPerSecond2, metrePerSecond2 };
enum Angle : int { degree, arcMinute, arcSecond, radian, quarterTurn, revolution };
enum Pressure : int { pascals, hectopascal, millibar, psi, inchOfMercury };
enum Temperature : int { celsius, kelvin, fahrenheit, rankine };
enum Area : int { squareFoot, squareMetre, squareNauticalMile, squareKilometre };
enum Volume : int {
    usGallon,
    litre,
    usQuart,
    cubicFoot,
    cubicMetre,
    cubicNauticalMile,
    cubicKilometre,
    imperialGallon
};
enum Force : int { poundForce, newton };
enum Mass : int { pound, kilogram, tonne };
enum Energy : int { footPound, joule, erg, btu };
enum Density : int { poundPerCubicFoot, kilogramPerCubicMetre };
enum MassFlow : int { kilogramPerSecond, poundPerSecond, kilogramPerHour, poundPerHour };
enum VolumeFlow : int { litrePerSecond, usGallonPerSecond, litrePerHour, usGallonPerHour };
}

bool UnitValueIsSet(double value); // false for -99988, -99999, -88888 and -77777

double ConvertTime(
    double value, Unit::Time from, Unit::Time to); // between a period and a rate, the reciprocal
double ConvertLength(double value, Unit::Length from, Unit::Length to);
double ConvertSpeed(double value, Unit::Speed from, Unit::Speed to);
double ConvertAcceleration(double value, Unit::Acceleration from, Unit::Acceleration to);
double ConvertAngle(double value, Unit::Angle from, Unit::Angle to);
double ConvertPressure(double value, Unit::Pressure from, Unit::Pressure to);
double ConvertTemperature(double value, Unit::Temperature from, Unit::Temperature to);
double ConvertArea(double value, Unit::Area from, Unit::Area to);
double ConvertVolume(double value, Unit::Volume from, Unit::Volume to);
double ConvertForce(double value, Unit::Force from, Unit::Force to);
double ConvertMass(double value, Unit::Mass from, Unit::Mass to);
double ConvertEnergy(double value, Unit::Energy from, Unit::Energy to);
double ConvertDensity(double value, Unit::Density from, Unit::Density to);
double ConvertMassFlow(double value, Unit::MassFlow from, Unit::MassFlow to);
double ConvertVolumeFlow(double value, Unit::VolumeFlow from, Unit::VolumeFlow to);

double UnitScaleA(double value);
double UnitScaleB(double value);

// Ten fluids, numbered from 0 and without names, treated as ideal gases; any other number gives -99999.
// Masses in lb, pressures in psi, temperatures in degrees Rankine.
constexpr double fluidStandardPressure = 14.695950254, fluidStandardTemperature = 518.67;

double FluidDensity(int fluid); // lb per cubic foot, in the standard state
double FluidStandardFactor(int fluid); // its gas constant
double FluidVolumeCubicFeet(double mass, int fluid, double pressure, double temperature);
double FluidVolumeFromMass(double mass, int fluid, double pressure, double temperature); // US gallons
double FluidMassFromCubicFeet(double volume, int fluid, double pressure, double temperature);
double FluidMassFromGallons(double volume, int fluid, double pressure, double temperature);
