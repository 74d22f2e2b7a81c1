#include "kest/main/core/snapchannels.h"

#include <gtest/gtest.h>

template <typename Channel> static std::string Saved(Channel& channel)
{
    SnapFields fields;
    SnapRecord(fields, channel);
    return fields.Written();
}

TEST(SnapChannels, KeepTheirSizesAndContent)
{
    CIO_CONTROL control;
    CIO_MFD mfd;
    CIO_PFD pfd;
    control.newWaypoint = "ABC";
    control.listLines[49] = "last";
    control.selectedIndex = 49;
    mfd.keys[9] = true;
    pfd.rightKnob = -3;
    pfd.displayScale = 0.5;
    EXPECT_EQ(Saved(control).size(), 674);
    EXPECT_EQ(Saved(mfd).size(), 34);
    EXPECT_EQ(Saved(pfd).size(), 33);

    CIO_CONTROL restored;
    std::string saved = Saved(control);
    SnapFields fields(saved);
    SnapRecord(fields, restored);
    EXPECT_EQ(restored.newWaypoint, "ABC");
    EXPECT_EQ(restored.listLines[49], "last");
    EXPECT_TRUE(Saved(restored) == saved);

    control.selectedIndex = 50; // of a damaged file
    std::string damaged = Saved(control);
    SnapFields second(damaged);
    SnapRecord(second, restored);
    EXPECT_EQ(restored.selectedIndex, 49);
}

TEST(SnapChannels, OfAFasterAircraftKeepTheSlidersOwnEnds)
{
    CIO_CONTROL fast, own;
    fast.speedText = "180";
    fast.speedMaximum = 250;
    fast.speedMinimum = 100;
    own.speedMaximum = 126;
    own.speedMinimum = 55;
    const std::string saved = Saved(fast);
    SnapFields fields(saved);
    SnapRecord(fields, own);
    EXPECT_EQ(own.speedText, "180");
    EXPECT_EQ(own.speedMaximum, 126);
    EXPECT_EQ(own.speedMinimum, 55);
}
