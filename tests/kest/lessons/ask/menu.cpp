#include "kest/lessons/events/ask/menubuttons.h"
#include "kest/lessons/events/ask/menulayout.h"
#include "kest/lessons/events/ask/menuwindow.h"
#include "kest/lessons/files/lessonfile.h"
#include "tests/kest/lessons/ask/asking.h"

using Border = YLPE_MenuBorder;

constexpr COLORREF navy = RGB(0, 0, 128);

TEST(MenuDrawing, EachBorderHasItsRings)
{
    constexpr int ground = 100, lit = 126, dim = 49;
    // The greys of the four outermost pixels of the top and of the bottom edge.
    const struct {
        Border::Type type;
        int width;
        std::vector<int> top, bottom;
    } cases[] = {
        { Border::none, 3, { ground, ground, ground, ground }, { ground, ground, ground, ground } },
        { Border::raised, 3, { 192, 255, 255, ground }, { 0, 128, 128, ground } },
        { Border::sunken, 3, { 128, 128, 0, ground }, { 255, 255, 192, ground } },
        { Border::raisedShaded, 3, { 192, lit, lit, ground }, { 0, dim, dim, ground } },
        { Border::sunkenShaded, 3, { dim, dim, 0, ground }, { lit, lit, 192, ground } },
        { Border::solid, 2, { 7, 7, ground, ground }, { ground, 7, 7, ground } },
        { Border::sunken, 1, { 0, ground, ground, ground }, { 192, ground, ground, ground } },
    };
    for (const auto& [type, width, top, bottom] : cases) {
        const MenuRect rect = { 10, 20, 29, 39 };
        MenuCanvas canvas(rect);
        canvas.Fill(rect, RGB(ground, ground, ground));
        YLPE_MenuDrawBorder(canvas, { RGB(7, 7, 7), width, type }, rect);
        auto greys = [&](int x, int y, int right, int down) {
            std::vector<int> found;
            for (int step = 0; step < 4; step++)
                found.push_back(GetRValue(GetPixel(canvas.dc, x + step * right, y + step * down)));
            return found;
        };
        EXPECT_EQ(greys(20, 20, 0, 1), top) << type;
        EXPECT_EQ(greys(10, 30, 1, 0), top) << type;
        EXPECT_EQ(greys(20, 39, 0, -1), bottom) << type;
        EXPECT_EQ(greys(29, 30, -1, 0), bottom) << type;
    }
}

TEST(MenuDrawing, ShadingChangesOnlyTheBrightness)
{
    const struct {
        COLORREF before;
        double amount;
        COLORREF after;
    } cases[] = {
        { RGB(255, 100, 0), -0.2, RGB(204, 80, 0) },
        { RGB(255, 0, 100), -0.2, RGB(204, 0, 80) },
        { RGB(100, 255, 50), -0.2, RGB(80, 204, 40) },
        { RGB(50, 255, 100), -0.2, RGB(40, 204, 80) },
        { RGB(50, 100, 255), -0.2, RGB(40, 80, 204) },
        { RGB(100, 50, 255), -0.2, RGB(80, 40, 204) },
        { RGB(250, 100, 0), 0.1, RGB(255, 102, 0) },
        { RGB(20, 30, 40), -0.2, RGB(0, 0, 0) },
        { RGB(0, 0, 0), 0.1, RGB(26, 26, 26) },
    };
    for (const auto& [before, amount, after] : cases) {
        MenuCanvas canvas({ 0, 0, 3, 3 });
        canvas.Fill(canvas.Part(), before);
        YLPE_ShadeRect(canvas, { -5, -5, 1, 1 }, amount);
        EXPECT_EQ(GetPixel(canvas.dc, 1, 1), after) << std::hex << before;
        EXPECT_EQ(GetPixel(canvas.dc, 2, 1), before);
    }
}

