#include "kest/lessons/events/show/text.h"
#include "kest/lessons/engine/eventdialog.h"
#include "tests/kest/lessons/classroom.h"

using TextEvent = Classroom;

static RECT ClientOnScreen(HWND window)
{
    RECT client {};
    GetClientRect(window, &client);
    return YLPE_RectClientToScreen(window, client);
}

TEST_F(TextEvent, StandsOverTheCockpitUntilOkIsPressed)
{
    Start();
    const COLORREF cockpit = Layer::PixelAt(103, 103);
    Play("<PARAMETER NAME='FUEL' VALUE='20'/>" + Say("Fuel: $FUEL$ kg &amp; $X$FUEL$, $5"));
    Frames(5);
    Picture("text");
    EXPECT_EQ(Said(), Texts { "Fuel: 20 kg & $X20, $5" });
    EXPECT_EQ(ClientOnScreen(Windows()[0]).left, 100);
    EXPECT_EQ(Layer::PixelAt(103, 103), RGB(255, 255, 255));

    ClickOk();
    EXPECT_FALSE(Published().running);
    EXPECT_EQ(Layer::PixelAt(103, 103), cockpit);
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(TextEvent, TakesOverTheWindowOfAnEarlierOneWithItsOwnSizeAndButton)
{
    Play(Say("short", false) + Say("a much longer text\n\nof three lines\n"));
    const HWND window = Windows().at(0);
    const RECT before = ClientOnScreen(window);
    Frames();
    EXPECT_EQ(Windows(), std::vector { window });
    EXPECT_GT(ClientOnScreen(window).right, before.right);
    EXPECT_GT(ClientOnScreen(window).bottom, before.bottom + 2 * MetricsOf(SystemFont()).tmHeight);
    ClickOk();
    EXPECT_FALSE(Published().running);
}

TEST_F(TextEvent, TheEndOfOneWindowLeavesAnotherTextWaiting)
{
    Play(Say("stays", false, 300) + Say("waits"));
    Frames();
    SendMessageA(Windows().at(0), WM_CLOSE, 0, 0);
    Frames(3);
    EXPECT_EQ(Said(), Texts { "waits" });
    ClickOk();
    EXPECT_FALSE(Published().running);
}

TEST_F(TextEvent, OneThatCannotStartIsPassedOver)
{
    Play(Say("") + Event("<EVENT.TEXT STYLE='0'/>")
        + Event("<EVENT.TEXT><TEXTSTRUCT><DESCRIPTION>x</DESCRIPTION></TEXTSTRUCT>"
                "<BACKGROUND FILENAME='C:\\None.bmp'/></EVENT.TEXT>")
        + Say("reached"));
    Frames(3);
    EXPECT_EQ(Boxes(), (Texts { "No text was entered", "Can't load the file c:\\none.bmp" }));
    EXPECT_EQ(Said(), Texts { "reached" });
}

TEST_F(TextEvent, IsWrittenTestedAndDraggedInItsDialog)
{
    YLPE_Event& event = Load(Say("old")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Picture("text-dialog");
    Fill(dialog, 102, "Grüße\r\n€ 5");
    Fill(dialog, EventDialog::scoreField, "7");
    Push(dialog, 122);

    Push(dialog, EventDialog::testButton);
    EXPECT_FALSE(IsWindowVisible(dialog));
    EXPECT_FALSE(EndEdit()) << "not while it is being tested";
    Layer::Click(104, 104);
    EXPECT_TRUE(IsWindowVisible(dialog));
    EXPECT_EQ(TextOf(dialog, EventDialog::testButton), "Test");

    Push(dialog, EventDialog::editButton);
    Layer::MoveMouse(115, 92);
    Layer::PressButton(VK_LBUTTON, true);
    Layer::WaitUntilIdle();
    Layer::MoveMouse(315, 142);
    Layer::WaitUntilIdle();
    Layer::PressButton(VK_LBUTTON, false);
    Layer::WaitUntilIdle();
    Layer::Click(304, 154);
    EXPECT_EQ(TextOf(dialog, EventDialog::xField), "300");
    EXPECT_EQ(event.As<YLPE_TextEvData>().text, "old");

    ASSERT_TRUE(EndEdit());
    const auto& text = event.As<YLPE_TextEvData>();
    EXPECT_EQ(text.text, "Grüße\r\n€ 5");
    EXPECT_EQ(text.alignment, alignRight);
    EXPECT_EQ(text.rect.y, 150);
    EXPECT_EQ(event.score, 7);
    EXPECT_EQ(YLPE_EventAlloc(YLPE_EventKind::text).As<YLPE_TextEvData>().rect, text.rect);
    ExpectSavedWhole();
}

TEST_F(TextEvent, TakesItsFontAndColoursFromTheChoosers)
{
    YLPE_Event& event = Load(Say("text")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Layer::AnswerBoxes(0);
    Push(dialog, 130);
    Choose(Dialog("Font"), 1136, 4);
    Fill(Dialog("Font"), 1152, "18");
    Choose(Dialog("Font"), 1139, 9);
    Picture("font");
    Push(Dialog("Font"), IDOK);
    Push(dialog, 132);
    Fill(Dialog("Color"), 707, "100");
    Picture("color");
    Push(Dialog("Color"), IDOK);
    ASSERT_TRUE(EndEdit());
    const auto& text = event.As<YLPE_TextEvData>();
    EXPECT_STREQ(text.font.lfFaceName, "Times New Roman");
    EXPECT_EQ(text.font.lfHeight, -24);
    EXPECT_EQ(text.color, RGB(255, 0, 0));
    EXPECT_EQ(text.background, RGB(255, 100, 255));
}
