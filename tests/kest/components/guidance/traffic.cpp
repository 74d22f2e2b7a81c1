#include "kest/components/guidance/traffic.h"

#include <gtest/gtest.h>

TEST(Traffic, WhoIsADangerDependsOnTheLevel)
{
    struct {
        const char* what;
        TrafficReport report;
        bool atLow, atNormal;
    } cases[] = {
        { "closing, level", { 1, true, 3000, -250, 300, 0 }, true, true },
        { "closing, well above", { 1, true, 3000, -250, 1000, 0 }, false, false },
        { "closing, far below", { 1, true, 3000, -250, -5000, 0 }, false, false },
        { "closing and sinking", { 1, true, 3000, -250, 1000, -50 }, false, true },
        { "25 seconds away", { 1, true, 25000, -1000, 0, 0 }, false, true },
        { "25 seconds away, no altitude", { 1, false, 25000, -1000, 0, 0 }, false, false },
        { "leaving, near", { 1, true, 3000, 250, 0, 0 }, false, true },
        { "nobody", { 0, true, 100, -250, 0, 0 }, false, false },
    };
    for (const auto& c : cases) {
        for (int level : { TrafficSensitivity::low, TrafficSensitivity::normal }) {
            TrafficAlerter alerter;
            alerter.Init(0.1f);
            alerter.Evaluate({ c.report }, level);
            EXPECT_EQ(alerter.advisory, level == TrafficSensitivity::low ? c.atLow : c.atNormal) << c.what;
        }
    }
}

TEST(Traffic, AnAdvisorySoundsOnceAndLastsEightSeconds)
{
    for (double height : { 300, 500 }) {
        TrafficAdvisory traffic;
        traffic.Init(0.5, -6, 2700);
        TrafficAdvisory::Input in = { .target = { { 1, true, 500, 0, 0, 0 } }, .heightAboveGround = height };
        traffic.Update(in);
        EXPECT_EQ(traffic.auralTrigger, height > 400);
        in.target.range = 30000;
        for (int step = 0; step < 16; step++) {
            traffic.Update(in);
            EXPECT_TRUE(traffic.AdvisoryActive() && !traffic.auralTrigger && !traffic.otherTraffic) << step;
        }
        traffic.Update(in);
        EXPECT_TRUE(!traffic.AdvisoryActive() && traffic.otherTraffic);
    }
}
