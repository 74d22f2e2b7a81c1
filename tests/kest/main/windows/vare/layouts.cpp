// Layouts on the screen, and panels that a click opens elsewhere.
#include "testwindows.h"

#include "kest/main/core/cursormode.h"
#include "kest/main/windows/vare/core/capture.h"

#include <cmath>

class Layouts : public PanelWindows {
protected:
    Layouts()
    {
        const std::pair<const char*, const char*> panels[]
            = { { "ONE", "RED" }, { "TWO", "BLUE" }, { "TLB", "YELLOW" } };
        for (auto [name, color] : panels) {
            Write(name + std::string(".ibs"),
                "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_001:@EDIT_001\n@RECT_000:" + std::string(color) + ","
                    + color
                    + ",0,0,100,80\n@HOTS_000:{KEY}:N,10,10,20,20,@D,@D,@D\n@EDIT_000:{ENTRY}:60,50,30,20\n");
        }
        LoadPanels({ "ONE:0,0,100,80", "TWO:0,0,100,80", "TLB:0,0,100,80" },
            "@CONFIG:@CONFIG_005\n"
            "@COORDSTYLE:0,400,300\n"
            "@DEFAULT_CONFIG=main\n"
            "@CONFIG000:{Main},2,0\n"
            "@VARE000:ONE,0,0,100,100,MOVABLE\n"
            "@VARE001:TWO,200,0,100,100,SCREEN_SELECTOR_PARENT\n"
            "@CONFIG001:{Fixed},1,0,NOSCALE\n"
            "@VARE000:ONE,200,0,100,100\n"
            "@CONFIG002:{LessonToolbar},1,0\n"
            "@VARE000:TLB,0,200,100,50\n"
            "@CONFIG003:{Popups},2,0\n"
            "@VARE000:ONE,0,0,50,40,POPUPICON,100,100,200,160\n"
            "@VARE001:TWO,350,0,50,40,POPUP,100,50,100,80\n"
            "@CONFIG004:{Second monitor},2,0\n"
            "@VARE000:ONE,500,0,50,40\n"
            "@VARE001:TWO,100,0,50,40\n");
    }

    // What stands at the places of the layouts above.
    std::string Picture()
    {
        const POINT points[] = { { 10, 10 }, { 450, 10 }, { 250, 10 }, { 10, 410 } };
        std::string picture;
        for (POINT at : points) {
            COLORREF color = Shown(at.x, at.y);
            picture += color == red ? 'r' : color == blue ? 'b' : color == yellow ? 'y' : '.';
        }
        return picture;
    }
};

TEST_F(Layouts, ShowTheirPanelsAndCloseTheOthers)
{
    IBISapplyLayout("Main", &layouts);
    EXPECT_EQ(Picture(), "rb..");
    EXPECT_EQ(ToBox(Panel("TWO")->rect.current), (Box { 400, 0, 200, 200 }));
    EXPECT_STREQ(IBISgetMovablePanelName(), "ONE");
    EXPECT_STREQ(IBISgetScreenSelectorParentName(), "TWO");

    IBISapplyLayout("LessonToolbar", &layouts);
    EXPECT_EQ(Picture(), "rb.y");
    EXPECT_EQ(layouts.currentName, "Main");
    EXPECT_STREQ(IBISgetMovablePanelName(), "");

    IBISapplyLayout("fixed", &layouts);
    EXPECT_EQ(Picture(), "..r.");
    EXPECT_EQ(IBIScfgCurrent(&layouts)->name, "Fixed");

    IBISsetModalPanel("TIEXIT", true);
    IBISapplyLayout("Main", &layouts);
    IBISsetModalPanel("TIEXIT", false);
    EXPECT_EQ(Picture(), "..r.");

    Messages();
    IBISapplyLayout("Gone", &layouts);
    EXPECT_EQ(Picture(), "rb..");
    EXPECT_EQ(layouts.currentName, "Gone");
    EXPECT_EQ(layouts.currentLayout, 1); // still the one before

    IBISshowLayoutPanel("Fixed", "one", -1, 100);
    EXPECT_EQ(ToBox(Panel("ONE")->rect.current), (Box { 200, 100, 100, 100 }));
}

TEST_F(Layouts, APlaceBeyondTheWindowIsOnTheVirtualScreen)
{
    SetScrollRange(mainWindow, SB_HORZ, 0, 800, FALSE);
    SetScrollPos(mainWindow, SB_HORZ, 800, FALSE);
    IBISshowLayoutPanel("Second monitor", "ONE", -1, -1);
    IBISshowLayoutPanel("Second monitor", "TWO", -1, -1);
    EXPECT_EQ(ToBox(Panel("ONE")->rect.current), (Box { 200, 0, 100, 80 }));
    EXPECT_EQ(ToBox(Panel("TWO")->rect.current), (Box { 200, 0, 100, 80 }));
}

