// Air for environmental systems: feet, psi, degrees Rankine, knots, seconds.
#pragma once

#include <cstdint>

// Its own numbers, not those of nav/airdata.h. Another temperature or pressure at sea level shifts all of it.
struct StandardAtmosphereModel {
    static constexpr double standardTemperature = 518.688;

    double seaLevelTemperature = standardTemperature;
    double seaLevelPressure = 14.695972222222222;

    double TemperatureAt(double altitude) const;
    double TemperatureDeviation() const { return seaLevelTemperature - standardTemperature; }
    double PressureAt(double altitude) const;
    double AltitudeFromPressure(double pressure) const;
    double SpeedOfSound(double altitude) const; // at sea level the same on any day
    double DynamicPressure(double mach, double altitude) const;
    double EquivalentAirspeed(double trueAirspeed, double altitude) const;
    double TotalTemperature(double mach, double altitude) const;

private:
    double TemperatureAtMetres(double height) const;
    double LowerPressureAtMetres(double height) const;
};

double CabinAltitudeFromPressure(double pressure);
double PressureAtStandardAltitude(double altitude);

// An inlet or outlet, and the air behind it.
struct Orifice {
    double opening = 0; // 0 to 1
    double pressure = 0, temperature = 0;
};

// A cabin or duct, filled and emptied through two orifices. Their flow never chokes.
struct PressurisedVolume {
    struct Design {
        double dt, density, volume, pressure, temperature;
        double inletArea, outletArea; // square feet
        double exchangeTime; // in which it takes the temperature of its surroundings
        int32_t occupants;
    };

    double density = 1, volume = 1, pressure = 0, temperature = 0;
    double gasFactor = 1;
    double dt = 1;
    double mass = 1, energy = 0;
    double exchangeRate = 0.1;
    double inletArea = 0, outletArea = 0;
    double reservedInlet = 0, reservedOutlet = 0;
    double inflowThisStep = 0, outflowThisStep = 0;
    double cabinAltitude = 0, cabinRate = 0; // feet per minute
    int32_t occupants = 0;

    void Reset() { *this = {}; }
    void Init(const Design& design);
    void SetState(double newPressure, double newTemperature);
    void SetStateAtAltitude(double altitude, double newTemperature);

    // Positive into the volume at the inlet, out of it at the outlet.
    double InletFlow(const Orifice& inlet, double* flow, double* flowTemperature);
    double OutletFlow(const Orifice& outlet, double* flow, double* flowTemperature);

    void Update(const Orifice& inlet, const Orifice& outlet, double surroundings);
    void UpdateWithInflow(
        double inflow, double inflowTemperature, const Orifice& outlet, double surroundings);

private:
    double FlowInwards(const Orifice& orifice, double area, double* flowTemperature) const;
};
