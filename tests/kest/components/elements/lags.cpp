#include "kest/components/elements/lags.h"

#include <gtest/gtest.h>

TEST(Lags, RangeLimitTakesItsLimitsInAnyOrder)
{
    RangeLimit limit(-3, 5);
    EXPECT_EQ(limit.Clamp(9), 5);
    EXPECT_EQ(limit.Clamp(-9), -3);
    EXPECT_EQ(limit.Clamp(1), 1);
    EXPECT_EQ(RangeLimit(-2).Clamp(9), 2);
    EXPECT_EQ(RangeLimit(-2).Clamp(NAN), -2);
}

TEST(Lags, ALagClosesATenthOfTheGapEachTime)
{
    FirstOrderLag lag;
    lag.Init(0.95f, 0.1f);
    EXPECT_FLOAT_EQ(lag.Update(1), 0.1);
    EXPECT_FLOAT_EQ(lag.Update(1), 0.19);

    Washout washout;
    washout.Init(0.95f, 0.1f);
    EXPECT_FLOAT_EQ(washout.Update(1), 0.9);
    EXPECT_FLOAT_EQ(washout.Update(1), 0.81);
}

TEST(Lags, LeadLagOvershootsAndSettles)
{
    LeadLag filter;
    filter.Init(0.1f, 1, 0.5);
    EXPECT_NEAR(filter.Update(1), 2.1 / 1.1, 1e-5);
    for (int i = 0; i < 200; i++)
        filter.Update(1);
    EXPECT_NEAR(filter.Update(1), 1, 1e-5);
    filter.Reset(7);
    EXPECT_NEAR(filter.Update(7), 7, 1e-5);
}

TEST(Lags, FaderModes)
{
    struct {
        int16_t mode;
        float whileActive[3], afterwards[3];
    } cases[] = {
        { Fader::fadeIn, { 0.5, 1, 1.5 }, { 0, 0, 0 } },
        { Fader::fadeOut, { 1.5, 1, 0.5 }, { 0, 0, 0 } },
        { Fader::fadeBoth, { 0.5, 1, 1.5 }, { 1, 0.5, 0 } },
    };
    for (const auto& c : cases) {
        Fader fader;
        fader.Init(1, 0.25, c.mode);
        fader.SetActive(true);
        for (float expected : c.whileActive)
            EXPECT_FLOAT_EQ(fader.Apply(2), expected) << c.mode;
        fader.SetActive(false);
        for (float expected : c.afterwards)
            EXPECT_FLOAT_EQ(fader.Apply(2), expected) << c.mode;
    }
}

TEST(Lags, RampsRunUpAndDownInTheirTimes)
{
    Ramp ramp(0, 0.1f, 0);
    ramp.Update(true);
    EXPECT_EQ(ramp.level, 1);
    ramp.SetTimes(2, 0.1f, 0); // without a time for the way down it takes as long as the way up
    ramp.Update(false);
    EXPECT_FLOAT_EQ(ramp.level, 0.95);

    RampD follower(1, 0.1, 0.5);
    for (double target : { 0.1, 0.2, 0.25, 0.25 }) {
        follower.Follow(0.25);
        EXPECT_DOUBLE_EQ(follower.level, target);
    }
    follower.Follow(0.1);
    EXPECT_DOUBLE_EQ(follower.level, 0.1);
}

TEST(Lags, ASpoolYieldsToItsSecondInput)
{
    Spool spool(1, 1, 10, 100, 0.2f, 0.5, 0);
    EXPECT_FALSE(spool.IsActive());
    spool.Update(true);
    EXPECT_FLOAT_EQ(spool.Output(50, 0), 5);
    EXPECT_FLOAT_EQ(spool.Output(120, 0), 1);
    EXPECT_FLOAT_EQ(spool.Output(200, 0), 0);
    spool.gain = 2;
    EXPECT_FLOAT_EQ(spool.Output(50, 3), 3);
    EXPECT_FLOAT_EQ(spool.Output(50, 30), 10);
}

TEST(Lags, ADeadbandTrailsItsInput)
{
    Deadband band(1);
    for (auto [input, output] : { std::pair(0.5f, 0), { 3, 2 }, { 2.5, 2 }, { 0, 1 } })
        EXPECT_EQ(band.Update(input), output);
}
