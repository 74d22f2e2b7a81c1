#include "kest/blocks/ios.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/snap.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/simsettings.h"
#include "kest/models/aero/csaero.h"
#include "kest/models/aero/csenv.h"
#include "kest/models/aero/cslfi.h"
#include "kest/models/aero/laws.h"
#include "kest/models/aero/perf.h"
#include "kest/navdb/magvar.h"
#include "kest/navdb/nearest.h"
#include "tests/allocations.h"
#include "tests/kest/modules.h"

#include <cmath>

// The aircraft of the standard tables, a jet of 30,000 lb, on a runway at 40 north, 10 east, 500 ft.
class Flight : public ModuleTest {
protected:
    Flight()
        : optionsBefore(OptionsDat)
    {
        OptionsDat.Parse("[A/C DEFAULTS]\nDEFAULT_LAT=40\nDEFAULT_LON=10\nDEFAULT_ELEV=500\nDEFAULT_HDG=90\n"
                         "DEFAULT_FW=4000\nDEFAULT_ZFW=26000\n[ENV]\nWING_AREA=40\n");
        SharedData.GIOS = &instructor;
        SharedData.GSHWCONTROL = &pilot;
        SharedData.GSNAP = &snapshots;
        SharedData.GSAERO = &aircraft.published;
        SharedData.GSENV = &environment.published;
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
    }
    ~Flight() override
    {
        CRtx::Execute(RtxMode::Shutdown, 0.1, false);
        OptionsDat = optionsBefore;
    }

    static void Fly(double seconds) { Step(int(std::lround(seconds * 10))); }

    // Puts the aircraft into level flight to the east, with the fuel flow that holds its speed.
    void StartInTheAir(double altitude, double cas)
    {
        instructor.reposition = true;
        instructor.repositionAltitude = altitude;
        instructor.repositionSpeed = cas;
        instructor.repositionHeading = 90;
        Fly(0.1);
        instructor.reposition = false;
        pilot.fuelFlowCommand = PerfFuelFlow(cas, altitude, 0, 30000, 0);
    }

    const AeroOutput& aero = aircraft.published;
    const EnvOutput& env = environment.published;

    COptionFile optionsBefore;
    IOSInterface instructor;
    ControlHeadBlock pilot;
    SnapInterface snapshots;
    CSLFI tables { "CSLFI@test" };
    CSAERO aircraft { "CSAERO@test" };
    CSENV environment { "CSENV@test" };
};

TEST_F(Flight, TakesOffWhenTheBrakesAreReleased)
{
    pilot.verticalSpeedCommand = 1500;
    pilot.fuelFlowCommand = 6000;
    Fly(5);
    EXPECT_EQ(aero.cas, 0);
    EXPECT_EQ(env.grossWeight, 30000);
    EXPECT_EQ(env.altitude, 500);

    instructor.readyForTakeoff = true;
    Fly(10);
    EXPECT_NEAR(aero.cas, 20, 1); // 2 kt each second at first
    EXPECT_TRUE(env.onGround);
    while (env.onGround && aero.cas < 200) {
        EXPECT_EQ(aero.bank, 0);
        Fly(0.1);
    }
    EXPECT_GE(aero.cas, 73);
    EXPECT_LT(aero.cas, 80);
    EXPECT_TRUE(env.liftOff);
    Fly(10);
    EXPECT_FALSE(env.liftOff);
    EXPECT_NEAR(aero.verticalSpeed, 1500, 1);
    EXPECT_GT(aero.pitch, 5);
    EXPECT_GT(env.longitude, 10);
}

TEST_F(Flight, HoldsSpeedAndHeightWithTheRightFuelFlow)
{
    StartInTheAir(10000, 250);
    Fly(60);
    EXPECT_NEAR(aero.cas, 250, 2);
    EXPECT_EQ(env.altitude, 10000);
    EXPECT_NEAR(aero.tas, 288, 4);
    EXPECT_NEAR(GreatCircleDistance(40, 10, env.latitude, env.longitude), aero.tas / 60, 0.05);
    EXPECT_NEAR(env.latitude, 40, 0.001);

    pilot.fuelFlowCommand += 1000;
    Fly(10);
    EXPECT_GT(aero.cas, 253);
    pilot.fuelFlowCommand = 0; // gliding: no more than 1.5 kt each second
    double cas = aero.cas;
    Fly(10);
    EXPECT_NEAR(aero.cas, cas - 15, 0.2);
}

