#include "kest/components/elements/integrators.h"

#include <gtest/gtest.h>

TEST(Integrators, ADerivativeOfAnAngleCrossesNorthAndSouth)
{
    struct {
        float before, now, rate;
    } cases[] = { { 359, 1, 20 }, { 1, 359, -20 }, { 179, -179, 20 }, { 179, 181, 20 }, { 40, 41, 10 } };
    for (const auto& c : cases) {
        Derivative derivative;
        derivative.Init(0.1f);
        derivative.angleMode = true;
        derivative.previousInput = c.before;
        EXPECT_NEAR(derivative.Update(c.now), c.rate, 1e-3) << c.before << " to " << c.now;
    }
    Derivative plain;
    EXPECT_EQ(plain.Update(5), 0); // no time step, no change
}

TEST(Integrators, IntegratorsHoldAndStopAtTheirLimits)
{
    Integrator integrator;
    integrator.Init(0.1f);
    for (int i = 0; i < 10; i++)
        integrator.Update(2);
    EXPECT_NEAR(integrator.output, 2, 1e-5);
    integrator.SetHold(true, 5);
    EXPECT_EQ(integrator.Update(2), 5);

    LimitedIntegrator limited;
    limited.Init(1, 0, 10);
    for (float expected : { 4, 8, 10, 10 })
        EXPECT_EQ(limited.Update(4), expected);
    EXPECT_EQ(limited.Update(-3), 7); // nothing was wound up beyond the limit
    EXPECT_EQ(limited.SetValue(-5), 0);

    TrapezoidIntegrator trapezoid;
    trapezoid.InitClamped(-1, 3, 1);
    for (double expected : { 1, 3, 3 })
        EXPECT_EQ(trapezoid.Update(2), expected);
}

TEST(Integrators, RateLimiterWithStepsArrivesExactly)
{
    RateLimiter limiter;
    limiter.InitPerStep(2, 0.1f);
    for (float expected : { 0.2f, 0.4f, 0.6f, 0.8f, 1.0f, 1.0f })
        EXPECT_FLOAT_EQ(limiter.UpdatePerStep(1), expected);
    limiter.InitPerStep({ -1, 5 }, 1); // slower down than up
    EXPECT_EQ(limiter.UpdatePerStep(9), 5);
    EXPECT_EQ(limiter.UpdatePerStep(0), 4);
    EXPECT_EQ(limiter.Remaining(), -4);
}

TEST(Integrators, RateLimiterWithRatesApproachesAsALag)
{
    RateLimiter limiter;
    limiter.Init(2, 0.1f);
    EXPECT_FLOAT_EQ(limiter.Update(1), 0.1);
    EXPECT_FLOAT_EQ(limiter.Update(1), 0.19);
    limiter.Reset(50);
    EXPECT_FLOAT_EQ(limiter.Update(100), 50.2);
}

TEST(Integrators, RateLimiterTurnsTheShortWay)
{
    RateLimiter limiter;
    limiter.InitPerStep(5, 1, true);
    limiter.SetOutput(355);
    EXPECT_EQ(limiter.UpdatePerStep(5), 360);
    EXPECT_EQ(limiter.UpdatePerStep(5), 5);
    limiter.SetOutput(2);
    EXPECT_EQ(limiter.UpdatePerStep(350), 357);
}

TEST(Integrators, ATravelIsAtItsEndUntilItIsBack)
{
    LatchedTravelActuator gear;
    gear.Init(1, 0.5, 0.1f);
    for (int update = 1; update <= 10; update++)
        EXPECT_EQ(gear.Update(true), update == 10);
    EXPECT_FLOAT_EQ(gear.GetTravelTime(), 1);
    gear.SetTimes(1, 0.5, 0.125);
    for (int update = 1; update <= 4; update++)
        EXPECT_EQ(gear.Update(false), update < 4);
    EXPECT_FALSE(gear.lastResult);

    gear.SetTimes(0, 0, 0.1f);
    EXPECT_TRUE(gear.Update(true)); // without a time it jumps
}

TEST(Integrators, ARampFollowerStopsOnItsInput)
{
    RampFollower follower;
    follower.Init(1, 0.1f);
    for (float expected : { 0.1f, 0.2f, 0.25f, 0.25f })
        EXPECT_FLOAT_EQ(follower.Update(0.25), expected);
    EXPECT_FLOAT_EQ(follower.Update(0), 0.15);
}

TEST(Integrators, APidControllerAddsItsThreeParts)
{
    PidController controller;
    controller.Init(0.5, 2, 0, 0, 0, 10);
    EXPECT_EQ(controller.Update(3), 6); // the integral rests at its lower limit
    controller.SetGains(2, 4, 0.5);
    EXPECT_EQ(controller.Update(3), 6 + 6 + 3);
    EXPECT_EQ(controller.Update(3), 6 + 10 + 0); // the integral is full, the error steady
}

TEST(Integrators, LagsSmoothLimitersAndDerivatives)
{
    LaggedRateLimiter limiter;
    limiter.Init(2, 0.95f, 0.1f);
    EXPECT_FLOAT_EQ(limiter.Update(1), 0.02);
    EXPECT_FLOAT_EQ(limiter.Update(1), 0.058);

    LaggedDerivative derivative;
    derivative.Init(0.95f, 0.1f);
    derivative.Reset(5);
    EXPECT_FLOAT_EQ(derivative.Update(6), 1);
    EXPECT_FLOAT_EQ(derivative.Update(6), 0.9);
}

TEST(RateLimiter, TwoRatesAreNotARateAndATimeStep)
{
    RateLimiter limiter;
    limiter.InitPerStep(-10, 50, 0.1f);
    EXPECT_FLOAT_EQ(limiter.UpdatePerStep(1000), 5);
    EXPECT_FLOAT_EQ(limiter.UpdatePerStep(-1000), 4);
    limiter.Init(-10, 50, 0.1f);
    EXPECT_FLOAT_EQ(limiter.Update(1000), 5);
    EXPECT_FALSE(limiter.angleMode);
}

TEST(RateLimiter, AHeadingStaysOnTheCardAfterManyTurns)
{
    for (float ahead : { 90, -90 }) {
        RateLimiter limiter;
        limiter.Init(50, 1, true);
        for (int step = 0; step < 30; step++) {
            const float heading = limiter.Update(limiter.output + ahead);
            ASSERT_TRUE(heading >= 0 && heading <= 360) << heading;
        }
        EXPECT_EQ(limiter.output, ahead > 0 ? 60 : 300);
    }
}
