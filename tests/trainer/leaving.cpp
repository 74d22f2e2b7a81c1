#include "tests/trainer/realtrainer.h"

#include <csignal>

constexpr POINT leaveLine { 640, 588 }; // of the menu of lessons

struct Leaving : RealTrainer {
    void Press(std::initializer_list<const char*> keys)
    {
        for (const std::string key : keys) {
            Ask("key " + key);
            Advance(300);
        }
    }
};

// Its exit code is looked at when the test is torn down.
TEST_F(Leaving, IsLeftThroughTheMenuOfLessons)
{
    Click(Toolbar::lessons);
    Click(leaveLine);
    Click(leaveLine); // below the question, which the first click has opened
    Advance(2000);
    Ask("click 640 347");
    EXPECT_THROW(Advance(5000), std::runtime_error) << "it is still running";
}

TEST_F(Leaving, AsksAboutTheLessonBeforeTheWholeCockpit)
{
    Press({ "F3", "Alt+I", "s", "Return" });
    Click(Toolbar::lessons);
    const COLORREF sky = PixelAt({ 180, 104 }), key = PixelAt({ 189, 878 });
    Click(leaveLine);
    Advance(1000);
    Ask("click 640 347");
    Advance(400);
    Ask("key n"); // too soon to be meant for what shows now
    Advance(5000);
    ASSERT_TRUE(FindWindowWith("The lesson noname.lpn has been changed. Save it?"));
    EXPECT_EQ(PixelAt({ 180, 104 }), sky);
    EXPECT_EQ(PixelAt({ 189, 878 }), key);
    Ask("key n");
    EXPECT_THROW(Advance(5000), std::runtime_error) << "it is still running";
}

TEST_F(Leaving, GoesOnFlyingWhenTheQuestionAboutTheLessonIsCancelled)
{
    Press({ "F3", "Alt+I", "s", "Return" });
    Click(Toolbar::lessons);
    Click(leaveLine);
    Advance(1000);
    Ask("click 640 347");
    Advance(2000);
    ASSERT_TRUE(FindWindowWith("The lesson noname.lpn has been changed. Save it?"));
    Press({ "Escape" });
    Advance(2000);
    EXPECT_TRUE(FindWindowWith("Lesson Plan Editor - noname.lpn *"));
}

TEST_F(Leaving, OffersAnUnsavedLessonAfterEveryEndUntilSomebodyAnswers)
{
    Press({ "F3", "Alt+I", "s", "Return", "Alt+F", "x" });
    ASSERT_TRUE(FindWindowWith("The lesson noname.lpn has been changed. Save it?"));
    for (const int signal : { SIGTERM, SIGTERM, SIGKILL }) {
        EXPECT_EQ(End(signal), signal == SIGKILL ? signal : 0);
        Start();
        Press({ "F3" });
        ASSERT_TRUE(FindWindowWith("The lesson noname.lpn was not saved. Open it?"));
    }
    Press({ "y" });
    EXPECT_TRUE(FindWindowWith("Lesson Plan Editor - noname.lpn *"));
    Press({ "Alt+F", "x", "Alt+n", "F3" }); // Alt is let go when the editor has gone
    EXPECT_TRUE(FindWindowWith("Lesson Plan Editor - noname.lpn"));
}

// The box about the layouts would answer itself here.
TEST_F(Leaving, WhoStaysForTheLessonHasNotYetBeenAskedAboutTheLayouts)
{
    Press({ "F11", "Alt+F", "o" });
    Ask("text cockpit.cfg");
    Press({ "Return" });
    Advance(1500);
    for (const char* step : { "move 960 620", "down left", "move 980 600", "move 990 590", "up left" }) {
        Ask(step);
        Advance(300);
    }
    Click({ 700, 650 });
    Press({ "F3", "Alt+I", "s", "Return" });
    Ask("click 1274 12");
    Ask("advance 2000");
    EXPECT_EQ(Ask("boxes"), "Warning: Are you sure you want to exit? [6]\n");
    ASSERT_TRUE(FindWindowWith("The lesson noname.lpn has been changed. Save it?"));
    Press({ "Escape" });
    EXPECT_TRUE(FindWindowWith("Layout Editor - [cockpit.cfg *]"));
}
