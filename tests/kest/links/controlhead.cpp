#include "tests/kest/links/cockpit.h"

#include "kest/blocks/snvvhf.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/links/panels/bezel.h"
#include "kest/main/windows/vare/windows/show.h"
#include "kest/navdb/lookups.h"

#include <cmath>

TEST_F(FlyingCockpit, FliesTheListedRouteFromWaypointToWaypoint)
{
    StartInTheAir();
    AddWaypoint("ALTAM");
    AddWaypoint("SUNOL");
    AddWaypoint("OAK");
    EXPECT_EQ(head.published.lateralMode, ControlHeadBlock::headingMode);
    SelectWaypoint(0);
    Click("SetActive");
    EXPECT_EQ(Waypoints(), "    PPOS,(A) ALTAM,    SUNOL,    OAK");
    Click("FlyPfdNavSource");
    display.selectedCourseMode = { 2, 1 }; // the second receiver is followed now
    display.groundSpeed[1] = { 120, statusNormal };

    double farthest = 0;
    for (int next : { 2, 3 }) {
        for (int second = 0; Route().toIndex != next; second++) {
            ASSERT_LT(second, 1200) << "it doesn't arrive at " << next - 1;
            if (second > 150) // the turn onto the leg is over
                farthest = std::max(farthest, std::abs(head.published.crossTrack));
            Fly(1);
        }
        const FlightPlanWaypoint& passed = Planned(next - 1);
        EXPECT_LT(GreatCircleDistance(env.latitude, env.longitude, passed.latitude, passed.longitude), 1.1);
    }
    EXPECT_GT(farthest, 0);
    EXPECT_LT(farthest, 0.01);
    EXPECT_EQ(head.published.lateralMode, ControlHeadBlock::gpsMode);
}

TEST_F(FlyingCockpit, FollowsTheFlightDisplaysHeadingAndVerticalSpeed)
{
    StartInTheAir();
    display.verticalSpeedReference = 500;
    const double wanted = NormalizeCourse(aero.trueHeading + 90);
    for (int frame = 0; frame < 900; frame++) {
        display.headingError = WrapTurn(wanted - aero.trueHeading);
        Fly(0.1);
        EXPECT_LE(std::abs(aero.bank), 25);
    }
    EXPECT_NEAR(aero.trueHeading, wanted, 0.1);
    EXPECT_NEAR(aero.verticalSpeed, 500, 5);
    EXPECT_EQ(head.published.verticalMode, ControlHeadBlock::verticalSpeedMode);

    display.verticalSpeedReference = 900;
    CaptureAltitude();
    EXPECT_EQ(head.published.verticalSpeedCommand, aero.verticalSpeed) << "the reference counts no more";
    const double altitude = env.altitude;
    Fly(60);
    EXPECT_EQ(head.published.verticalMode, ControlHeadBlock::altitudeHoldMode);
    EXPECT_NEAR(env.altitude, altitude, 10);
    EXPECT_NEAR(aero.cas, 100, 2) << "the speed target all the while";

    display.verticalSpeedReference = -600;
    Fly(60);
    EXPECT_NEAR(aero.verticalSpeed, -600, 5);
}

TEST_F(FlyingCockpit, ARepositionMovesTheHeldAltitude)
{
    CaptureAltitude();
    Fly(5);
    StartInTheAir();
    Fly(60);
    EXPECT_NEAR(env.altitude, 4000, 10);
}

