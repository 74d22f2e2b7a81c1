#include "kest/blocks/snvvhf.h"
#include "kest/lessons/model/paths.h"
#include "tests/kest/lessons/classroom.h"

#include <layersound.h>

struct VorLesson : Classroom {
    static bool Says(const std::string& words)
    {
        const Texts said = Said();
        return said.size() == 1 && said[0].find(words) != std::string::npos;
    }
    testing::AssertionResult ComesTo(const std::string& words, int seconds = 2)
    {
        for (int frame = 0; frame < seconds * 10 && !Says(words); frame++)
            Frames();
        if (Says(words))
            return testing::AssertionSuccess();
        return testing::AssertionFailure()
            << testing::PrintToString(Said()) << testing::PrintToString(Boxes());
    }
};

TEST_F(VorLesson, PlaysToItsEndForAStudentWhoDoesWhatItSays)
{
    const std::string display = folder + "/data/display";
    Start("[KRD7300]\nDISABLE=0\nDATA_PATH=" + display + "\nGRAPHICS_PATH=" + display + "\n");
    PlayFile("vor.xlp");
    ASSERT_TRUE(ComesTo("Page 1", 4));
    ClickOk();
    Frames(40);
    EXPECT_EQ(Layer::SoundsPlaying().size(), 1u);
    ASSERT_TRUE(ComesTo("Page 2", 5));
    ClickOk();
    ASSERT_TRUE(ComesTo("Page 3"));
    ClickOk();

    ASSERT_TRUE(ComesTo("type 116.80"));
    Layer::Click(185, 705);
    Frames(2);
    Layer::TypeText("116.80");
    Layer::TypeKey(VK_RETURN);
    ASSERT_TRUE(ComesTo("Listen"));
    ASSERT_TRUE(ComesTo("That was OAK", 5));
    ClickOk();

    ASSERT_TRUE(ComesTo("VLOC 1"));
    Press("PFD", "LSK_1L_HS");
    Frames(10);
    EXPECT_TRUE(Says("VLOC 1")) << "the bar isn't centred yet";
    for (int degree = 0; degree < 79; degree++)
        Press("PFD", "Left_Knob_R_HS");
    Frames(30);
    EXPECT_LT(std::abs(SharedData.GSNVVHF->deviation), 0.15);
    EXPECT_TRUE(Says("VLOC 1")) << "the bar is centred for the way from the station";
    Press("PFD", "Left_Knob_HS");
    ASSERT_TRUE(ComesTo("course reads 259", 4));
    for (int degree = 0; degree < 7; degree++) {
        EXPECT_TRUE(Says("five degrees")) << degree;
        Press("PFD", "Left_Knob_L_HS");
    }
    Frames(20);
    EXPECT_TRUE(Says("five degrees")) << "the knob has only run through the first dot";
    for (int degree = 0; degree < 2; degree++)
        Press("PFD", "Left_Knob_R_HS");
    ASSERT_TRUE(ComesTo("first dot to the right", 4));
    ClickOk();

    ASSERT_TRUE(ComesTo("triangle says TO", 5));
    ClickOk();
    ASSERT_TRUE(ComesTo("Now it says FROM", 4));
    ClickOk();
    ASSERT_TRUE(ComesTo("no glide"));
    Frames(130);
    EXPECT_TRUE(Says("no glide"));
    ASSERT_TRUE(ComesTo("Three slides"));
    EXPECT_EQ(Played().studentScore, 3);
    ClickOk();
    Frames(8);
    EXPECT_EQ(NameOf(Played().lesson.fileName), "menu.xlp");
    EXPECT_EQ(Boxes(), Texts {});
}
