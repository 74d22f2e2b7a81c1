// A host that works the instructor station through the library's exports.
#include "tests/kest/main/shell/host.h"

TEST_F(Host, EachCallToTheInstructorActsOnce)
{
    Start();
    Layer::Advance(1000);
    Call<int()>("onFreeze");
    EXPECT_EQ(Call<int()>("onAccelerate"), 0);
    for (int frame = 0; frame < 4; frame++) {
        EXPECT_TRUE(Call<bool()>("isFreezing") && Call<bool()>("isAccelerating")) << frame;
        Layer::Advance(100);
    }
    Call<int()>("onAccelerate");
    Call<int()>("onFreeze");
    Call<int()>("onFreeze");
    Layer::Advance(300);
    EXPECT_TRUE(Call<bool()>("isFreezing"));
    EXPECT_FALSE(Call<bool()>("isAccelerating"));

    // The pages freeze the flight, but not with the key.
    Call<int()>("onFreeze");
    Call<int()>("onSimControl");
    Layer::Advance(300);
    EXPECT_FALSE(Call<bool()>("isFreezing"));
}