TEST_F(Flight, TurnsAsCommanded)
{
    StartInTheAir(5000, 200);
    pilot.turnRateCommand = 1.5;
    Fly(30);
    double heading = aero.trueHeading;
    Fly(10);
    EXPECT_NEAR(aero.trueHeading, heading + 15, 0.1);
    EXPECT_NEAR(aero.headingRate, 1.5, 0.01);
    EXPECT_NEAR(aero.turnRadius, aero.tas / 3600 / 1.5 * 57.3, 0.01);

    pilot.turnRateCommand = -9;
    Fly(40);
    EXPECT_EQ(aero.bank, -25);
    pilot.turnRateCommand = 0;
    Fly(60);
    heading = aero.trueHeading;
    Fly(10);
    EXPECT_NEAR(aero.trueHeading, heading, 0.001);
}

TEST_F(Flight, LandsAndStays)
{
    StartInTheAir(600, 90);
    pilot.verticalSpeedCommand = -600;
    pilot.fuelFlowCommand = 0;
    bool touchdown = false, stopped = false;
    for (int frame = 0; frame < 600; frame++) {
        Fly(0.1);
        touchdown |= env.touchdown;
        stopped |= aero.stopped;
        if (touchdown) {
            pilot.verticalSpeedCommand = 2000; // too late
            EXPECT_TRUE(env.onGround);
        }
    }
    EXPECT_TRUE(touchdown);
    EXPECT_TRUE(stopped);
    EXPECT_EQ(aero.cas, 0);
    EXPECT_EQ(env.altitude, 500);
}

TEST_F(Flight, DriftsWithTheWind)
{
    instructor.windAltitude = { 0, 8000 };
    instructor.windDirection = { 350, 30 };
    instructor.windSpeed = { 10, 50 };
    StartInTheAir(4000, 200);
    Fly(60);
    EXPECT_EQ(env.windSpeed, 30);
    EXPECT_NEAR(env.windDirection, 10, 0.001); // the short way round, through north
    double headwind = 30 * cos(80 / 57.3), crosswind = 30 * sin(80 / 57.3);
    EXPECT_NEAR(aero.groundSpeed, aero.tas - headwind, 0.5);
    EXPECT_NEAR(aero.trueTrack - aero.trueHeading, crosswind / aero.groundSpeed * 57.3, 0.5);

    instructor.totalFreeze = true; // another wind counts at once
    instructor.windDirection = { 90, 90 };
    Fly(5);
    EXPECT_NEAR(aero.groundSpeed, aero.tas - 30, 0.1);
    EXPECT_NEAR(aero.trueTrack, aero.trueHeading, 0.1);
    instructor.totalFreeze = false;
    instructor.windDirection = { 350, 30 };

    StartInTheAir(20000, 200);
    Fly(1);
    EXPECT_EQ(env.windSpeed, 50); // no more above the layer
    EXPECT_NEAR(env.windDirection, 30, 0.001);

    instructor.windDirection = { 90, 270 };
    StartInTheAir(4000, 200);
    EXPECT_NEAR(WrapTurn(env.windDirection), 0, 0.001); // opposite winds back

    for (int calm : { 0, 1 }) { // it doesn't turn the other layer's wind
        instructor.windSpeed = { 20, 20 };
        instructor.windSpeed[calm] = 0;
        StartInTheAir(4000, 200);
        EXPECT_EQ(env.windSpeed, 10);
        EXPECT_NEAR(env.windDirection, instructor.windDirection[1 - calm], 0.001);
    }
    instructor.windSpeed = {};
    StartInTheAir(4000, 200);
    EXPECT_NEAR(env.windDirection, 90, 0.001) << "a lesson may wait for it before the speed is typed";
}

TEST_F(Flight, TheGroundIsWhereTheNearestAirportSays)
{
    NdbAirport airport;
    ndbNearest.airports.Insert(&airport, 50);
    airport.elevation = 620;
    Fly(0.1);
    EXPECT_EQ(env.altitude, 620);
    airport.elevation = noValue; // the database doesn't know
    Fly(0.1);
    EXPECT_EQ(env.altitude, 620);
    NDBclearNearest();
}

