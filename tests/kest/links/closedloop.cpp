#include "tests/kest/links/closedloop.h"

#include <gtest/gtest.h>

struct FlightByDisplay : testing::Test, ClosedLoop { };

TEST_F(FlightByDisplay, ClimbsToTheBugAndHoldsItThroughARestore)
{
    EXPECT_LT(CaptureHigher(), 1.9);
    const double bug = altimeterBug.GetValue();
    Fly(5);
    EXPECT_EQ(head.published.verticalMode, 2);
    EXPECT_NEAR(environment.published.altitude, bug, 20);

    SnapFields saved;
    for (CSnapItem* item : CSnapItem::All())
        item->Snap(saved);
    altimeterBug.SetValue(5000);
    vsiBug.SetTo(800);
    Fly(3);
    ASSERT_EQ(head.published.verticalMode, 1);
    SnapFields restored(saved.Written());
    for (CSnapItem* item : CSnapItem::All())
        item->Snap(restored);
    EXPECT_EQ(FlyUntil([&] { return head.published.verticalMode != 2; }, 3), 3) << "the hold stands";
    EXPECT_EQ(altimeterBug.GetValue(), bug);
}