TEST(MenuLayout, TheFirstOneFitsTheTexts)
{
    const TEXTMETRICA font = MetricsOf(SystemFont());
    const int character = font.tmAveCharWidth, line = font.tmHeight;
    EXPECT_EQ(YLPE_MenuTextSize("ab\r\n\r\n", SystemFont()).cy, 2 * line);
    EXPECT_EQ(YLPE_MenuTextSize("", SystemFont()).cy, 0);

    for (const bool isScroll : { false, true }) {
        YLPE_MenuEvData menu { .isScroll = isScroll,
            .items = std::vector(6, YLPE_MenuItem { "ten\r\nten chars!" }) };
        menu.question.text = "Why?";
        YLPE_MenuInitLayout(menu);
        EXPECT_EQ(menu.question.rect, (LessonRect { 7, 7, 4 * character + 14, line + 14 }));
        EXPECT_EQ(menu.column.width, 10 * character + 24);
        const int items = (6 * (2 * line + 14) + 5 * 5) / (isScroll ? 2 : 1);
        EXPECT_EQ(menu.rect,
            (LessonRect { 0, GetSystemMetrics(SM_CYCAPTION), menu.column.width + 24, items + line + 50 }));
    }
}

TEST(MenuLayout, AFirstWindowHoldsCapitalsAndEndsWithTheScreen)
{
    YLPE_MenuEvData menu { .isScroll = true, .items = std::vector(200, YLPE_MenuItem { "WWWWWWWWWWWWWWW" }) };
    YLPE_MenuInitLayout(menu);
    EXPECT_GT(menu.column.width, YLPE_MenuItemSize(menu.column, menu.items[0]).cx);
    EXPECT_EQ(menu.rect.y + menu.rect.height, 960) << "or nobody could reach the scroll buttons";
}

TEST(MenuLayout, AWindowThatWasPlacedByHandShowsItsItems)
{
    YLPE_MenuEvData menu { .rect = { 400, 300, 400, 300 },
        .items = std::vector(2, YLPE_MenuItem { "ten chars!" }) };
    YLPE_MenuInitLayout(menu);
    EXPECT_GE(menu.column.width, YLPE_MenuItemSize(menu.column, menu.items[0]).cx);
    EXPECT_EQ(menu.rect, (LessonRect { 400, 300, 400, 300 }));
}

TEST(MenuLayout, SavedSizesStayButNoItemIsHidden)
{
    YLPE_MenuEvData menu { .items = std::vector(2, YLPE_MenuItem { "ten chars!" }) };
    menu.question.text = "Is it filling?";
    YLPE_MenuInitLayout(menu);
    menu.question.border.type = Border::solid;
    menu.question.text = menu.items[0].text = "Why does the aircraft turn to the left?";
    menu.rect.y = 950 - menu.rect.height;
    const LessonRect before = menu.rect, question = menu.question.rect;
    const int column = menu.column.width;
    YLPE_MenuInitLayout(menu);
    EXPECT_EQ(menu.rect, before);
    EXPECT_EQ(menu.question.rect, question);
    EXPECT_EQ(menu.column.width, column);

    const int itemHeight = YLPE_MenuItemSize(menu.column, menu.items[0]).cy + menu.column.lineSpace;
    menu.items.resize(5, menu.items[0]);
    YLPE_MenuInitLayout(menu);
    EXPECT_GT(menu.rect.height, before.height + 2 * itemHeight);
    EXPECT_EQ(menu.rect.y + menu.rect.height, 960) << "where the screen ends, it grows upwards";

    menu.isScroll = true;
    menu.items.resize(50, menu.items[0]);
    const LessonRect scrolled = menu.rect;
    YLPE_MenuInitLayout(menu);
    EXPECT_EQ(menu.rect, scrolled);
}

TEST(MenuLayout, EdgesAndCornersAreThreePixelsWide)
{
    using enum MenuZone;
    const std::pair<POINT, MenuZone> cases[]
        = { { { 9, 30 }, outside }, { { 13, 30 }, left }, { { 14, 30 }, inside }, { { 48, 30 }, right },
              { { 30, 13 }, top }, { { 30, 50 }, bottom }, { { 10, 10 }, topLeft }, { { 47, 13 }, topRight },
              { { 13, 47 }, bottomLeft }, { { 50, 50 }, bottomRight }, { { 51, 50 }, outside } };
    for (const auto& [point, zone] : cases)
        EXPECT_EQ(YLPE_MenuRectHitZone({ 10, 10, 50, 50 }, point, 3), zone) << point.x << ' ' << point.y;
    EXPECT_EQ(YLPE_MenuRectHitZone({ 10, 10, 12, 12 }, { 10, 12 }, 3), topRight);
}