TEST_F(Flight, FreezesHoldWhatTheyName)
{
    StartInTheAir(5000, 200);
    pilot.verticalSpeedCommand = 1000;
    Fly(5);
    double altitude = env.altitude, longitude = env.longitude;
    instructor.altitudeFreeze = true;
    Fly(5);
    EXPECT_EQ(env.altitude, altitude);
    EXPECT_GT(env.longitude, longitude);
    longitude = env.longitude;
    instructor.altitudeFreeze = false;
    instructor.positionFreeze = true;
    Fly(5);
    EXPECT_GT(env.altitude, altitude);
    EXPECT_EQ(env.longitude, longitude);
    altitude = env.altitude;
    instructor.positionFreeze = false;
    instructor.totalFreeze = true;
    pilot.turnRateCommand = 3;
    double heading = aero.trueHeading;
    Fly(5);
    EXPECT_EQ(env.altitude, altitude);
    EXPECT_EQ(env.longitude, longitude);
    EXPECT_EQ(aero.trueHeading, heading);
}

TEST_F(Flight, TheControlHeadRepositionsToo)
{
    StartInTheAir(5000, 200);
    pilot.repositionLatitude = -33;
    pilot.repositionLongitude = 151;
    pilot.repositionAltitude = 7000;
    pilot.repositionAirspeed = 200;
    Fly(0.1);
    pilot.repositionLatitude = pilot.repositionLongitude = -999;
    EXPECT_EQ(env.latitude, -33);
    EXPECT_EQ(env.longitude, 151);
    EXPECT_EQ(env.altitude, 7000);

    instructor.reposition = true; // back to the ground
    instructor.repositionSpeed = 0;
    instructor.repositionAltitude = 500;
    Fly(0.1);
    EXPECT_TRUE(env.onGround);
    EXPECT_TRUE(env.touchdown);
    EXPECT_EQ(aero.groundSpeed, 0);
    EXPECT_EQ(aero.bank, 0);
}

// At once, since the instructor's pages hold the flight.
TEST_F(Flight, HasTheWantedHeadingAndItsSpeedsInAnotherRegionToo)
{
    SimSettings.PATH_NDB = PROGRAM_FOLDER "/data/navdb";
    NDBloadMagVar("magvar.ndb");
    instructor.windAltitude = { 0, 8000 };
    instructor.windDirection = { 0, 90 };
    instructor.windSpeed = { 0, 40 };
    instructor.totalFreeze = true;
    struct {
        double latitude, longitude, altitude, cas, heading, wantedCas, wantedTas;
    } cases[] = {
        { 40.64, -73.78, 10000, 100, 44, 100, 116 }, // over New York
        { 37.69, -121.82, 3000, 100, 256, 100, 104 },
        { -33.9, 151.2, 12000, noValue, 120, 100, 120 }, // with the speed that it has
    };
    for (const auto& c : cases) {
        instructor.reposition = true;
        instructor.repositionLatitude = c.latitude;
        instructor.repositionLongitude = c.longitude;
        instructor.repositionAltitude = c.altitude;
        instructor.repositionSpeed = c.cas;
        instructor.repositionHeading = c.heading;
        for (int frames : { 1, 30 }) {
            Step(frames);
            instructor.reposition = false;
            SCOPED_TRACE(c.heading);
            EXPECT_NEAR(env.magneticHeading, c.heading, 0.01);
            EXPECT_NEAR(aero.cas, c.wantedCas, 0.01);
            EXPECT_NEAR(aero.tas, c.wantedTas, 1);
            double headwind = env.windSpeed * Cos(env.windDirection - aero.trueHeading);
            EXPECT_NEAR(aero.groundSpeed, aero.tas - headwind, 0.1);
        }
    }
    NDBfreeMagVar();
}

TEST_F(Flight, AStrongWindCarriesItBackwards)
{
    instructor.windAltitude = { 0, 1000 };
    instructor.windDirection = { 90, 90 };
    instructor.windSpeed = { 150, 150 };
    StartInTheAir(3000, 90);
    Fly(10);
    double longitude = env.longitude;
    EXPECT_LT(aero.groundSpeed, -40);
    Fly(60);
    EXPECT_LT(env.longitude, longitude - 0.01);
}

