// Every starter lesson from the menu to its end, and back to the menu.
#include "tests/trainer/student.h"

constexpr POINT secondLayout = { 1050, 122 };

class StarterLesson : public Student, public testing::WithParamInterface<MenuLine> { };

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

// The next text stands where the first one stood.
TEST_F(Student, ReadsTheNextTextAlsoAfterADoubleClick)
{
    Click(Toolbar::lessons);
    Choose(starterLessons[0]);
    const RECT first = FindWindowWith("OK")->place;
    const POINT ok = FindWindowWith("OK")->Middle();
    for (int press = 0; press < 2; press++) {
        Ask("click " + std::to_string(ok.x) + " " + std::to_string(ok.y));
        Advance(250);
    }
    Advance(1000);
    const RECT second = FindWindowWith("OK")->place;
    EXPECT_TRUE(EqualRect(&first, &second));
    Click(ok);
    const RECT third = FindWindowWith("OK")->place;
    EXPECT_FALSE(EqualRect(&first, &third));
}

// What a lesson points at lies where its own layout has it.
TEST_F(Student, KeepsTheLessonsCockpitWhenASnapshotIsLoaded)
{
    auto flightDisplay = [this] {
        for (const Window& window : Windows()) {
            if (window.className == "PFD_CLASS")
                return window.place;
        }
        return RECT {};
    };
    const RECT usual = flightDisplay();
    Click(Toolbar::layout);
    Click(secondLayout);
    const RECT other = flightDisplay();
    ASSERT_FALSE(EqualRect(&usual, &other));
    UseSnapshot(Dialogs::saveSnapshot, "other.snp");

    Click(Toolbar::lessons);
    Choose(starterLessons[0]);
    UseSnapshot(Dialogs::loadSnapshot, "other.snp");
    const RECT inLesson = flightDisplay();
    EXPECT_TRUE(EqualRect(&inLesson, &usual));

    Click(Toolbar::lessons);
    Choose(freeFlight);
    const RECT afterwards = flightDisplay();
    EXPECT_TRUE(EqualRect(&afterwards, &other));
}

// Else that lesson brings back the flight from before it.
TEST_F(Student, KeepsTheFlightThatTheInstructorHasLoadedWhenHeLeavesTheLesson)
{
    Enter(ControlHead::frequency, "113.90");
    UseSnapshot(Dialogs::saveSnapshot, "exercise.snp");
    Enter(ControlHead::frequency, "114.10");
    Click(Toolbar::lessons);
    Choose(starterLessons[4]);
    UseSnapshot(Dialogs::loadSnapshot, "exercise.snp");
    Click(Toolbar::lessons);
    Choose(freeFlight);
    EXPECT_TRUE(FindWindowWith(" 113.90"));
}
