#include "tests/trainer/realtrainer.h"

// Its exit code is looked at when the test is torn down.
TEST_F(RealTrainer, IsLeftThroughTheMenuOfLessons)
{
    Click(Toolbar::lessons);
    Ask("click 640 673");
    EXPECT_THROW(Advance(5000), std::runtime_error) << "it is still running";
}
