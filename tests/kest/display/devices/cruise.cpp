#include "tests/kest/display/devices/cruise.h"

#include "tests/allocations.h"

#include <gtest/gtest.h>

TEST(Cruise, TheTasksAllocateNothingInFlight)
{
    auto cruise = std::make_unique<Cruise>();
    cruise->FlyOneSecond();
    size_t before = allocations;
    for (int second = 0; second < 11; second++)
        cruise->FlyOneSecond();
    EXPECT_EQ(allocations, before);
    EXPECT_EQ(navClients.gps2Route.GetWaypointCount(), 50);
    EXPECT_STREQ(navClients.gps1Nav.GetNextWaypointId(), "FIX");
    EngineClient engine;
    ASSERT_TRUE(engine.Open() && engine.Read());
    EXPECT_EQ(engine.record.percentPower.status, StatusValid);
}
