#include "kest/components/nav/trackgeometry.h"

#include <gtest/gtest.h>

TEST(TrackGeometry, ATurnsRadiusHasTheSignOfTheBank)
{
    EXPECT_NEAR(TurnRadius(30, 120), 0.363, 0.0005);
    EXPECT_NEAR(TurnRadius(-30, 120), -0.363, 0.0005);
    EXPECT_EQ(TurnRadius(0, 120), -1);
    EXPECT_EQ(TurnRadius(30, 0), -1);
}