TEST_F(Flight, WeightEntriesStayWithinTheLimits)
{
    struct {
        bool gross, zeroFuel, fuel;
        double entry, zeroFuelWeight, fuelWeight;
    } cases[] = {
        { true, false, false, 31000.4, 27000, 4000 }, // a gross weight leaves the fuel as it is
        { true, false, false, 0, 27000, 4000 },
        { false, true, false, 25000, 25000, 4000 },
        { false, true, false, 99000, 32000, 4000 },
        { false, false, true, 0, 32000, 0 },
        { false, false, true, 99000, 32000, 5678 },
    };
    Fly(0.1);
    for (const auto& c : cases) {
        instructor.grossWeight = instructor.zeroFuelWeight = instructor.fuelWeight = c.entry;
        instructor.grossWeightSet = c.gross;
        instructor.zeroFuelWeightSet = c.zeroFuel;
        instructor.fuelWeightSet = c.fuel;
        Fly(0.1);
        EXPECT_EQ(env.zeroFuelWeight, c.zeroFuelWeight) << c.entry;
        EXPECT_EQ(env.fuelWeight, c.fuelWeight) << c.entry;
        EXPECT_EQ(env.grossWeight, c.zeroFuelWeight + c.fuelWeight);
    }
}

TEST_F(Flight, LimitsInTheWrongOrderStillLimit)
{
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    OptionsDat.Set("ENV", "ZFW_MIN", "32000");
    OptionsDat.Set("ENV", "ZFW_MAX", "2500");
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    instructor.zeroFuelWeight = 2600;
    instructor.zeroFuelWeightSet = true;
    Fly(0.2);
    EXPECT_EQ(env.zeroFuelWeight, 2600);
}

TEST_F(Flight, TheAirFollowsTheInstructor)
{
    Fly(0.1);
    EXPECT_NEAR(env.seaLevelPressure, 101325, 1e-6);
    instructor.pressureInHg = 30.92;
    instructor.oatDeviationRounded = -60;
    Fly(0.1);
    EXPECT_NEAR(env.seaLevelPressure, 101325 + 3390, 1e-6);
    EXPECT_NEAR(env.staticAirTemperature, 15.16 - 1 - 60, 0.1);
    EXPECT_NEAR(env.airDensity, env.staticPressure / (287.05 * (env.staticAirTemperature + 273.16)), 1e-4);
}

// Behind the published block each program has fields of its own.
static std::string WithOtherPrivateFields(std::string block, size_t publishedSize)
{
    std::fill(block.begin() + publishedSize, block.end(), '\x41');
    return block;
}

// From the same snapshot the aircraft flies the same way again.
TEST_F(Flight, ContinuesFromASnapshot)
{
    instructor.windAltitude = { 0, 8000 };
    instructor.windDirection = { 350, 30 };
    instructor.windSpeed = { 10, 50 };
    StartInTheAir(5000, 200);
    pilot.turnRateCommand = 1;
    pilot.verticalSpeedCommand = 700;
    Fly(10);
    SnapFields saved[2];
    aircraft.Snap(saved[0]);
    environment.Snap(saved[1]);
    EXPECT_EQ(saved[0].Written().size(), 562);
    EXPECT_EQ(saved[1].Written().size(), 450);
    Fly(20);
    AeroOutput aeroBefore = aero;
    EnvOutput envBefore = env;

    StartInTheAir(9000, 120);
    Fly(7);
    const std::string blocks[] = { WithOtherPrivateFields(saved[0].Written(), 354),
        WithOtherPrivateFields(saved[1].Written(), 391) };
    SnapFields fields[] = { SnapFields(blocks[0]), SnapFields(blocks[1]) };
    aircraft.Snap(fields[0]);
    environment.Snap(fields[1]);
    pilot.fuelFlowCommand = PerfFuelFlow(200, 5000, 0, 30000, 0);
    snapshots.restoreDone = true;
    Fly(0.1);
    snapshots.restoreDone = false;
    Fly(19.9);
    EXPECT_NEAR(env.latitude, envBefore.latitude, 1e-9);
    EXPECT_NEAR(env.longitude, envBefore.longitude, 1e-9);
    EXPECT_NEAR(env.altitude, envBefore.altitude, 1e-6);
    EXPECT_NEAR(aero.cas, aeroBefore.cas, 1e-9);
    EXPECT_NEAR(aero.trueTrack, aeroBefore.trueTrack, 1e-9);
}

