#include "kest/components/systems/timers.h"

#include <gtest/gtest.h>

TEST(SystemTimers, TheFirstEventIsToldOneUpdateLate)
{
    FirstEventTimer timer;
    timer.Init(9, 1);
    timer.Mark(4);
    timer.Update(5);
    timer.Mark(2);
    timer.Mark(1);
    for (int expected : { 0, 0, 2, 2 }) {
        timer.Update(0.5);
        EXPECT_EQ(timer.GetFirst(), expected);
    }
    timer.Reset();
    EXPECT_EQ(timer.GetFirst(), 0);
}

TEST(SystemTimers, EdgesStartTheCountdownAndOneTooManyStopsIt)
{
    for (bool oneTooMany : { false, true }) {
        EventCountTimer timer;
        timer.Init(1);
        timer.Update(2, true, false, 0.5); // the first update counts no edge
        timer.Update(2, true, true, 0.5);
        timer.Update(2, false, false, 0.5);
        timer.Update(2, true, false, 0.5);
        EXPECT_TRUE(timer.output);
        timer.Update(2, true, oneTooMany, 0.5);
        EXPECT_EQ(timer.output, oneTooMany);
    }
}

TEST(SystemTimers, WindowsComeRoundWithThePeriod)
{
    WindowSchedule schedule;
    schedule.SetWindow(1, 1, 3);
    schedule.SetWindow(2, 2, 4);
    schedule.SetWindow(11, 0, 9);
    schedule.SetPeriod(5, false);
    schedule.SetPeriod(2, true);
    schedule.running = true;
    for (int expected : { 1, 2, 2, 0, 0, 1, 2, 1 }) {
        schedule.Update(1);
        EXPECT_EQ(schedule.active, expected) << schedule.time;
    }
}

TEST(SystemTimers, ARampStopsAtItsTargetAndItsEnds)
{
    TwoRateRamp ramp(1, 2);
    for (auto [target, level] : { std::pair(0.75, 0.5), { 0.75, 0.75 }, { 9, 1 }, { -9, 0 } }) {
        ramp.Update(target, 2);
        EXPECT_EQ(ramp.level, level);
    }
}

TEST(SystemTimers, ADemandAboveTheLimitDrainsTheOutput)
{
    ScheduledDrainModel model { .scheduleInput = 5000, .Y = 150 };
    model.Run(systemStep, 1);
    EXPECT_EQ(model.output, 12000);
    model.demand = 13000;
    model.Run(systemStep, 1);
    EXPECT_NEAR(model.output, 12000 - 13000 / (0.9 + 0.9 * 3200 / 7700), 0.01);

    model.demand = 0;
    model.boostInput = model.latchInput = true;
    model.Run(systemStep, 1);
    EXPECT_EQ(model.output, 0);
    model.releaseInput = true;
    model.Run(systemStep, 1);
    EXPECT_EQ(model.output, 13500);
}

TEST(SystemTimers, AShortfallAddsUpToOneWhileEnabled)
{
    ShortfallIntegrator shortfall;
    shortfall.Set(1, 0.05);
    EXPECT_EQ(shortfall.Update(false, false, 90), 0);
    for (double expected : { 0.5, 1.0, 1.0 })
        EXPECT_EQ(shortfall.Update(false, true, 90), expected);
    EXPECT_EQ(shortfall.Update(false, false, 90), 0);
}