class MenuEvent : public Asking {
protected:
    // 300 x 200 at (100, 660), with the items 1, 2, ... of which the last has the jump.
    static std::string Menu(int count, const std::string& attributes = "", const std::string& more = "",
        const std::string& jump = "")
    {
        std::string items;
        for (int number = 1; number <= count; number++) {
            items += "<MENUITEM><DESCRIPTION>" + std::to_string(number) + "</DESCRIPTION>"
                + (number == count ? jump : "") + "</MENUITEM>";
        }
        return Event("<EVENT.MENU " + attributes + ">" + more
                + "<LOCATION X='100' Y='660'/><SIZE WIDTH='300' HEIGHT='200'/><MENU.ITEM WIDTH='200'/>"
                  "<MENU.DESCRIPTION><LOCATION X='20' Y='10'/><SIZE WIDTH='100' HEIGHT='30'/>"
                  "<TEXTSTRUCT><DESCRIPTION>Which?</DESCRIPTION></TEXTSTRUCT></MENU.DESCRIPTION>"
                + items + "</EVENT.MENU>",
            "SCORE='1'");
    }

    static COLORREF ColorOfItem(int line) { return Layer::PixelAt(ItemCorner(line).x, ItemCorner(line).y); }
};

TEST_F(MenuEvent, LightsUnderTheMouseScrollsAndJumps)
{
    Play(Segment("first", Menu(6, "IS_SCROLL='1'", "", JumpTo("why")) + Say("end"))
        + Segment("why", Say("because")));
    const HWND window = Windows().at(0);
    MoveTo(ItemCorner(0));
    EXPECT_EQ(ColorOfItem(0), navy);
    MoveTo(ItemCorner(1));
    Picture("menu-scrolled");
    EXPECT_EQ(ColorOfItem(0), menuGrey);
    EXPECT_EQ(ColorOfItem(1), navy);

    Layer::Click(390, 700); // beside the items
    Press("TIMTLB", "TBPAUS");
    ChooseItem(0);
    Press("TIMTLB", "TBPAUS");
    ASSERT_EQ(Windows(), std::vector { window });

    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(window, scrollUpButton)));
    for (int click = 0; click < 7; click++)
        Click(window, scrollDownButton);
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(window, scrollDownButton)));
    Click(window, scrollUpButton);

    for (const int held : { scrollUpButton, scrollDownButton, scrollUpButton }) {
        RECT button {};
        GetWindowRect(GetDlgItem(window, held), &button);
        MoveTo({ button.left + 5, button.top + 5 });
        Layer::PressButton(VK_LBUTTON, true);
        Frames(20);
        Layer::PressButton(VK_LBUTTON, false);
        Frames();
        EXPECT_FALSE(IsWindowEnabled(GetDlgItem(window, held))) << "held for two seconds, to the end";
    }
    EXPECT_FALSE(TurnMenuAt({ 0, 0 }, true));
    for (int turn = 0; turn < 4; turn++)
        EXPECT_TRUE(TurnMenuAt(ItemCorner(0), true));
    ChooseItem(1);
    EXPECT_EQ(Said(), Texts { "because" });
    EXPECT_EQ(Played().studentScore, 1);
    EXPECT_EQ(TestRecord(), "");
}

TEST_F(MenuEvent, ATestMenuIsRecordedAndWithoutARightAnswerAllAreWrong)
{
    const std::string asked = Menu(2, "TYPE='1' ANSWER='2'");
    Play(asked + asked + Menu(2, "TYPE='1' ANSWER='3'") + Menu(0, "TYPE='1'") + Say("end"));
    ChooseItem(1);
    ChooseItem(0);
    ChooseItem(0);
    Frames(2);
    EXPECT_EQ(Boxes(), Texts { "No menu item was defined" });
    EXPECT_TRUE(TestRecord().ends_with(
        "\r\nCorrect\r\n\r\n2.\r\nQuestion:\r\n\tWhich?\r\nCorrect Answer:\r\n\t2\r\nIncorrect\r\n\r\n"
        "3.\r\nQuestion:\r\n\tWhich?\r\nCorrect Answer:\r\n\t\r\nIncorrect\r\n\r\n"));
    EXPECT_EQ(Played().studentScore, 1);
    EXPECT_EQ(Played().maximumScore, 3);
}