// The receiver's courses and bearings are magnetic, the aircraft's are true.
TEST_F(FlyingCockpit, FollowsARadialOfTheTunedStation)
{
    VhfBlock receiver;
    SharedData.GSNVVHF = &receiver;
    StartInTheAir();
    Click("FlyPfdNavSource");
    display.selectedCourseMode[0] = 2;
    double latitude = env.latitude, longitude = env.longitude; // of the station, 20 nm ahead and to the left
    MovePositionD(350, 20, &latitude, &longitude);
    const double variation = env.magneticVariation;
    EXPECT_GT(variation, 10);
    auto bearing = [&] { return InitialCourse(env.latitude, env.longitude, latitude, longitude); };
    receiver.selectedCourseDeg = float(NormalizeCourse(0 - variation));
    receiver.deviation = 0;
    for (int frame = 0; frame < 4200; frame++) {
        receiver.bearingDeg = float(NormalizeCourse(bearing() - variation));
        receiver.stationDistanceNm = GreatCircleDistance(env.latitude, env.longitude, latitude, longitude);
        Fly(0.1);
    }
    EXPECT_NEAR(sin(bearing() * radiansPerDegree) * receiver.stationDistanceNm, 0, 0.03) << "nm aside";
    EXPECT_NEAR(WrapTurn(aero.trueHeading), 0, 1);
    EXPECT_EQ(head.published.lateralMode, ControlHeadBlock::vhfMode);

    receiver.deviation = -88888; // no station any more
    Fly(0.1);
    EXPECT_EQ(head.published.turnRateCommand, 0);
}

TEST_F(FlyingCockpit, ARepositionStandsForOneFrame)
{
    StartInTheAir();
    AddWaypoint("OAK");
    Click("Reposition");
    EXPECT_NEAR(env.longitude, -121.81, 0.01) << "no waypoint is selected";
    SelectWaypoint(0);
    channel.repositionPressed = true;
    Fly(0.1);
    EXPECT_NEAR(head.published.repositionLongitude, -122.22, 0.01);
    Fly(0.1);
    EXPECT_EQ(head.published.repositionLongitude, -999);
    EXPECT_NEAR(env.longitude, -122.22, 0.01);
    EXPECT_NEAR(env.altitude, 4000, 1);
    EXPECT_NEAR(aero.cas, 120, 2);
}

TEST_F(FlyingCockpit, ItsLimitsComeFromTheOptions)
{
    const struct {
        const char *options, *speed, *frequency; // after 300 steps up
    } cases[] = {
        { "", "200", "117.95" }, { "SPEED_TARGET_MAX=0\nNAV_FREQ_STEP=0", "340", "117.95" },
        { "SPEED_TARGET_MAX=150\nNAV_FREQ_MAX=112", "150", "112.00" },
        { "SPEED_TARGET_MAX=60", " 70", "117.95" }, // less than the lowest
    };
    for (const auto& expected : cases) {
        StartWithOptions(expected.options);
        EXPECT_EQ(channel.speedText, "100");
        EXPECT_EQ(channel.frequencyText, "108.00");
        channel.speedSteps = channel.frequencySteps = 300;
        Fly(0.1);
        EXPECT_EQ(channel.speedText, expected.speed) << expected.options;
        EXPECT_EQ(channel.frequencyText, expected.frequency) << expected.options;
    }
}

TEST_F(FlyingCockpit, NarrowChannelsAreSteppedWithoutDrifting)
{
    StartWithOptions("NAV_FREQ_STEP=0.025");
    for (int step = 0; step < 200; step++) {
        channel.frequencySteps = 1;
        Fly(0.1);
    }
    EXPECT_EQ(head.published.navFrequency, 113);
}

TEST_F(FlyingCockpit, AFirstValueOutsideTheLimitsStandsUntilItIsChanged)
{
    StartWithOptions("SPEED_TARGET_DEFAULT=50\nNAV_FREQ_DEFAULT=120");
    Fly(1);
    EXPECT_EQ(channel.speedText + " " + channel.frequencyText, " 50 120.00");
    channel.speedSteps = channel.frequencySteps = -1;
    Fly(0.1);
    EXPECT_EQ(channel.speedText + " " + channel.frequencyText, " 70 117.95");
}

