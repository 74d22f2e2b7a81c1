// Writes the performance tables of an aircraft from a few figures: aerotable FIGURES.txt AERO.csv
// The trainer finds them by their names (models/aero/cslfi.cpp).
//
// Steady flight is a balance of power. What the propeller gives beyond the drag's share lifts the aircraft:
//     climb rate = (power available - power required) * 33,000 / weight
#include "kest/components/nav/airdata.h"
#include "kest/components/print.h"
#include "tools/tables/settings.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <openfile.h>

constexpr double feetPerSecond = 1.6878; // in a knot
constexpr double seaLevelDensity = 0.0023769; // slugs per cubic foot
constexpr double horsepower = 550; // foot-pounds a second
constexpr double fastest = 300; // kt

struct Figures {
    double weight, wingArea, wingSpan, zeroLiftDrag, spanEfficiency, zeroLiftAngle, flapAngle;
    double power, propeller, fuelFlowIdle, fuelFlowFull;
};

static Figures Read(const char* path)
{
    Figures figures {};
    const Setting settings[] = {
        { "AIRFRAME", "WEIGHT", { 300, 600000 }, figures.weight },
        { "AIRFRAME", "WING_AREA", { 20, 6000 }, figures.wingArea },
        { "AIRFRAME", "WING_SPAN", { 10, 300 }, figures.wingSpan },
        { "AIRFRAME", "ZERO_LIFT_DRAG", { 0.005, 0.2 }, figures.zeroLiftDrag },
        { "AIRFRAME", "SPAN_EFFICIENCY", { 0.3, 1.2 }, figures.spanEfficiency },
        { "AIRFRAME", "ZERO_LIFT_ANGLE", { -15, 5 }, figures.zeroLiftAngle },
        { "AIRFRAME", "FLAP_ANGLE", { -30, 0 }, figures.flapAngle },
        { "ENGINE", "POWER", { 10, 70000 }, figures.power },
        { "ENGINE", "PROPELLER", { 0.1, 1 }, figures.propeller },
        { "ENGINE", "FUEL_FLOW_IDLE", { 0, 10000 }, figures.fuelFlowIdle },
        { "ENGINE", "FUEL_FLOW_FULL", { 1, 50000 }, figures.fuelFlowFull },
    };
    ReadSettings(path, settings);
    if (figures.fuelFlowFull <= figures.fuelFlowIdle)
        throw WrongLine(std::string(path) + ": FUEL_FLOW_FULL must be more than FUEL_FLOW_IDLE");
    return figures;
}

static double AspectRatio(const Figures& f) { return f.wingSpan * f.wingSpan / f.wingArea; }

// In whole knots: just above the stall, which the simulation doesn't know.
static double SlowestSpeed(const Figures& f)
{
    constexpr double greatestLift = 1.64;
    return std::round(sqrt(f.weight / (0.5 * seaLevelDensity * f.wingArea * greatestLift)) / feetPerSecond);
}

static double DensityRatio(double altitude)
{
    double sigma;
    AtmosphereRatios(altitude, 0, nullptr, nullptr, nullptr, &sigma);
    return sigma;
}

// In hp, at an airspeed in knots.
static double DragPower(const Figures& f, double cas, double sigma)
{
    double speed = cas * feetPerSecond;
    double wingLoad = 0.5 * seaLevelDensity * speed * speed * f.wingArea;
    double lift = f.weight / wingLoad;
    double drag = f.zeroLiftDrag + lift * lift / (std::numbers::pi * AspectRatio(f) * f.spanEfficiency);
    return drag * wingLoad * speed / sqrt(sigma) / horsepower;
}

// DragPower made to rise with speed throughout: in slow flight, where the real need rises again, a look-up
// by power would otherwise find two speeds.
static double PowerRequired(const Figures& f, double cas, double sigma)
{
    constexpr double gentle = 0.3; // hp a knot
    const double slowest = SlowestSpeed(f);
    double bottom = fastest;
    while (bottom > slowest && DragPower(f, bottom, sigma) - DragPower(f, bottom - 1, sigma) > gentle)
        bottom--;
    return cas >= bottom ? DragPower(f, cas, sigma) : DragPower(f, bottom, sigma) - gentle * (bottom - cas);
}

static double PowerAvailable(const Figures& f, double fuelFlow)
{
    double share = (fuelFlow - f.fuelFlowIdle) / (f.fuelFlowFull - f.fuelFlowIdle);
    return std::max(share, 0.0) * f.power * f.propeller;
}

// Without a turbocharger an engine loses more power than the air loses density: its own friction stays.
static double HighestFuelFlow(const Figures& f, double sigma)
{
    double share = sigma - (1 - sigma) / 7.55; // Gagg and Ferrar's formula
    return f.fuelFlowIdle + share * (f.fuelFlowFull - f.fuelFlowIdle);
}

static double SteadySpeed(const Figures& f, double fuelFlow, double climbRate, double sigma)
{
    double power = PowerAvailable(f, fuelFlow) - climbRate * f.weight / (60 * horsepower);
    double low = SlowestSpeed(f), high = fastest;
    while (high - low > 0.001) {
        double middle = (low + high) / 2;
        (PowerRequired(f, middle, sigma) < power ? low : high) = middle;
    }
    return low;
}

static void AddPerformance(std::string& sheet, const Figures& f)
{
    constexpr int steps = 6;
    Print(sheet, "AC_PERF,4D,altitude,vertical speed,fuel flow,Mach,\n");
    for (int altitude = 0; altitude <= 24000; altitude += 4000) {
        double sigma = DensityRatio(altitude);
        double highest = HighestFuelFlow(f, sigma);
        for (int climb : { -8000, -4000, -2000, -1000, -500, 0, 500, 1000, 1500, 2000, 3000 }) {
            auto row = [&](double fuelFlow, double power) {
                double cas = SteadySpeed(f, power, climb, sigma);
                double mach = MachFromCas(cas, double(altitude), 0.0);
                Print(sheet, ",,%d,%d,%.2f,%.5f,\n", altitude, climb, fuelFlow, mach);
            };
            row(0, 0);
            for (int i = 0; i <= steps; i++) {
                double flow = std::lerp(f.fuelFlowIdle, highest, double(i) / steps);
                row(flow, flow);
            }
            row(10 * f.fuelFlowFull, highest); // more fuel makes no more power
        }
    }
}

static void AddLift(std::string& sheet, const Figures& f)
{
    double slope = 2 * std::numbers::pi / (1 + 2 / AspectRatio(f)) * std::numbers::pi / 180;
    Print(sheet, "\nSENTcl_alpha,3D,flap fraction,angle of attack,lift,\n");
    for (int flap : { 0, 1 }) {
        double zero = f.zeroLiftAngle + flap * f.flapAngle;
        Print(sheet, ",,%d,%g,0,\n,,%d,%g,%.4f,\n", flap, zero, flap, zero + 15, 15 * slope);
    }
}

int main(int count, char** arguments)
try {
    if (count != 3) {
        fprintf(stderr, "usage: aerotable FIGURES.txt AERO.csv\n");
        return 2;
    }
    const Figures figures = Read(arguments[1]);
    std::string sheet;
    AddPerformance(sheet, figures);
    AddLift(sheet, figures);
    if (ReplaceWholeFile(arguments[2], sheet))
        return 0;
    fprintf(stderr, "aerotable: cannot write %s\n", arguments[2]);
    return 1;
} catch (const WrongLine& wrong) {
    fprintf(stderr, "%s\n", wrong.what());
    return 1;
}
