#include "kest/lessons/events/show/text.h"
#include "tests/kest/lessons/show/shown.h"
#include "tests/picturefiles.h"

#include <algorithm>

using TextEvent = Shown;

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

TEST_F(TextEvent, ItsButtonStandsBelowTheTextThoughTheSizeWasFixedWithoutIt)
{
    const int line = MetricsOf(SystemFont()).tmHeight;
    for (const int y : { 100, 900 }) {
        Play(Event(
            "<EVENT.TEXT IS_OK='1'><TEXTSTRUCT><DESCRIPTION>one\n\nthree</DESCRIPTION><LOCATION X='100' Y='"
            + std::to_string(y) + "'/><SIZE WIDTH='90' HEIGHT='60'/></TEXTSTRUCT></EVENT.TEXT>"));
        Picture("text-button" + std::to_string(y));
        const RECT client = ClientOnScreen(Windows().at(0));
        RECT button {};
        GetWindowRect(GetDlgItem(Windows()[0], 101), &button);
        EXPECT_GE(button.top, client.top + 3 + 3 * line);
        EXPECT_LE(client.bottom, std::max(y + 3 * line + 50, 960));
        ClickOk();
        EXPECT_FALSE(Published().running) << y;
    }
}

static std::string Transparent(const std::string& text, const std::string& background = "")
{
    return "<EVENT.TEXT STYLE='2'><TEXTSTRUCT><DESCRIPTION>" + text + "</DESCRIPTION><COLOR RED='255'/>"
        + "<LOCATION X='100' Y='700'/><SIZE WIDTH='120' HEIGHT='40'/></TEXTSTRUCT>" + background
        + "</EVENT.TEXT>";
}

static std::vector<COLORREF> TransparentBox()
{
    std::vector<COLORREF> pixels;
    for (int pixel = 0; pixel < 120 * 40; pixel++)
        pixels.push_back(Layer::PixelAt(100 + pixel % 120, 700 + pixel / 120));
    return pixels;
}

TEST_F(TextEvent, ATransparentOneShowsTheCockpitAndNothingThatHasStoodThere)
{
    Start();
    const std::vector<COLORREF> cockpit = TransparentBox();
    Play(Event(Transparent("first")) + Say("one") + Say("covers it", true, 690) + Say("two")
        + Event(Transparent("second")) + Event(Transparent("first")) + Say("three"));
    Frames();
    const std::vector<COLORREF> first = TransparentBox();
    EXPECT_EQ(first[0], cockpit[0]);
    EXPECT_GT(std::ranges::count(first, RGB(255, 0, 0)), 20);
    ClickOk();
    ClickOk();
    EXPECT_TRUE(TransparentBox() == first) << "after a box has covered it";
    ClickOk();
    Frames(3);
    EXPECT_EQ(Said(), (Texts { "first", "three" }));
    EXPECT_TRUE(TransparentBox() == first) << "after another text in its window";
}

// The author has ticked the button before he chose "Transparent".
TEST_F(TextEvent, ATransparentOneThatWaitsHasItsButton)
{
    std::string waiting = Transparent("waits");
    waiting.insert(waiting.find(" STYLE"), " IS_OK='1'");
    Play(Event(waiting) + Say("on"));
    Frames(3);
    const std::vector<COLORREF> alone = TransparentBox();
    Play(Event(Transparent("before")) + Event(waiting) + Event(Transparent("after")) + Say("on"));
    Frames(3);
    Picture("text-transparent-ok");
    EXPECT_EQ(Said(), Texts { "waits" });
    EXPECT_TRUE(TransparentBox() == alone) << "the text before it would shine through";
    ClickOk();
    Frames(3);
    EXPECT_EQ(Said(), (Texts { "after", "on" }));
}

TEST_F(TextEvent, ATransparentOneIsDraggedToTheEndOfTheWay)
{
    const HWND dialog = Edit(Load(Event(Transparent("text"))).segments[0].events[0]);
    Push(dialog, EventDialog::editButton);
    Drag({ 115, 692 }, { 315, 742 });
    EXPECT_FALSE(IsWindowVisible(dialog));
    Drag({ 315, 742 }, { 325, 742 });
    Drag({ 350, 770 }, { 380, 760 }); // by the text itself
    EXPECT_FALSE(IsWindowVisible(dialog));
    Layer::Click(360, 760);
    EXPECT_TRUE(IsWindowVisible(dialog));
    EXPECT_EQ(RectInFields(dialog), (LessonRect { 340, 740, 120, 40 }));
}

TEST_F(TextEvent, ItsBackgroundPictureStandsInItsCorner)
{
    std::string file = BmpFile({ "gb", "bg" });
    file[2] = char(file.size());
    Write("back.bmp", file);
    Play(Event(Transparent("text", "<BACKGROUND FILENAME='back.bmp'/>")) + Say("wait"));
    EXPECT_EQ(ReadLetters({ 100, 700 }, { 2, 2 }, Layer::PixelAt), (Rows { "gb", "bg" }));
}

TEST_F(TextEvent, ItsStyleSaysWhichControlsWork)
{
    constexpr int okBox = 103, framed = 104, transparent = 105, none = 128, fileField = 133;
    YLPE_Event& event = Load(Say("text")).segments[0].events[0];
    HWND dialog = Edit(event);
    auto works = [&](int id) { return IsWindowEnabled(GetDlgItem(dialog, id)); };
    SendMessageA(dialog, WM_COMMAND, none, 0);
    EXPECT_FALSE(works(okBox) || works(EventDialog::testButton));
    SendMessageA(dialog, WM_COMMAND, framed, 0);
    EXPECT_TRUE(works(okBox) && works(EventDialog::testButton));

    Fill(dialog, fileField, "c:\\none.bmp");
    Push(dialog, EventDialog::editButton);
    EXPECT_EQ(Boxes(), Texts { "Can't load the file c:\\none.bmp" });
    EXPECT_EQ(TextOf(dialog, fileField), "");

    Fill(dialog, EventDialog::xField, "333");
    Push(dialog, transparent);
    EXPECT_FALSE(works(okBox));
    ASSERT_TRUE(EndEdit());
    EXPECT_TRUE(event.As<YLPE_TextEvData>().isOk);
    EXPECT_EQ(event.As<YLPE_TextEvData>().rect.x, 333);
    EXPECT_EQ(LastText().rect.x, 100) << "what was only typed isn't handed on";

    dialog = Edit(event);
    Push(dialog, okBox);
    ASSERT_TRUE(EndEdit());
    EXPECT_FALSE(event.As<YLPE_TextEvData>().isOk) << "it would wait for a button that it hasn't";

    dialog = Edit(event);
    Push(dialog, transparent);
    EXPECT_TRUE(works(okBox));
    Push(dialog, transparent);
    Push(dialog, transparent); // a double click
    EXPECT_FALSE(works(okBox));
    Push(dialog, transparent);
    EXPECT_FALSE(works(okBox));
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_TextEvData>().style, YLPE_TextEvData::transparent);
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
    Drag({ 115, 92 }, { 315, 142 });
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
