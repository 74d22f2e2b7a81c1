#include "kest/ios/core/buttons.h"

#include <gtest/gtest.h>
#include <layertest.h>
#include <winuser.h>

TEST(Buttons, AClickIsSeenOnceAndANameKeepsItsFirstControl)
{
    ButtonRegistry buttons;
    IOSControl first, second;
    buttons.Button_Command("KEY", &first);
    buttons.Button_Toggle("key", &second);
    EXPECT_EQ(buttons.Find("Key")->Click(1), 0);
    buttons.UpdateButtons();
    EXPECT_TRUE(first.IsOn() && first.IsPressed());
    EXPECT_FALSE(second.IsOn());
    buttons.UpdateButtons();
    EXPECT_FALSE(first.IsOn() || first.IsPressed());
}

TEST(Buttons, AFullRegistryWarnsOnce)
{
    Layer::AnswerBoxes(IDOK);
    ButtonRegistry buttons;
    for (int i = 0; i < 258; i++)
        buttons.Button_Keyboard("KEY" + std::to_string(i), i, nullptr);
    const std::vector<Layer::ShownBox> boxes = Layer::TakeShownBoxes();
    ASSERT_EQ(boxes.size(), 1u);
    EXPECT_EQ(boxes[0].text,
        "IOS: Button_Keyboard(\"KEY256\"). Total number of buttons has reached maximum value of 256.\n");
    EXPECT_EQ(buttons.Find("KEY255")->Click(1), 255);
    EXPECT_FALSE(buttons.Find("KEY256"));
}
