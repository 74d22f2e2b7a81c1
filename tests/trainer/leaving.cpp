#include "tests/trainer/realtrainer.h"

#include <csignal>

// Its exit code is looked at when the test is torn down.
TEST_F(RealTrainer, IsLeftThroughTheMenuOfLessons)
{
    Click(Toolbar::lessons);
    Ask("click 640 673");
    EXPECT_THROW(Advance(5000), std::runtime_error) << "it is still running";
}

TEST_F(RealTrainer, OffersAnUnsavedLessonAfterEveryEndUntilSomebodyAnswers)
{
    auto press = [&](std::initializer_list<const char*> keys) {
        for (const std::string key : keys) {
            Ask("key " + key);
            Advance(300);
        }
    };
    press({ "F3", "Alt+I", "s", "Return", "Alt+F", "x" });
    ASSERT_TRUE(FindWindowWith("The lesson noname.lpn has been changed. Save it?"));
    for (const int signal : { SIGTERM, SIGTERM, SIGKILL }) {
        EXPECT_EQ(End(signal), signal == SIGKILL ? signal : 0);
        Start();
        press({ "F3" });
        ASSERT_TRUE(FindWindowWith("The lesson noname.lpn was not saved. Open it?"));
    }
    press({ "y" });
    EXPECT_TRUE(FindWindowWith("Lesson Plan Editor - noname.lpn *"));
    press({ "Alt+F", "x", "Alt+n", "F3" }); // Alt is let go when the editor has gone
    EXPECT_TRUE(FindWindowWith("Lesson Plan Editor - noname.lpn"));
}