TEST_F(MenuEvent, ShowsTheCockpitThroughShadedItemsWhereverItIsMoved)
{
    Start();
    const COLORREF here = Layer::PixelAt(390, 700), there = Layer::PixelAt(390, 200);
    ASSERT_NE(here, there);
    Play(Menu(2, "IS_MOVE='1'",
        "<MENU.BACKGROUND TYPE='5'/><MENU.ITEM WIDTH='200'><MENU.BACKGROUND TYPE='4'/></MENU.ITEM>"));
    EXPECT_EQ(Layer::PixelAt(390, 700), here);
    const COLORREF shaded = ColorOfItem(0);
    for (const int line : { 0, 1, 0, 1 })
        MoveTo(ItemCorner(line));
    Picture("menu-shaded");
    EXPECT_EQ(ColorOfItem(0), shaded);

    // The drag holds this thread, so all of it is queued first.
    Layer::MoveMouse(390, 700);
    Layer::PressButton(VK_LBUTTON, true);
    Layer::MoveMouse(390, 200);
    Layer::PressButton(VK_LBUTTON, false);
    Frames();
    EXPECT_EQ(OnScreen(Windows().at(0), {}).y, 160);
    EXPECT_EQ(Layer::PixelAt(390, 200), there);
}

TEST_F(MenuEvent, TilesItsBitmapAndDoesWithoutAMissingOne)
{
    Play(Menu(1, "", "<MENU.BACKGROUND TYPE='1' FILENAME='ptrn1.bmp'/>")
        + Menu(1, "", "<MENU.BACKGROUND TYPE='1' FILENAME='C:\\none.bmp'/>"));
    MoveTo(ItemCorner(0));
    Picture("menu-tiled");
    LoadedImage tile;
    std::string name = lessons + "/ptrn1.bmp";
    ASSERT_TRUE(YLPE_LoadImageFile(name, tile));
    MenuCanvas one({ 0, 0, tile.width - 1, tile.height - 1 });
    YLPE_DrawBitmap(0, 0, tile.width, tile.height, 0, 0, tile, one.dc);
    for (const LONG y : { 39, 100, 190 }) { // the first is drawn anew with the highlight
        for (LONG x = 2; x < 298; x++) {
            ASSERT_EQ(PixelOf(Windows()[0], { x, y }),
                GetPixel(one.dc, (x - 2) % tile.width, (y - 2) % tile.height))
                << x << ' ' << y;
        }
    }
    ChooseItem(0);
    EXPECT_EQ(Boxes(), Texts { "Can't load the file c:\\none.bmp" });
    ChooseItem(0);
    EXPECT_FALSE(Published().running);
}

TEST_F(MenuEvent, ShowsAlsoWithNumbersThatNoDialogOffers)
{
    Start();
    EXPECT_FALSE(YLPE_LessonLoad(WriteLesson("damaged.xlp", Menu(1001)), lesson, loadQuietly));
    for (const char* odd : { "<BORDER WIDTH='2000000000'/>", "<BORDER WIDTH='-2000000000' TYPE='5'/>",
             "<BORDER TYPE='6'/>", "<MENU.BACKGROUND TYPE='200'/>", "<MENU.ITEM LINESPACE='-30'/>",
             "<MENU.ITEM><BORDER TYPE='9'/></MENU.ITEM>" }) {
        Play(Menu(1000, "", odd));
        ASSERT_EQ(Windows().size(), 1) << odd;
        MoveTo(OnScreen(Windows()[0], { 50, 60 }));
        Picture("menu-odd");
        Frames(2);
    }
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(MenuEvent, ItsItemsAreEditedInItsDialog)
{
    constexpr int list = 120, add = 121, change = 122, remove = 123, noJump = 125;
    YLPE_Event& event = Load(Menu(3, "TYPE='1' ANSWER='3'", "", JumpTo("first"))).segments[0].events[0];
    const HWND dialog = Edit(event);
    auto type = [&](int button, const char* text, int answer) {
        Push(dialog, button);
        Fill(Dialog("Menu Item"), 102, text);
        Picture("menu-item-dialog");
        Push(Dialog("Menu Item"), answer);
    };
    Choose(dialog, list, 0);
    type(add, "new\r\nline", IDOK);
    type(add, "never", IDCANCEL);
    Choose(dialog, list, 2);
    type(change, "two", IDOK);
    EXPECT_EQ(LinesOf(dialog, list), (Texts { "1.  1", "2.  new", "3.  two", "4.  3  ->  first" }));
    Picture("menu-dialog");
    Push(dialog, remove);
    Push(dialog, remove);
    EXPECT_EQ(TextOf(dialog, 104), "0") << "the right answer has gone with its item";
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, noJump)));
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), Texts { "No answer was defined" });
    Push(dialog, 103);
    Choose(dialog, 200, 3);
    Choose(dialog, 400, 2);

    Push(dialog, EventDialog::testButton);
    EXPECT_FALSE(IsWindowVisible(dialog));
    Drag({ 150, 685 }, { 250, 695 }); // in a test nothing is dragged, and a click ends it
    ASSERT_TRUE(EndEdit());
    const auto& menu = event.As<YLPE_MenuEvData>();
    EXPECT_EQ(menu.question.rect.x, 20);
    EXPECT_EQ(menu.items.at(1).text, "new\r\nline");
    EXPECT_EQ(menu.fill.type, MenuFill::seeThrough);
    EXPECT_EQ(menu.column.fill.type, MenuFill::darkened);
    ExpectSavedWhole();
}

