#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/media/powerpoint.h"
#include "tests/kest/lessons/reels/reels.h"

using PowerPoint = Reels;

TEST_F(PowerPoint, ClicksTurnTheSlidesOfTheRange)
{
    const struct {
        const char *attributes, *seen;
    } cases[] = {
        { "IS_ALLSLIDES='1' STARTSLIDE='2' ENDSLIDE='3'", "rgbkkbgr" },
        { "IS_ALLSLIDES='0' STARTSLIDE='2' ENDSLIDE='3'", "gbbbbggg" },
        { "IS_ALLSLIDES='0' STARTSLIDE='9' ENDSLIDE='-1'", "kkkkkkkk" },
    };
    for (const auto& [attributes, expected] : cases) {
        Play(Slides(attributes) + Say("wait"));
        Frames(15);
        std::string seen(1, Color());
        for (const int button :
            { VK_LBUTTON, VK_LBUTTON, VK_LBUTTON, VK_LBUTTON, VK_RBUTTON, VK_RBUTTON, VK_RBUTTON }) {
            Layer::MoveMouse(150, 750);
            Layer::PressButton(button, true);
            Layer::PressButton(button, false);
            Frames();
            seen += Color();
        }
        EXPECT_EQ(seen, expected) << attributes;
    }
}

TEST_F(PowerPoint, IsPlacedTestedAndSaved)
{
    YLPE_Event& event = Load(Event("<EVENT.POWERPOINT/>")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Push(dialog, EventDialog::editButton);
    EXPECT_EQ(Boxes(), Texts { "No image file was defined" });
    Fill(dialog, 102, lessons + "/colors.ppt");
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, 106)));
    Push(dialog, 105);
    Fill(dialog, 106, "3");

    const int top = GetSystemMetrics(SM_CYCAPTION) + 10;
    for (const int button : { EventDialog::editButton, EventDialog::testButton }) {
        Push(dialog, button);
        EXPECT_FALSE(IsWindowVisible(dialog));
        EXPECT_EQ(Color(50, top + 50), 'b');
        Layer::Click(button == EventDialog::editButton ? 50 : 900, top + 50);
        EXPECT_TRUE(IsWindowVisible(dialog));
    }
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_PowerPointEvData>().rect, (LessonRect { 0, top, 100, 100 }));
    ExpectSavedWhole();
}
