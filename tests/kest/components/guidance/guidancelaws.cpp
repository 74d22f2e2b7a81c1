#include "kest/components/guidance/guidancelaws.h"
#include "kest/components/nav/angles.h"

#include <gtest/gtest.h>

#include <cmath>

class Guidance : public testing::Test {
protected:
    Guidance() { laws.Init(dt); }

    static constexpr double dt = 0.1;
    GuidanceLaws laws;
};

TEST_F(Guidance, ABankTurnsTheAircraftByItsSpeed)
{
    EXPECT_NEAR(GuidanceLaws::TurnRateFromBank(25, 120), 4.25, 0.01);
    EXPECT_NEAR(GuidanceLaws::TurnRateFromBank(-25, 120), -4.25, 0.01);
    EXPECT_EQ(GuidanceLaws::TurnRateFromBank(25, 0), 0);
    EXPECT_EQ(GuidanceLaws::TurnRateFromBank(0, 120), 0);
    EXPECT_EQ(GuidanceLaws::TurnRateFromBank(-999, 120), -999);
}

TEST_F(Guidance, TheSelectedHeadingIsReachedTheShortWayAndKept)
{
    double heading = 350, fastest = 0;
    for (int frame = 0; frame < 1200; frame++) {
        const double rate = laws.HeadingSelectLaw(
            false, { .wanted = 40, .present = heading }, 120, 25, GuidanceLaws::shortWay);
        fastest = std::max(fastest, std::abs(rate));
        EXPECT_GE(rate, -0.5);
        heading = NormalizeCourse(heading + rate * dt);
    }
    EXPECT_NEAR(heading, 40, 0.01);
    EXPECT_NEAR(fastest, 4.25, 0.01) << "at a bank of 25 degrees";
    EXPECT_EQ(
        laws.HeadingSelectLaw(true, { .wanted = 90, .present = 0 }, 120, 25, GuidanceLaws::shortWay), 0);
    EXPECT_GT(
        laws.HeadingSelectLaw(false, { .wanted = 90, .present = 100 }, 120, 25, GuidanceLaws::rightOnly), 0);
    EXPECT_LT(
        laws.HeadingSelectLaw(false, { .wanted = 0, .present = 180 }, 120, 25, GuidanceLaws::shortWay), 0)
        << "exactly behind";
    EXPECT_GT(
        laws.HeadingSelectLaw(false, { .wanted = 180, .present = 0 }, 120, 25, GuidanceLaws::shortWay), 0);
}

TEST_F(Guidance, AnAltitudeIsCapturedWithoutPassingIt)
{
    double altitude = 2000;
    for (int frame = 0; frame < 3000; frame++) {
        altitude += GuidanceLaws::AltitudeCaptureLaw(false, 3000, altitude, 0, dt) / 60 * dt;
        EXPECT_LE(altitude, 3000);
    }
    EXPECT_NEAR(altitude, 3000, 5);
    EXPECT_NEAR(GuidanceLaws::AltitudeCaptureLaw(false, 1000, 0, 0, dt), 2797.5, 0.1);
    EXPECT_EQ(GuidanceLaws::AltitudeCaptureLaw(false, 0, 20000, 0, dt), -10000);
    EXPECT_EQ(GuidanceLaws::AltitudeCaptureLaw(true, 1000, 0, 700, dt), 700);
}

TEST_F(Guidance, ACourseIsCapturedWhenTheTurnHasToBegin)
{
    EXPECT_FALSE(GuidanceLaws::CaptureTest(90, 90, 1, 2, true, false)) << "there is nothing to turn";
    EXPECT_TRUE(GuidanceLaws::CaptureTest(45, 90, 4, 4.5, true, true)); // 5.8 sin 45 = 4.1
    EXPECT_FALSE(GuidanceLaws::CaptureTest(45, 90, 4.2, 4.5, true, true));
    EXPECT_FALSE(GuidanceLaws::CaptureTest(45, 90, 4, 3.5, true, true)) << "it flies away from it";
    EXPECT_TRUE(GuidanceLaws::TurnAnticipation(0, 0.5, 50, 25, 120, 0.5));
    EXPECT_FALSE(GuidanceLaws::TurnAnticipation(0, 90, 1, 25, 120, 90));
    EXPECT_TRUE(GuidanceLaws::TurnAnticipation(0, 90, 0.5, 25, 120, 90)); // radius 0.45 nm and the roll

    // It flies away from the course: first it turns back, then the distance counts.
    EXPECT_LT(laws.CourseInterceptLaw(false, { .wanted = 60, .present = 90 }, 0, 0, 25, 120, 120, false), 0);
    EXPECT_EQ(laws.CourseInterceptLaw(true, { .wanted = 60, .present = 90 }, -20, 5, 25, 120, 120, true), 0);
    EXPECT_GT(laws.CourseInterceptLaw(false, { .wanted = 80, .present = 90 }, -20, 5, 25, 120, 120, true), 0);
}

TEST_F(Guidance, ThePathDecidesTheVerticalSpeed)
{
    const double descent = GuidanceLaws::PathVerticalSpeed(0, -3, 0, 120, 0, 0);
    EXPECT_NEAR(descent, -636, 3); // 120 kt on the usual glide path
    EXPECT_EQ(GuidanceLaws::PathVerticalSpeed(0, -3, 0, 120, 0, -999), -999);
    laws.VerticalSpeedForPath(true, 0, 0, 0, 100, 0, 0, 0);
    EXPECT_NEAR(laws.VerticalSpeedForPath(false, -3, 0, 120, 0, 0, 0, 0.5), (100 + descent) / 2, 0.1);
}

TEST_F(Guidance, ASpeedIsHeldByTheClimbThatTheTablesAllow)
{
    GuidanceEngineSetting = [](double, double, double, double fuelFlow, double, double) { return fuelFlow; };
    SpeedLawInput in = { .speed = 120, .targetSpeed = 120, .altitude = 2000, .targetAltitude = 3000 };
    in.fuelFlow = 600;
    in.dt = in.previousDt = dt;
    EXPECT_EQ(laws.SpeedLaw(true, in), 600);
    in.speed = 110;
    EXPECT_LT(laws.SpeedLaw(false, in), 600) << "too slow: it climbs less";
    in.speed = 130;
    EXPECT_GT(laws.SpeedLaw(true, in), 600);
    in.altitude = 3000;
    EXPECT_EQ(laws.SpeedLaw(true, in), 0) << "no climb above the target";
    GuidanceEngineSetting = [](double, double, double, double, double, double) { return 0.0; };
}