TEST_F(MenuEvent, AnItemThatFollowsATestShowsToo)
{
    constexpr int add = 121, itemText = 102;
    YLPE_Event& event = Load(Event("<EVENT.MENU/>")).segments[0].events[0];
    const HWND dialog = Edit(event);
    for (const char* text : { "one", "two", "three", "four" }) {
        Push(dialog, add);
        Fill(Dialog("Menu Item"), itemText, text);
        Push(Dialog("Menu Item"), IDOK);
        Push(dialog, EventDialog::testButton);
        Click(Tested());
    }
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_MenuEvData>().rect, LessonRect()) << "a test leaves no size behind";
    ExpectSavedWhole();
    PlayFile("saved.xlp");
    Picture("menu-grown");
    ChooseItem(3);
    EXPECT_FALSE(Published().running);
}

TEST_F(MenuEvent, ItsBoxesAreDraggedInItsWindow)
{
    YLPE_Event& event = Load(Menu(2, "", "", JumpTo("first"))).segments[0].events[0];
    const HWND dialog = Edit(event);
    Push(dialog, EventDialog::editButton);
    const HWND window = Tested();
    const std::pair<POINT, LPCSTR> cursors[] = { { { 50, 25 }, IDC_SIZEALL }, { { 117, 25 }, IDC_SIZEWE },
        { { 50, 39 }, IDC_SIZENS }, { { 20, 10 }, IDC_SIZENWSE }, { { 119, 10 }, IDC_SIZENESW },
        { { 219, 55 }, IDC_SIZEWE }, { { 150, 41 }, IDC_ARROW }, { { 250, 25 }, IDC_ARROW } };
    for (const auto& [point, cursor] : cursors) {
        MoveTo(OnScreen(window, point));
        EXPECT_EQ(SetCursor(nullptr), LoadCursorA(nullptr, cursor)) << point.x << ' ' << point.y;
    }
    auto drag = [&](POINT from, POINT to) { Drag(OnScreen(window, from), OnScreen(window, to)); };
    drag({ 50, 25 }, { 60, 35 }); // the question box, and the column with it
    EXPECT_EQ(TextOf(dialog, 311), "30");
    drag({ 127, 35 }, { 35, 35 }); // too narrow
    drag({ 129, 49 }, { 179, 59 });
    drag({ 100, 61 }, { 100, 90 }); // an item's top edge is no grip
    drag({ 100, 75 }, { 105, 95 });
    drag({ 233, 95 }, { 284, 95 });
    Picture("menu-layout");
    EXPECT_EQ(PixelOf(window, { 100, 62 }), menuGrey) << "neither the item nor its outline has stayed";
    EXPECT_EQ(PixelOf(window, { 100, 81 }), RGB(255, 255, 255));
    const POINT closeBox = OnScreen(window, { 290, -9 });
    Layer::Click(closeBox.x, closeBox.y);
    ASSERT_TRUE(EndEdit());

    const auto& menu = event.As<YLPE_MenuEvData>();
    EXPECT_EQ(menu.question.rect, (LessonRect { 30, 20, 150, 40 }));
    EXPECT_EQ(
        (std::vector { menu.column.x, menu.column.y, menu.column.width }), (std::vector { 5, 20, 250 }));
    ExpectSavedWhole();
}
