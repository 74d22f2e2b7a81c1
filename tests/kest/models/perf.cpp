#include "kest/models/aero/perf.h"

#include "kest/main/core/simsettings.h"
#include "kest/models/aero/cslfi.h"
#include "kest/models/aero/diagnostics.h"
#include "kest/models/aero/perfdata.h"
#include "tests/temporaryfolder.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <openfile.h>

class Performance : public testing::Test {
protected:
    Performance()
    {
        tables.Run(RtxMode::Initialise, 0.1);
        PerfData.wingArea = 30;
    }
    ~Performance() override { tables.Run(RtxMode::Shutdown, 0.1); }

    CRtx executive;
    CSLFI tables { "CSLFI@test" };
};

TEST_F(Performance, SpeedFuelAndClimbBelongTogether)
{
    constexpr double altitude = 12000, weight = 30000;
    double fuel = PerfFuelFlow(250, altitude, 500, weight, 0);
    EXPECT_NEAR(PerfCasForFuelFlow(500, fuel, altitude, weight, 0), 250, 0.5);
    EXPECT_NEAR(PerfEngineSetting(altitude, weight, 250, fuel, 1, 0), 500, 20);
    EXPECT_NEAR(PerfSpeedRate(500, fuel, altitude, weight, 250, 1), 0, 0.05);
    EXPECT_GT(PerfSpeedRate(500, fuel + 500, altitude, weight, 250, 1), 0.1);
    EXPECT_LT(PerfSpeedRate(1500, fuel, altitude, weight, 250, 1), -0.1);
    EXPECT_LT(PerfSpeedRate(500, fuel, altitude, weight, 250, 1.2), -0.1); // drag costs speed
    EXPECT_EQ(PerfSpeedRate(500, fuel, altitude, weight, 0, 1), 0);
    EXPECT_EQ(PerfEngineSetting(altitude, weight, 250, 1e6, 1, 0), 10000);
}

TEST_F(Performance, SlowFlightNeedsMoreAngleOfAttack)
{
    double fast = PerfAngleOfAttack(5000, 0, 30000, 250, 0, 0);
    double slow = PerfAngleOfAttack(5000, 0, 30000, 180, 0, 0);
    EXPECT_GT(slow, fast + 2);
    EXPECT_LT(PerfAngleOfAttack(5000, 1, 30000, 180, 0, 0), slow); // with flaps
    EXPECT_EQ(PerfAngleOfAttack(5000, 0, 30000, 0, 0, 0), 0);
    EXPECT_NEAR(PerfPitchAttitude(0, 0, 30000, 200, 0, 0), PerfAngleOfAttack(0, 0, 30000, 200, 0, 0), 0.01);
    EXPECT_GT(PerfPitchAttitude(0, 0, 30000, 200, 1000, 0), PerfPitchAttitude(0, 0, 30000, 200, 0, 0) + 2);
}

TEST_F(Performance, AltitudesByPressure)
{
    EXPECT_NEAR(BaroPressureAltitude(1000, 30.92), 1000 - 910, 15); // an inch is a little over 900 ft
    EXPECT_NEAR(BaroIndicatedAltitude(BaroPressureAltitude(1000, 30.12), 30.12), 1000, 1e-6);
    EXPECT_NEAR(BaroAltitudeFromPressure(0, 20.58, 29.92), 10000, 30);
    EXPECT_EQ(BaroAltitudeFromPressure(0, 20, 0), -10000);
    EXPECT_NEAR(DensityAltitude(5000, 30), 7900, 250); // 25 degrees too warm, 120 ft for each
    EXPECT_EQ(DensityAltitude(0, 15.16), 0);
}

TEST_F(Performance, Engines)
{
    EXPECT_NEAR(PerfMaxN1(7500), 95.35, 0.01);
    EXPECT_NEAR(PerfIdleN1(7500, 200, 0), 33.95, 0.01);
    EXPECT_EQ(PerfIdleN1Mach(7500, 200, 0), 0); // there is no such table
    EXPECT_NEAR(EngineCorrectedValue(90, 0, 0, 0), 90, 0.05);
    EXPECT_GT(EngineCorrectedValue(90, 0.5, 0, 20), 93);
}

TEST_F(Performance, TheDiagnosticsComeToAnEndWithAnyTables)
{
    const TemporaryFolder folder;
    SimSettings.PATH_TMP = folder;
    PerfFuelFlowDiagnostic();
    PerfClimbDiagnostic();
    auto lines = [&](const char* name) {
        return std::ranges::count(ReadWholeFile(folder + name).value_or(""), '\n');
    };
    EXPECT_EQ(lines("/fuelflow.dat"), 9 * 8);
    EXPECT_EQ(lines("/climb250.dat"), 54);
    EXPECT_EQ(lines("/climb279.dat"), 54);
}