TEST_F(Layouts, APanelAtItsPlaceIsOnlyRaised)
{
    IBISapplyLayout("Main", &layouts);
    VARE_PANEL* one = Panel("ONE");
    SetWindowPos(one->window, HWND_BOTTOM, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    EmptyHistory();
    IBISapplyLayout("Main", &layouts);
    EXPECT_EQ(GetTopWindow(mainWindow), Panel("TWO")->window);
    EXPECT_EQ(GetWindow(Panel("TWO")->window, GW_HWNDNEXT), one->window);
    EXPECT_EQ(WaitingEvents(), 2); // each row is told once
}

TEST_F(Layouts, ASnapshotShowsThemAsTheyWere)
{
    IBISapplyLayout("Main", &layouts);
    IBISshowPanelAt("ONE", 0, 400, 0, 0, -1, -1, 0, 0, false, true);
    IBISclosePanelByName("TWO");
    IBIScapturePanelLayout(panelSystem.root);
    IBISapplyLayout("Fixed", &layouts);
    IBISrestorePanelLayout();
    EXPECT_EQ(Picture(), "...r");
    EXPECT_EQ(IBIScfgCurrent(&layouts)->name, "Main");
    EXPECT_STREQ(IBISgetMovablePanelName(), "ONE");
    EXPECT_STREQ(IBISgetScreenSelectorParentName(), "TWO");

    // Over the left edge it doesn't creep back.
    IBISshowPanelAt("ONE", -37, 400, 0, 0, -1, -1, 0, 0, false, true);
    IBIScapturePanelLayout(panelSystem.root);
    IBISapplyLayout("Fixed", &layouts);
    IBISrestorePanelLayout();
    EXPECT_EQ(Panel("ONE")->rect.current.left, -37);
    IBISshowPanelAt("ONE", 0, 400, 0, 0, -1, -1, 0, 0, false, true);
    IBIScapturePanelLayout(panelSystem.root);

    // Scrolled in a window of half its height, and back.
    const VARELayoutRow whole = layoutTable.rows[0];
    layoutTable.rows[0].clientHeight /= 2;
    layoutTable.rows[0].scrollY = 20;
    IBISrestorePanelLayout();
    EXPECT_EQ(Panel("ONE")->scroll.y, 20);
    layoutTable.rows[0] = whole;
    IBISrestorePanelLayout();
    EXPECT_EQ(Panel("ONE")->scroll.y, 0);
    EXPECT_EQ(Picture(), "...r");

    // Places that can't be are passed over.
    for (float width : { NAN, INFINITY, -1e30f }) {
        layoutTable.rows[0].width = width;
        IBISrestorePanelLayout();
    }
    layoutTable.rows[0].width = 1e-9F; // no pixel
    EXPECT_EQ(JudgeCapturedPanels(), CapturedPanels::damaged);
    layoutTable.rows[0] = whole;
    layoutTable.rows[0].scrollX = INT32_MIN;
    IBISrestorePanelLayout();
    EXPECT_EQ(Picture(), "...r");
}

TEST_F(Layouts, ASnapshotKeepsWhichPanelLiesOnTop)
{
    IBISapplyLayout("Main", &layouts);
    for (const char* top : { "ONE", "TWO" }) {
        BringWindowToTop(Panel(top)->window);
        IBIScapturePanelLayout(panelSystem.root);
        IBISapplyLayout("Fixed", &layouts);
        IBISrestorePanelLayout();
        EXPECT_EQ(GetTopWindow(mainWindow), Panel(top)->window);
    }
}

TEST_F(Layouts, AClickOpensAPopupAndClosesIt)
{
    IBISapplyLayout("Popups", &layouts);
    Frame();
    const Box icon { 0, 0, 100, 80 }, open { 200, 200, 400, 320 }, other { 700, 0, 100, 80 },
        otherOpen { 200, 100, 200, 160 };
    auto placeOf = [&](const char* name) { return ToBox(Panel(name)->rect.current); };
    struct Case {
        int x, y;
        Box one, two;
        const char* events;
    };
    const Case cases[] = {
        { 15, 15, open, other, "" }, // the icon is one large button
        { 250, 250, open, other, "+ONE.KEY-ONE.KEY" },
        { 322, 300, open, other, "" }, // just beside the hotspot
        { 580, 500, icon, other, "" },
        { 715, 15, icon, other, "+TWO.KEY-TWO.KEY" }, // a panel keeps its hotspots while it is closed
        { 780, 60, icon, otherOpen, "" }, { 90, 70, open, other, "" }, // one at a time
    };
    for (const Case& c : cases) {
        Click(c.x, c.y);
        EXPECT_EQ(Frames(4), c.events) << c.x;
        EXPECT_EQ(placeOf("ONE"), c.one) << c.x;
        EXPECT_EQ(placeOf("TWO"), c.two) << c.x;
    }
    // With a snapshot an open one comes back, and closes as usual.
    IBIScapturePanelLayout(panelSystem.root);
    Click(580, 500);
    IBISrestorePanelLayout();
    EXPECT_EQ(placeOf("ONE"), open);
    Layer::Advance(600);
    Click(580, 500);
    EXPECT_EQ(placeOf("ONE"), icon);

    Click(90, 70);
    IBISapplyLayout("Popups", &layouts); // closes them
    EXPECT_EQ(placeOf("ONE"), icon);
    Click(90, 70);
    Click(580, 500);
    IBISapplyLayout("Main", &layouts); // here it is no icon
    Frames(10);
    Click(40, 40);
    EXPECT_EQ(Frames(3), "+ONE.KEY-ONE.KEY");
}

TEST_F(Layouts, TheSecondPressOfADoubleClickMeetsNothingThatHasComeUp)
{
    VAREPopupPlacement& popup = layouts.layouts[3].panels[0].popup;
    popup.rect.x = popup.rect.y = popup.windowRect.x = popup.windowRect.y = 0;
    IBISapplyLayout("Popups", &layouts);
    const struct {
        int x, y, width;
        const char* events;
    } cases[] = {
        { 50, 50, 400, "" }, // opened, it has its key there
        { 50, 50, 400, "+ONE.KEY-ONE.KEY+ONE.KEY-ONE.KEY" },
        { 15, 15, 100, "" },
    };
    for (const auto& c : cases) {
        Layer::Advance(600);
        Click(c.x, c.y);
        Click(c.x, c.y);
        EXPECT_EQ(Width(Panel("ONE")->rect.current), c.width);
        EXPECT_EQ(Frames(10), c.events);
    }
}

TEST_F(Layouts, PanelsOfALayoutThatIsGoneHaveNoPopups)
{
    IBISapplyLayout("Main", &layouts);
    IBIScapturePanelLayout(panelSystem.root);
    SetText(layoutTable.layout, "Gone");
    IBISapplyLayout("Popups", &layouts);
    IBISrestorePanelLayout();
    EXPECT_EQ(Picture(), "rb..");
    Frames(10);
    Click(180, 40);
    Click(580, 150);
    EXPECT_EQ(Picture(), "rb..");
    IBIScapturePanelLayout(panelSystem.root);
    EXPECT_STREQ(layoutTable.layout, "Gone"); // for the next snapshot

    IBISapplyLayout("Popups", &layouts);
    Click(90, 70);
    EXPECT_EQ(ToBox(Panel("ONE")->rect.current), (Box { 200, 200, 400, 320 }));
}

// A display's glass counts as the panel itself, an entry only until it can be typed in.
TEST_F(Layouts, AClickOnAWindowInAPopupOpensItToo)
{
    IBISapplyLayout("Popups", &layouts);
    auto isOpen = [&](const char* name) { return Width(Panel(name)->rect.current) > 100; };
    RegisterPanelClass("GLASS", DefWindowProcA, 0);
    for (bool opens : { true, false }) {
        const VARE_PANEL& two = *Panel("TWO");
        CreateWindowExA(0, "GLASS", "", WS_CHILD | WS_VISIBLE, 40, 20, 20, 20, two.window, nullptr,
            panelSystem.instance, nullptr);
        Click(two.rect.current.left + 50, two.rect.current.top + 30);
        Layer::WaitUntilIdle();
        EXPECT_EQ(isOpen("TWO"), opens);
    }
    Click(70, 60);
    Layer::WaitUntilIdle();
    EXPECT_TRUE(isOpen("ONE"));
    Click(500, 450);
    Layer::WaitUntilIdle();
    EXPECT_TRUE(isOpen("ONE"));
    EXPECT_EQ(GetFocus(), IBISgetEditWindow("ONE", "ENTRY"));
}

TEST_F(Layouts, TheCursorTellsWhatAClickWillDo)
{
    IBISapplyLayout("Popups", &layouts);
    HINSTANCE program = GetModuleHandleA(nullptr);
    IBISinit(program, mainWindow);
    HCURSOR arrow = LoadCursorA(nullptr, IDC_ARROW), opens = LoadCursorA(program, "ZOOMIN_CURSOR"),
            closes = LoadCursorA(program, "ZOOMOUT_CURSOR"), lesson = LoadCursorA(program, "LPE_CURSOR");
    ASSERT_TRUE(opens && closes && lesson);
    auto cursorAt = [](int x, int y) {
        Layer::MoveMouse(corner.x + x, corner.y + y);
        Layer::WaitUntilIdle();
        return SetCursor(nullptr); // the one until now
    };
    EXPECT_EQ(cursorAt(15, 15), opens);
    EXPECT_EQ(cursorAt(70, 60), opens); // on its entry
    EXPECT_EQ(cursorAt(715, 15), arrow); // on a hotspot
    EXPECT_EQ(cursorAt(780, 60), opens);
    Click(15, 15);
    EXPECT_EQ(cursorAt(250, 250), arrow);
    EXPECT_EQ(cursorAt(500, 500), closes);
    IBIScursorMode = cursorLesson;
    EXPECT_EQ(cursorAt(501, 500), lesson);
    IBIScursorMode = cursorArrow;
    EXPECT_EQ(cursorAt(502, 500), arrow);
}
