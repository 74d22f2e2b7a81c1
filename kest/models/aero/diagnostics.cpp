#include "kest/models/aero/diagnostics.h"

#include "kest/components/elements/pulses.h"
#include "kest/components/nav/airdata.h"
#include "kest/main/core/simsettings.h"
#include "kest/models/aero/perf.h"
#include "kest/models/aero/perfdata.h"

#include <cmath>

constexpr double highest = 35000; // ft

void PerfFuelFlowDiagnostic()
{
    const std::string file = SimSettings.PATH_TMP + "\\fuelflow.dat";
    for (double verticalSpeed = -4000; verticalSpeed <= 4000; verticalSpeed += 1000) {
        for (int hundredths = 50; hundredths <= 85; hundredths += 5) {
            const double mach = hundredths / 100.0;
            const double fuelFlow = PerfFuelFlow(mach, highest, verticalSpeed, PerfData.referenceWeight, 0);
            WriteDataRecord(file.c_str(), { fuelFlow, highest, mach, verticalSpeed });
        }
    }
}

constexpr double climbWeight = 525393; // lb, with four engines

// The vertical speed that holds the airspeed. Where the tables have none, the search's last value stands.
static double SteadyClimb(double fuelFlow, double altitude, double cas)
{
    double verticalSpeed = 0;
    for (int round = 0; round < 10000; round++) {
        const double acceleration = PerfSpeedRate(verticalSpeed, fuelFlow, altitude, climbWeight, cas, 1);
        if (std::abs(acceleration) <= 0.001)
            break;
        verticalSpeed += 10 * acceleration;
    }
    return verticalSpeed;
}

void PerfClimbDiagnostic()
{
    for (int cas : { 250, 279 }) {
        const std::string file = SimSettings.PATH_TMP + "\\climb" + std::to_string(cas) + ".dat";
        for (int point = 0; point < 54; point++) {
            const double altitude = highest - 500 * point;
            const double fuelFlow = 6000 + 130 * point; // climb power, lb/h
            const double verticalSpeed = SteadyClimb(4 * fuelFlow, altitude, cas);
            WriteDataRecord(file.c_str(),
                { fuelFlow, altitude, MachFromCas(cas, altitude, 0), double(cas), verticalSpeed,
                    climbWeight });
        }
    }
}
