#include "kest/components/systems/pressure.h"

#include "kest/components/nav/airdata.h"
#include "kest/components/values/units.h"

#include <algorithm>
#include <cmath>

constexpr double tropopause = tropopauseInMetres, endOfEvenLayer = 20000; // m
constexpr double tropopauseKelvin = 216.65, pressureExponent = 5.253;
constexpr double thinning = -0.0001576; // per m, above the tropopause

static double Metres(double feet) { return ConvertLength(feet, Unit::foot, Unit::metre); }
static double Kelvin(double rankine) { return ConvertTemperature(rankine, Unit::rankine, Unit::kelvin); }
static double Pascals(double psi) { return ConvertPressure(psi, Unit::psi, Unit::pascals); }

double StandardAtmosphereModel::TemperatureAtMetres(double height) const
{
    const double kelvin = height <= tropopause
        ? seaLevelKelvin - lapseRatePerMetre * height
        : tropopauseKelvin + std::max(height - endOfEvenLayer, 0.0) / 1000;
    return ConvertTemperature(kelvin, Unit::kelvin, Unit::rankine) + TemperatureDeviation();
}

double StandardAtmosphereModel::LowerPressureAtMetres(double height) const
{
    const double ratio = Kelvin(TemperatureAtMetres(height)) / Kelvin(seaLevelTemperature);
    return seaLevelPressure * pow(ratio, pressureExponent);
}

double StandardAtmosphereModel::TemperatureAt(double altitude) const
{
    return TemperatureAtMetres(Metres(altitude));
}

double StandardAtmosphereModel::PressureAt(double altitude) const
{
    const double height = Metres(altitude);
    if (height <= tropopause)
        return LowerPressureAtMetres(height);
    return LowerPressureAtMetres(tropopause) * exp(thinning * (height - tropopause));
}

double StandardAtmosphereModel::AltitudeFromPressure(double pressure) const
{
    const double atTropopause = LowerPressureAtMetres(tropopause);
    const double height = pressure > atTropopause ? Kelvin(seaLevelTemperature)
            * (1 - pow(pressure / seaLevelPressure, 1 / pressureExponent)) / lapseRatePerMetre
                                                  : log(pressure / atTropopause) / thinning + tropopause;
    return ConvertLength(height, Unit::metre, Unit::foot);
}

double StandardAtmosphereModel::SpeedOfSound(double altitude) const
{
    return sqrt(TemperatureAt(altitude) / seaLevelTemperature) * soundSpeed;
}

double StandardAtmosphereModel::DynamicPressure(double mach, double altitude) const
{
    const double speed = ConvertSpeed(mach * SpeedOfSound(altitude), Unit::knot, Unit::metrePerSecond);
    const double density = Pascals(PressureAt(altitude)) / (TemperatureAt(altitude) * 5 / 9 * gasConstant);
    return ConvertPressure(0.5 * speed * speed * density, Unit::pascals, Unit::psi);
}

double StandardAtmosphereModel::EquivalentAirspeed(double trueAirspeed, double altitude) const
{
    constexpr double seaLevelDensity = 1.2249569522623622;
    const double pressure = Pascals(DynamicPressure(trueAirspeed / SpeedOfSound(altitude), altitude));
    return ConvertSpeed(sqrt(2 * pressure / seaLevelDensity), Unit::metrePerSecond, Unit::knot);
}

double StandardAtmosphereModel::TotalTemperature(double mach, double altitude) const
{
    return (1 + 0.2 * mach * mach) * TemperatureAt(altitude);
}

double CabinAltitudeFromPressure(double pressure)
{
    return StandardAtmosphereModel().AltitudeFromPressure(pressure);
}

double PressureAtStandardAltitude(double altitude) { return StandardAtmosphereModel().PressureAt(altitude); }

void PressurisedVolume::Init(const Design& design)
{
    dt = design.dt;
    volume = design.volume;
    inletArea = design.inletArea;
    outletArea = design.outletArea;
    occupants = design.occupants;
    exchangeRate = design.exchangeTime > 1 ? 1 / design.exchangeTime : 1;
    density = design.density;
    pressure = design.pressure;
    temperature = design.temperature;
    gasFactor = pressure * volume / (density * temperature);
    mass = volume * density;
    energy = temperature * mass;
    cabinAltitude = CabinAltitudeFromPressure(pressure);
}

void PressurisedVolume::SetState(double newPressure, double newTemperature)
{
    pressure = newPressure;
    temperature = newTemperature;
    density = pressure * volume / (temperature * gasFactor);
    mass = volume * density;
    energy = temperature * mass;
    cabinAltitude = CabinAltitudeFromPressure(pressure);
}

void PressurisedVolume::SetStateAtAltitude(double altitude, double newTemperature)
{
    SetState(PressureAtStandardAltitude(altitude), newTemperature);
}

double PressurisedVolume::FlowInwards(const Orifice& orifice, double area, double* flowTemperature) const
{
    constexpr double dischargeCoefficient = 0.72, squareInches = 144; // in a square foot
    const bool isInwards = pressure < orifice.pressure;
    *flowTemperature = isInwards ? orifice.temperature : temperature;
    if (pressure == orifice.pressure)
        return 0;
    const auto [downstream, upstream] = std::minmax(pressure, orifice.pressure);
    const double upstreamDensity
        = isInwards ? upstream * volume / (orifice.temperature * gasFactor) : density;
    const double ratio = downstream / upstream;
    const double expansion = std::max(pow(ratio, 10.0 / 7) - pow(ratio, 12.0 / 7), 0.0);
    const double flow = sqrt(2 * upstreamDensity * upstream * 3.5 * expansion) * dischargeCoefficient
        * orifice.opening * area * squareInches;
    return isInwards ? flow : -flow;
}

double PressurisedVolume::InletFlow(const Orifice& inlet, double* flow, double* flowTemperature)
{
    reservedInlet = 0;
    return *flow = FlowInwards(inlet, inletArea, flowTemperature);
}

double PressurisedVolume::OutletFlow(const Orifice& outlet, double* flow, double* flowTemperature)
{
    reservedOutlet = 0;
    return *flow = -FlowInwards(outlet, outletArea, flowTemperature);
}

void PressurisedVolume::Update(const Orifice& inlet, const Orifice& outlet, double surroundings)
{
    double inflow, flowTemperature;
    InletFlow(inlet, &inflow, &flowTemperature);
    UpdateWithInflow(inflow, inlet.temperature, outlet, surroundings);
}

void PressurisedVolume::UpdateWithInflow(
    double inflow, double inflowTemperature, const Orifice& outlet, double surroundings)
{
    constexpr double heatOfOccupant = 0.0025555555555555553;
    double outflow, outflowTemperature;
    OutletFlow(outlet, &outflow, &outflowTemperature);
    reservedInlet = 0;
    inflowThisStep = inflow * dt;
    outflowThisStep = outflow * dt;
    mass += (inflow - outflow) * dt;
    energy += inflowTemperature * inflowThisStep - outflowTemperature * outflowThisStep
        + occupants * heatOfOccupant * dt;

    temperature = energy / mass;
    temperature += (surroundings - temperature) * exchangeRate * dt;
    energy = temperature * mass;
    density = mass / volume;
    pressure = density * gasFactor * temperature / volume;

    const double before = cabinAltitude;
    cabinAltitude = CabinAltitudeFromPressure(pressure);
    cabinRate = (cabinAltitude - before) / dt * 60;
}