TEST_F(Flight, ASnapshotOfAnotherAircraftLeavesThisOneItsLimits)
{
    SnapFields saved;
    environment.Snap(saved);
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    OptionsDat.Set("ENV", "ZFW_MIN", "2500");
    OptionsDat.Set("ENV", "ZFW_MAX", "3500");
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    SnapFields fields(saved.Written());
    environment.Snap(fields);
    Fly(0.1);
    EXPECT_EQ(env.zeroFuelWeight, 3500);
    EXPECT_EQ(env.maximumZeroFuelWeight, 3500);
    EXPECT_EQ(env.minimumGrossWeight, 2500);
}

TEST_F(Flight, AFrameAllocatesNothing)
{
    StartInTheAir(7000, 200);
    pilot.turnRateCommand = 1;
    Fly(1);
    size_t before = allocations;
    EXPECT_GT(before, 0u) << "nothing is counted";
    Fly(10);
    EXPECT_EQ(allocations, before);
}

TEST_F(Flight, TheLawsAloneCaptureAnAltitudeAHeadingACourseAndASpeed)
{
    StartInTheAir(8000, 220);
    LawHeadingTurnRate(0, 0, 0, 0, 0, 0, 0, 0, 0);
    LawState throttle = { 3.4, 4, 0.05, 20, 1, 0.2, 0.6 };
    double n1 = 0, aside = 0;
    printf("s,altitude,heading,cas,n1,nm right of the course\n");
    for (int frame = 0; frame < 9000; frame++) {
        const double capture = Limited(LawAltitudeCapture(true, 10000, env.altitude, 0, 0.1), 1500);
        pilot.verticalSpeedCommand = capture;
        const LawFlight flight = { .altitude = env.altitude,
            .verticalSpeed = aero.verticalSpeed,
            .cas = aero.cas,
            .mach = aero.mach,
            .weight = env.grossWeight,
            .dt = 0.1,
            .previousDt = 0.1 };
        LawAutothrottle({ 240, 240, aero.cas, 10000, 100 }, throttle, flight, &n1, &pilot.fuelFlowCommand);

        // First a heading, then northwards on the meridian of 10.1 east.
        aside = (env.longitude - 10.1) * 60 * Cos(env.latitude);
        pilot.turnRateCommand = frame < 1500
            ? LawHeadingTurnRate(1, 30, 15, 0, 1.5, 0.1, env.trueHeading, 0, aero.tas)
            : Limited(LawCourseCapture(true, aside > 0 ? -90 : 90, 0, std::abs(aside), 20,
                          pilot.turnRateCommand, 0.1, env.trueTrack),
                3);
        Fly(0.1);
        if (frame % 300 == 0)
            printf("%d,%.0f,%.1f,%.1f,%.1f,%.2f\n", frame / 10, env.altitude, env.trueHeading, aero.cas, n1,
                aside);
        if (frame == 1499) {
            EXPECT_NEAR(env.trueHeading, 30, 3);
        }
    }
    EXPECT_NEAR(env.altitude, 10000, 20);
    EXPECT_NEAR(aero.cas, 240, 2);
    EXPECT_NEAR(aside, 0, 0.05);
}

TEST_F(Flight, TheLawsKeepTheirLimitsAndDivideByNoZero)
{
    const LawFlight flight
        = { .altitude = 8000, .cas = 220, .mach = 0.4, .weight = 30000, .fuelFlow = 300, .dt = 0.1 };
    LawState withoutGains;
    EXPECT_LT(LawSpeedOnVerticalSpeed(true, 250, noAltitude, withoutGains, flight), 0);
    EXPECT_EQ(LawSpeedOnVerticalSpeed(true, 250, 9000, withoutGains, flight), 0)
        << "never away from the target";
    EXPECT_EQ(LawVerticalSpeedForPathNow(true, 8000, 3, 0, noData, 0, 77), 77);
    EXPECT_NEAR(LawVerticalSpeedForPathNow(true, 0, 5, 2, 120, 0, 77), 636, 1);
    EXPECT_NEAR(LawFlightPathAngle(LawVerticalSpeedForAngle(3, 30, 200), 30, 200), 3, 1e-6);
    EXPECT_EQ(LawVerticalSpeedForAngle(3, -90, 200), 0);
    EXPECT_NEAR(LawCourseIntercept(90, 0, 10, 0, 120, 120), 4.25, 0.01) << "25 degrees of bank";
    EXPECT_EQ(LawCourseIntercept(90, 0, 10, 0, 120, 20), 10);
}