TEST_F(FlyingCockpit, ASnapshotBringsTheRouteBack)
{
    StartInTheAir();
    for (const char* waypoint : { "KLVK", "ALTAM", "OAK" })
        AddWaypoint(waypoint);
    SelectWaypoint(2);
    Click("SetActive");
    channel.speedSteps = 20;
    Fly(10);
    SnapFields saved;
    head.Snap(saved);
    EXPECT_EQ(saved.Written().size(), 1911);

    Click("ClearAll");
    Click("Speed_Minus");
    SnapFields restored(saved.Written());
    head.Snap(restored);
    EXPECT_FALSE(restored.Failed());
    Frames(2);
    EXPECT_EQ(Waypoints(), "    KLVK,    ALTAM,(A) OAK");
    EXPECT_EQ(Typed("SpeedTarget"), " 120");
}

TEST_F(FlyingCockpit, APlanIsNewForOneFrame)
{
    AddWaypoint("ALTAM");
    AddWaypoint("OAK");
    Frames(1);
    EXPECT_EQ(Route().flags, flightPlanValid | flightPlanTransmit);
    EXPECT_EQ(Route().waypointCount, 2);
    SelectWaypoint(0);
    channel.setActivePressed = true;
    Fly(0.1);
    EXPECT_EQ(Route().flags, flightPlanValid | flightPlanTransmit | flightPlanNew);
    EXPECT_EQ(Planned(0).identifier, "") << "the present position has none";
    EXPECT_EQ(Route().fromIndex, 0);
    EXPECT_EQ(Route().toIndex, 1);
    Fly(0.1);
    EXPECT_EQ(Route().flags, flightPlanValid | flightPlanTransmit);
    Layer::AnswerBoxes(IDOK);
    channel.newWaypoint = "NOWHERE";
    Fly(0.1);
    EXPECT_TRUE(Route().flags & flightPlanNew) << "an entry that is refused counts as a change";
}

TEST_F(FlyingCockpit, OfTwoLocalizersWithOneIdentifierTheNearerIsMeant)
{
    NdbIls &livermore = *NDBfindIls("ILVK", "KLVK"), &oakland = *NDBfindIls("IOAK", "KOAK");
    strcpy(oakland.ident, livermore.ident);
    for (const NdbIls* wanted : { &livermore, &oakland }) {
        instructor.repositionLatitude = wanted->latitude;
        instructor.repositionLongitude = wanted->longitude;
        StartInTheAir();
        AddWaypoint(livermore.ident);
        EXPECT_EQ(Planned(int(Route().waypointCount) - 1).longitude, wanted->longitude);
    }
}

TEST_F(FlyingCockpit, ADisplayIsExchangedOnlyWhereItStandsAlone)
{
    CIO_PFD pfdChannel;
    CIO_MFD mfdChannel;
    CPANEL_MFD mfd { mfdChannel };
    CPANEL_PFD pfd { pfdChannel };
    mfd.Run(RtxMode::Initialise, 0.1);
    auto isOnlyShown = [](const char* panel, const char* other) {
        return IBISgetVisiblePanel(panel) && !IBISgetVisiblePanel(other);
    };
    auto isOffered = [] { return IBISisHotspotEnabled(panelSystem.root, "MFD", "Change_Panel"); };
    pfd.OnHotspot("Change_Panel");
    Frames(2);
    EXPECT_TRUE(IBISgetVisiblePanel("PFD") && IBISgetVisiblePanel("MFD"));
    EXPECT_FALSE(isOffered());
    IBISclosePanelByName("PFD");
    Frames(2);
    EXPECT_TRUE(isOnlyShown("MFD", "PFD")) << "the layout's choice stands";
    EXPECT_TRUE(isOffered());
    mfd.OnHotspot("Change_Panel");
    Frames(2);
    EXPECT_TRUE(isOnlyShown("PFD", "MFD"));
}

TEST_F(FlyingCockpit, ATenthOfAKnotIsNoSpeedError)
{
    AeroOutput steady = aero;
    SharedData.GSAERO = &steady;
    auto fuelFlow = [&](double cas) {
        steady.cas = cas;
        Fly(0.1);
        return head.published.fuelFlowCommand;
    };
    EXPECT_EQ(fuelFlow(99.95), fuelFlow(100.05));
    EXPECT_GT(fuelFlow(99.8), fuelFlow(100.05));
}
