#include "kest/components/guidance/autopilotlaws.h"

#include "kest/components/guidance/guidancelaws.h"
#include "kest/components/nav/airdata.h"
#include "kest/components/nav/angles.h"
#include "tests/kest/components/curve.h"

#include <gtest/gtest.h>

// A point mass at 150 kt whose rates of pitch and roll follow the controls.
class Autopilot : public testing::Test {
protected:
    Autopilot() { laws.Init(0.1); }

    void Roll(double command)
    {
        rollRate += (3 * laws.RollLaw(std::exchange(isNew, false), { command, bank, 25, rollRate, true })
                        - rollRate)
            * 0.2;
        bank += rollRate * 0.1;
        heading = NormalizeCourse(heading + GuidanceLaws::TurnRateFromBank(bank, speed) * 0.1);
    }

    void Pitch(double command)
    {
        const double elevator = laws.PitchLaw(std::exchange(isNew, false),
            { .command = command, .pitch = pitch, .pitchRate = pitchRate, .speed = speed, .engage = true });
        pitchRate += (-0.5 * elevator - pitchRate) * 0.1;
        pitch += pitchRate * 0.1;
        verticalSpeed += (Sin(pitch - 2) * speed / knotsPerFootPerMinute - verticalSpeed) * 0.1;
        altitude += verticalSpeed / 600;
    }

    AutopilotLaws::PathInput Path() const { return { verticalSpeed, speed, pitch }; }

    AutopilotLaws laws;
    bool isNew = true;
    double speed = 150, heading = 350, bank = 0, rollRate = 0;
    double pitch = 2, pitchRate = 0, verticalSpeed = 0, altitude = 3000;
};

TEST_F(Autopilot, TurnsOntoAHeadingAcrossNorth)
{
    double steepest = 0;
    const double reached = Curve("heading", 120, [&] {
        Roll(laws.HeadingLaw(isNew, { .wanted = 80, .present = heading }, 25, GuidanceLaws::shortWay));
        steepest = std::max(steepest, bank);
        return heading;
    });
    EXPECT_NEAR(reached, 80, 0.5);
    EXPECT_NEAR(steepest, 25, 1);
}

TEST_F(Autopilot, ClimbsAndLevelsAtAnAltitude)
{
    const double reached = Curve("altitude", 160, [&] {
        const bool capturing = altitude > 3700;
        Pitch(laws.AltitudeCaptureLaw(isNew, capturing, 4000, altitude, Path()));
        return altitude;
    });
    EXPECT_NEAR(reached, 4000, 10);
    EXPECT_NEAR(verticalSpeed, 0, 100);
}

TEST_F(Autopilot, EngagementFadesInAndIsCutOff)
{
    laws.bypassRateLimiters = true;
    for (auto [engage, share] : { std::pair(true, 0.4), { true, 0.8 }, { true, 1.0 }, { false, 0.0 } })
        EXPECT_NEAR(laws.RollLaw(false, { 20, 0, 25, 15, engage }), (20 - 15) * 0.67 * share, 1e-5);
}

TEST_F(Autopilot, JumpsOfAnErrorResetItsLaw)
{
    EXPECT_EQ(laws.AltitudeHoldLaw(false, false, 50, 4, 0), 4);
    laws.AltitudeHoldLaw(false, false, 45, 4, 0);
    EXPECT_EQ(laws.AltitudeHoldLaw(false, false, 40, 9, 0), 4) << "the latch hides the error";

    verticalSpeed = 700;
    laws.SpeedOnPitchLaw(false, { .speed = 150, .targetSpeed = 120, .dt = 0.1 }, Path());
    EXPECT_EQ(laws.speed.verticalSpeedCommand, 700);
    laws.SpeedOnPitchLaw(false, { .speed = 150, .targetSpeed = 120, .dt = 0.1 }, Path());
    EXPECT_DOUBLE_EQ(laws.speed.verticalSpeedCommand, 700 - 4 * 6);
}

TEST_F(Autopilot, ALatchedCourseLawDoesNotTurnAway)
{
    AutopilotLaws::CourseInput in = { { .wanted = 20, .present = 0 }, 10, 10, 25, 150, true };
    EXPECT_EQ(laws.CourseLaw(false, in), -25);
    EXPECT_EQ(laws.CourseLaw(true, in), 0);
    in.deviation = 0.5;
    EXPECT_GT(laws.CourseLaw(false, in), 0);
    in.deviation = 10;
    EXPECT_EQ(laws.CourseLaw(false, in), -25);
}
