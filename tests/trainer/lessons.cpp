// Every starter lesson from the menu to its end, and back to the menu.
#include "tests/trainer/pupil.h"

class StarterLesson : public Pupil, public testing::WithParamInterface<MenuLine> { };

TEST_P(StarterLesson, PlaysToItsEndAndLeavesTheCockpitAsItWas)
{
    const size_t windows = Windows().size();
    Click(Toolbar::lessons);
    ASSERT_NO_FATAL_FAILURE(Take(GetParam()));
    Choose(freeFlight);
    EXPECT_EQ(Windows().size(), windows);
    ExpectDisplaysLit();
    Enter(ControlHead::frequency, "113.90");
    EXPECT_TRUE(FindWindowWith(" 113.90")) << "the panels answer again";
}

INSTANTIATE_TEST_SUITE_P(
    , StarterLesson, testing::ValuesIn(starterLessons), [](const auto& test) { return test.param.name; });
