// The aircraft that the trainer comes with, on its runway of the starter database.
#include "kest/components/nav/greatcircle.h"
#include "kest/components/tables/lfitable.h"
#include "kest/main/core/coptions.h"
#include "kest/models/aero/cslfi.h"
#include "kest/models/aero/perf.h"
#include "kest/models/aero/perfdata.h"
#include "kest/navdb/loadall.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/magvar.h"
#include "tests/programfolder.h"

#include <cmath>
#include <gtest/gtest.h>

class StarterAircraft : public testing::Test {
protected:
    StarterAircraft()
    {
        EXPECT_EQ(options.LoadPath(PROGRAM_FOLDER "/data/options.dat"), 0);
        LFIsetSearchPath(ListedFolder("/data/aircraft").c_str());
        tables.Run(RtxMode::Initialise, 0.1);
    }
    ~StarterAircraft() override
    {
        tables.Run(RtxMode::Shutdown, 0.1);
        LFIfreeSearchPath();
    }

    double Option(const char* section, const char* key)
    {
        double value = NAN;
        options.GetDouble(section, key, &value);
        return value;
    }

    COptionFile options { "" };
    CRtx executive;
    CSLFI tables { "CSLFI@test" };
};

// Figures of a fast single with 310 hp: what its pilots know by heart, with some room.
TEST_F(StarterAircraft, FliesLikeALightSingle)
{
    constexpr double full = 140, idle = 14, weight = 3400;
    auto levelSpeed = [](double fuelFlow, double altitude) {
        return PerfCasForFuelFlow(0, fuelFlow, altitude, weight, 0);
    };
    EXPECT_NEAR(levelSpeed(full, 0), 180, 10);
    EXPECT_NEAR(levelSpeed(full, 8000), 152, 8); // 171 kt through the air
    EXPECT_NEAR(PerfEngineSetting(0, weight, 100, full, 1, 0), 1350, 250); // climb
    EXPECT_NEAR(PerfEngineSetting(8000, weight, 100, full, 1, 0), 850, 250);
    EXPECT_NEAR(PerfEngineSetting(0, weight, 100, idle, 1, 0), -850, 250); // glide
    EXPECT_NEAR(PerfFuelFlow(140, 6000, 0, weight, 0), 85, 15); // 14 gallons an hour
    EXPECT_GT(PerfSpeedRate(0, full, 0, weight, 73, 1), 2);

    // Whatever the control head asks for, the engine has its limits.
    EXPECT_NEAR(PerfEngineSetting(3000, weight, 120, 1000, 1, 0),
        PerfEngineSetting(3000, weight, 120, full, 1, 0), 1);
    for (double cas = 60; cas <= 270; cas += 10) {
        EXPECT_LT(PerfSpeedRate(0, 1000, 3000, weight, cas, 1), 8) << cas;
        EXPECT_GT(PerfSpeedRate(0, 11, 3000, weight, cas, 1), -8) << cas;
    }

    PerfData.wingArea = Option("ENV", "WING_AREA");
    EXPECT_NEAR(PerfAngleOfAttack(0, 0, weight, 73, 0, 0), 12, 2);
    EXPECT_NEAR(PerfAngleOfAttack(8000, 0, weight, 170, 0, 0), 1, 1);
}

TEST_F(StarterAircraft, StandsOnItsRunway)
{
    ASSERT_TRUE(NDBloadAll(PROGRAM_FOLDER "/data/navdb"));
    NDBloadMagVar("magvar.ndb");
    double latitude = Option("A/C DEFAULTS", "DEFAULT_LAT"),
           longitude = Option("A/C DEFAULTS", "DEFAULT_LON");
    double heading = Option("A/C DEFAULTS", "DEFAULT_HDG") + Option("A/C DEFAULTS", "DEFAULT_MAGVAR");
    EXPECT_NEAR(NDBmagVar(latitude, longitude), Option("A/C DEFAULTS", "DEFAULT_MAGVAR"), 0.05);

    const NdbAirport* airport = NDBfindAirport("KLVK");
    const NdbRunway* runway = NDBfindRunway("RW25R", "KLVK");
    ASSERT_TRUE(airport && runway);
    EXPECT_NEAR(airport->elevation, Option("A/C DEFAULTS", "DEFAULT_ELEV"), 1);
    double fromThreshold
        = GreatCircleDistance(runway->latitude, runway->longitude, latitude, longitude) * 6076;
    EXPECT_LT(fromThreshold, 300);
    EXPECT_NEAR(InitialCourse(runway->latitude, runway->longitude, latitude, longitude), heading, 2);
    EXPECT_NEAR(runway->bearing + NDBmagVar(latitude, longitude), heading, 0.3);
    NDBfreeMagVar();
    NDBfreeAll();
}

// The sensors look these up by name; a name that isn't there never fails.
TEST_F(StarterAircraft, KnowsItsMalfunctions)
{
    COptionFile known("");
    ASSERT_EQ(known.LoadPath(PROGRAM_FOLDER "/data/malfunctions.dat"), 0);
    for (std::string name : { "PFD_ADC_FAIL", "PFD_ATT_DATA_RECOVERABLE", "PFD_ATT_DATA_NONRECOVERABLE",
             "PFD_WARM_START", "PFD_HDG_REF_FAIL", "PFD_CROSSCHECK_ALTITUDE", "PFD_BLANK_SCREEN",
             "DEGRADED_XM_SIGNAL", "SEVERELY_DEGRADED_XM_SIGNAL" }) {
        bool found = false;
        for (int i = 1; i < 100 && !found; i++) {
            char section[16];
            snprintf(section, sizeof section, "MALF%.2d", i);
            const std::string* identifier = known.Find(section, "ID");
            found = identifier && *identifier == name;
        }
        EXPECT_TRUE(found) << name;
    }
}
