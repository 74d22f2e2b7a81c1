// Panels in their windows: shown, clicked, dragged, scrolled, zoomed, closed.
#include "testwindows.h"

#include "kest/main/windows/vare/windows/scrolling.h"

class Windows : public PanelWindows {
protected:
    Windows()
    {
        Write("ONE.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_002:@HOTS_002:@ELEM_001\n@OVERLAP_ENABLE\n"
            "@RECT_000:RED,RED,0,0,100,80\n@RECT_001:YELLOW,YELLOW,50,40,10,10\n"
            "@HOTS_000:{A}{}{65}:N,10,10,20,20,@D,@D,@D\n@HOTS_001:{KNOB}{}{-37}:R01N,60,10,20,20,@D,@D,@D\n"
            "@ELEM_000:{LAMP}:N,0,0,@RECT_001\n");
        Write("TWO.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_001\n@OVERLAP_ENABLE\n@RECT_000:BLUE,BLUE,0,0,100,80\n"
            "@HOTS_000:{B}{}{65}:N,10,10,20,20,@D,@D,@D\n");
    }
};

TEST_F(Windows, APanelIsShownClosedAndShownAgain)
{
    LoadPanels({ "ONE:0,0,100,80" });
    VARE_PANEL* one = IBISshowPanelAt("one", 200, 100, 0, 0, -1, -1, 0, 0, false, true);
    ASSERT_EQ(one, Panel("ONE"));
    EXPECT_EQ(Shown(200, 100), red);
    EXPECT_EQ(Shown(299, 179), red);
    EXPECT_EQ(Shown(300, 180), ground);
    EXPECT_EQ(Shown(251, 141), yellow);
    HWND window = one->window;

    EXPECT_TRUE(IBISclosePanelByName("ONE"));
    EXPECT_EQ(Shown(200, 100), ground);
    IBISshowPanelAt("ONE", 0, 0, 200, 160, -1, -1, 0, 0, false, true);
    EXPECT_EQ(one->window, window);
    EXPECT_EQ(Shown(199, 159), red);
    EXPECT_EQ(Shown(110, 90), yellow); // all that it carries follows its size

    EXPECT_TRUE(IBISclosePanelByName("ONE", true));
    EXPECT_FALSE(IsWindow(window));
    EXPECT_TRUE(IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true));
    EXPECT_EQ(Shown(199, 159), red);
    EXPECT_FALSE(IBISshowPanelAt("ONE", 0, 0, -1, 0, -1, -1, 0, 0, false, true));
    EXPECT_FALSE(IBISshowPanelAt("NOBODY", 0, 0, 1, 1, -1, -1, 0, 0, false, true));
}

TEST_F(Windows, TellWhereAPanelStands)
{
    LoadPanels({ "ONE:0,0,100,80" });
    int x = 1, y = 2, width, height;
    EXPECT_EQ(IBISgetPanelRect("NOBODY", &x, &y, &width, &height, nullptr, nullptr, nullptr, nullptr), 1);
    EXPECT_EQ(IBISgetPanelRect("ONE", &x, &y, &width, &height, nullptr, nullptr, nullptr, nullptr), 0);
    EXPECT_EQ((Box { x, y, width, height }), (Box { 1, 2, -3000, -3000 })); // no window yet

    IBIScenterPanel("ONE", 100, 100, 301, 200);
    double scale;
    EXPECT_EQ(IBISgetPanelRect("ONE", &x, &y, &width, &height, nullptr, nullptr, &scale, nullptr), 0);
    EXPECT_EQ((Box { x, y, width, height }), (Box { 200, 160, 100, 80 }));
    EXPECT_EQ(scale, 1);
    int isOnScreen = 0;
    EXPECT_EQ(IBISgetPanelPlacement("ONE,TWO", &x, &y, nullptr, nullptr, &isOnScreen), Panel("ONE")->window);
    EXPECT_TRUE(isOnScreen);
    EXPECT_FALSE(IBISgetPanelPlacement("TWO,ONE", &x, &y, nullptr, nullptr, &isOnScreen));
}

TEST_F(Windows, ClicksBecomeEventsFrameByFrame)
{
    LoadPanels({ "ONE:0,0,100,80", "TWO:0,0,100,80" });
    IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    IBISshowPanelAt("TWO", 200, 100, 0, 0, -1, -1, 0, 0, false, true);
    Frame();
    Click(215, 115);
    EXPECT_EQ(Frame(), ""); // the way there
    EXPECT_EQ(Frame(), "+TWO.B");
    EXPECT_EQ(Frame(), "-TWO.B");
    EXPECT_EQ(Frame(), "");

    // Held down, a knob turns on; let go anywhere, it stops.
    Layer::MoveMouse(corner.x + 65, corner.y + 15);
    Layer::PressButton(VK_LBUTTON, true);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Frames(2), "+ONE.KNOB");
    std::string later = Frames(20);
    EXPECT_TRUE(later.starts_with("+ONE.KNOB+ONE.KNOB")) << later;
    Layer::MoveMouse(5, 5);
    Layer::PressButton(VK_LBUTTON, false);
    Layer::WaitUntilIdle();
    later = Frames(20);
    EXPECT_TRUE(later.ends_with("-ONE.KNOB")) << later;
}

TEST_F(Windows, APanelThatGoesLetsGoOfWhatIsHeld)
{
    LoadPanels({ "ONE:0,0,100,80" });
    for (bool destroy : { false, true }) {
        IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
        Layer::MoveMouse(corner.x + 65, corner.y + 15);
        Layer::PressButton(VK_LBUTTON, true);
        Layer::WaitUntilIdle();
        EXPECT_TRUE(Frames(20).ends_with("+ONE.KNOB+ONE.KNOB"));
        IBISclosePanelByName("ONE", destroy);
        Layer::WaitUntilIdle();
        EXPECT_EQ(Frames(20), "-ONE.KNOB") << destroy;
        Layer::PressButton(VK_LBUTTON, false); // over nothing
        Layer::WaitUntilIdle();
        EXPECT_EQ(Frames(20), "");
    }
}

TEST_F(Windows, ABusyMouseLosesWholeClicks)
{
    LoadPanels({ "ONE:0,0,100,80" });
    HWND window = IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true)->window;
    struct Case {
        std::vector<UINT> messages;
        const char* kinds; // that wait then: move, down, up
    };
    constexpr UINT move = WM_MOUSEMOVE, down = WM_LBUTTONDOWN, up = WM_LBUTTONUP, twice = WM_LBUTTONDBLCLK;
    const Case cases[] = {
        { { move, move }, "m" },
        { { move, move, down, move, up }, "mdu" }, // none waits behind a press
        { { move, up, move }, "mu" }, // it keeps its place
        { { down, up, down, up, down, up, down, up }, "dududu" },
        { { move, down, up, down, up, down, up }, "dududu" }, // the move gives way
        { { up, down, up, down, up, down, up }, "ududu" }, // no room for the last release
        { { down, up, twice, up }, "dudu" },
        { { down, up, down, up, down, twice }, "dudud" },
    };
    for (const Case& c : cases) {
        EmptyMouseQueue();
        for (UINT message : c.messages)
            SendMessageA(window, message, 0, MAKELPARAM(3, 4));
        std::string kinds;
        VARE_MOUSEEVENT event;
        while (TakeMouseEvent(&event))
            kinds += "mdu"[int(event.kind)];
        EXPECT_EQ(kinds, c.kinds);
    }
}

TEST_F(Windows, ASwitchTakesOnePressOfADoubleClick)
{
    const std::string keys
        = "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_002\n@RECT_000:RED,RED,0,0,100,80\n"
          "@HOTS_000:{TBFLFZ}:N,10,10,20,20,@D,@D\n@HOTS_001:{SPEED}:N,60,10,20,20,@D,@D\n";
    Write("BAR.ibs", keys);
    Write("TIMALFARM.ibs", keys);
    LoadPanels({ "BAR:0,0,100,80", "TIMALFARM:0,0,100,80" });
    const struct {
        const char* panel;
        int x;
        const char* events;
    } cases[] = {
        { "BAR", 15, "+BAR.TBFLFZ-BAR.TBFLFZ" }, { "BAR", 65, "+BAR.SPEED-BAR.SPEED+BAR.SPEED-BAR.SPEED" },
        { "TIMALFARM", 65, "+TIMALFARM.SPEED-TIMALFARM.SPEED" }, // the instructor's tick
    };
    for (const auto& [panel, x, events] : cases) {
        IBISshowPanelAt(panel, 0, 0, 0, 0, -1, -1, 0, 0, false, true);
        Layer::Advance(600);
        Click(x, 15);
        Click(x, 15);
        EXPECT_EQ(Frames(10), events);
    }
}

TEST_F(Windows, TheSecondPressOfADoubleClickIsNotForThePanelBelowOneThatHasClosed)
{
    LoadPanels({ "ONE:0,0,100,80", "TWO:0,0,100,80" });
    for (const char* name : { "ONE", "TWO" })
        IBISshowPanelAt(name, 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    Click(15, 15);
    EXPECT_EQ(Frames(5), "+TWO.B-TWO.B");
    IBISclosePanelByName("TWO");
    Click(15, 15);
    EXPECT_EQ(Frames(5), "");
    Layer::Advance(600);
    Click(15, 15);
    Click(15, 15);
    EXPECT_EQ(Frames(5), "+ONE.A-ONE.A+ONE.A-ONE.A");
}

TEST_F(Windows, KeysPressTheFirstHotspotThatListsThem)
{
    LoadPanels({ "ONE:0,0,100,80", "TWO:0,0,100,80" });
    IBISshowPanelAt("TWO", 200, 100, 0, 0, -1, -1, 0, 0, false, true);
    SetFocus(mainWindow);
    Layer::TypeKey('A');
    EXPECT_EQ(Frame(), "+TWO.B-TWO.B"); // the first panel isn't shown
    IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    Layer::TypeKey('A');
    EXPECT_EQ(Frame(), "+ONE.A-ONE.A");
    EXPECT_EQ(panelWindows.keyCode, 'A');
    Layer::TypeKey(VK_LEFT); // an extended key
    EXPECT_EQ(Frame(), "+ONE.KNOB-ONE.KNOB");
    IBISsetModalPanel("OTHER", true);
    Layer::TypeKey('A');
    IBISsetModalPanel("OTHER", false);
    EXPECT_EQ(Frame(), "");
}

TEST_F(Windows, AFloatingPanelIsDraggedSizedAndClosedByTheUser)
{
    LoadPanels({ "ONE:0,0,100,80" });
    VARE_PANEL* one = IBISshowFloatingPanel("ONE", 100, 100, 0, 0, -1, -1, 0, 0, false, true);
    auto drag = [&](POINT from, POINT to) {
        Layer::MoveMouse(corner.x + from.x, corner.y + from.y);
        Layer::PressButton(VK_LBUTTON, true);
        Layer::MoveMouse(corner.x + to.x, corner.y + to.y);
        Layer::PressButton(VK_LBUTTON, false);
        Layer::WaitUntilIdle();
    };
    drag({ 120, 120 }, { 220, 170 }); // even on a hotspot
    EXPECT_EQ(one->placement, (Box { 200, 150, 100, 80 }));
    EXPECT_EQ(Shown(200, 150), red);
    EXPECT_EQ(Frame(), "");

    // Its border follows the mouse, then closes around the panel, which keeps its proportions.
    drag({ 301, 190 }, { 501, 190 });
    EXPECT_EQ(ToBox(one->rect.current), (Box { 200, 150, 100, 80 }));
    drag({ 302, 232 }, { 402, 432 });
    EXPECT_EQ(one->placement, (Box { 200, 150, 200, 160 }));
    EXPECT_EQ(Shown(310, 240), yellow);

    Layer::MoveMouse(corner.x + 250, corner.y + 200);
    Layer::PressButton(VK_RBUTTON, true);
    Layer::PressButton(VK_RBUTTON, false);
    EXPECT_EQ(Shown(250, 200), ground);
    EXPECT_FALSE(one->window);
    IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    EXPECT_EQ(Shown(0, 0), red);
}

TEST_F(Windows, ALargePanelIsScrolledAndZoomed)
{
    LoadPanels({ "ONE:0,0,100,80" });
    VARE_PANEL* one = IBISshowPanelInRect("ONE", 0, 0, 1000, 800, 0, 0, 400, 400);
    ASSERT_TRUE(one->isVirtual);
    EXPECT_EQ(Shown(399, 399), red);
    EXPECT_EQ(Shown(400, 399), ground);

    struct Case {
        UINT message;
        int request, x, y;
    };
    const Case cases[] = {
        { WM_HSCROLL, SB_LINERIGHT, 40, 0 },
        { WM_HSCROLL, SB_PAGERIGHT, 240, 0 },
        { WM_HSCROLL, SB_PAGERIGHT, 440, 0 },
        { WM_HSCROLL, SB_PAGERIGHT, 600, 0 },
        { WM_HSCROLL, SB_LINERIGHT, 600, 0 },
        { WM_VSCROLL, SB_PAGEDOWN, 600, 200 },
        { WM_VSCROLL, MAKELONG(SB_THUMBTRACK, 300), 600, 300 },
        { WM_VSCROLL, SB_PAGEUP, 600, 100 },
        { WM_VSCROLL, SB_PAGEUP, 600, 0 },
        { WM_HSCROLL, SB_ENDSCROLL, 600, 0 },
    };
    for (const Case& c : cases) {
        SendMessageA(one->window, c.message, WPARAM(c.request), 0);
        EXPECT_EQ(one->scroll.x, c.x) << c.request;
        EXPECT_EQ(one->scroll.y, c.y) << c.request;
    }

    // At 500 to 600, 400 to 500 the lamp begins.
    IBISsetScrollState(one, 450, 350, 400, 400, false);
    IBISredrawPanel(one);
    EXPECT_EQ(Shown(49, 49), red);
    EXPECT_EQ(Shown(50, 50), yellow);

    // The wheel away from the user shows twice as much, towards him as before, about the pointer.
    Layer::MoveMouse(corner.x + 150, corner.y + 50);
    IBISwheelZoom(1);
    Frame();
    EXPECT_FALSE(one->isHalved);
    IBISwheelZoom(0);
    IBISwheelZoom(0);
    Frame();
    EXPECT_TRUE(one->isHalved);
    EXPECT_EQ(ToBox(one->rect.current), (Box { 0, 0, 500, 400 }));
    EXPECT_EQ(one->scroll.x, 100);
    EXPECT_EQ(one->scroll.y, 0);
    EXPECT_EQ(Shown(150, 200), yellow);
    IBISwheelZoom(1);
    Frame();
    EXPECT_EQ(ToBox(one->rect.current), (Box { 0, 0, 1000, 800 }));
}

TEST_F(Windows, TheRightButtonPressesNothingOnALargePanel)
{
    LoadPanels({ "ONE:0,0,100,80" });
    HWND window = IBISshowPanelInRect("ONE", 0, 0, 1000, 800, 0, 0, 400, 400)->window;
    auto click = [&](std::initializer_list<UINT> messages) {
        for (UINT message : messages)
            SendMessageA(window, message, 0, MAKELPARAM(150, 150));
        return Frames(10);
    };
    EXPECT_EQ(click({ WM_LBUTTONDOWN, WM_LBUTTONUP }), "+ONE.A-ONE.A");
    EXPECT_EQ(click({ WM_RBUTTONDOWN, WM_RBUTTONUP, WM_RBUTTONDBLCLK, WM_RBUTTONUP }), "");
}

TEST_F(Windows, ThePointerAtTheEdgeScrolls)
{
    LoadPanels({ "ONE:0,0,100,80" });
    VARE_PANEL* one = IBISshowPanelInRect("ONE", 0, 0, 2000, 800, 0, 0, 800, 600);
    struct Case {
        int x, y; // of the pointer
        int scrollX, scrollY;
    };
    const Case cases[] = {
        { 1, 300, 0, 0 }, // nothing further left
        { 799, 300, 125, 0 },
        { 781, 300, 137, 0 },
        { 780, 300, 137, 0 },
        { 799, 598, 262, 83 },
        { 900, 300, 262, 83 }, // outside
        { 400, 599, 262, 200 }, // the end
        { 1, 300, 137, 200 },
    };
    for (const Case& c : cases) {
        Layer::MoveMouse(corner.x + c.x, corner.y + c.y);
        Layer::WaitUntilIdle();
        IBISautoScroll(one);
        EXPECT_EQ(one->scroll.x, c.scrollX) << c.x;
        EXPECT_EQ(one->scroll.y, c.scrollY) << c.y;
    }
    // What was scrolled and what was painted fit together: the lamp begins at 1000, 400.
    one->scroll = { 250, 0 };
    IBISredrawPanel(one);
    for (int pointer : { 799, 799 }) {
        Layer::MoveMouse(corner.x + pointer, corner.y + 300);
        Layer::WaitUntilIdle();
        IBISautoScroll(one);
    }
    EXPECT_EQ(one->scroll.x, 500);
    EXPECT_EQ(Shown(499, 450), red);
    EXPECT_EQ(Shown(500, 450), yellow);
}

TEST_F(Windows, WhileLayoutsAreEditedPanelsAreChosenAndDragged)
{
    LoadPanels({ "ONE:0,0,100,80", "TWO:0,0,100,80" });
    IBISshowPanelAt("ONE", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    VARE_PANEL* two = IBISshowPanelAt("TWO", 200, 100, 0, 0, -1, -1, 0, 0, false, true);
    Click(250, 150);
    EXPECT_FALSE(IBISgetEditModePanel());
    Frames(10);
    IBISsetEditMode(true);
    Click(15, 15);
    EXPECT_EQ(IBISgetEditModePanel(), Panel("ONE"));
    EXPECT_FALSE(windowSignals.doubleClick);
    Click(15, 15);
    EXPECT_TRUE(windowSignals.doubleClick);
    EXPECT_EQ(Frames(10), "") << "the key below the pointer isn't pressed";

    // Pressed, the panel gets a frame and goes on with the mouse that holds it.
    Layer::MoveMouse(corner.x + 250, corner.y + 150);
    Layer::PressButton(VK_LBUTTON, true);
    Layer::WaitUntilIdle();
    EXPECT_EQ(IBISgetEditModePanel(), two);
    Later([] {
        Layer::MoveMouse(corner.x + 260, corner.y + 170);
        Layer::PressButton(VK_LBUTTON, false);
    });
    IBISshowFloatingPanel("TWO", 200, 100, 0, 0, -1, -1, 0, 0, false, true);
    EXPECT_EQ(two->placement, (Box { 210, 120, 100, 80 }));

    // It settles where it was left.
    IBISshowPanelAt("TWO", 210, 120, 100, 80, -1, -1, 0, 0, false, true);
    EXPECT_EQ(Shown(210, 120), blue);
    EXPECT_EQ(Shown(209, 119), ground);
    IBISsetEditMode(false);
}

TEST_F(Windows, AGroupShowsItsPanelsWithinItself)
{
    Write("GROUP.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_001\n@RECT_000:YELLOW,YELLOW,0,0,400,200\n"
        "@VARE_000:TWO.ibs,{INNER}200,100,100,80\n");
    Write("SMALL.ibs",
        "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_001\n@RECT_000:YELLOW,YELLOW,0,0,121,61\n"
        "@VARE_000:TWO.ibs,{LITTLE}0,0,20,20\n");
    LoadPanels({ "GROUP:0,0,400,200", "SMALL:0,0,121,61" });
    VARE_PANEL* group = Panel("GROUP");
    struct Case {
        double scaleX, scaleY;
        int width, seen; // of its window, which is no larger than the group
        POINT inner; // where the panel within it begins
    };
    const Case cases[] = {
        { 0.5, 0.5, 400, 200, { 100, 50 } }, { 0.5, 0.6, 400, 400, { 200, 100 } }, // either half or whole
        { 1, 1, 300, 300, { 200, 100 } }, // a part of it
    };
    for (const Case& c : cases) {
        IBISshowPanelAt("GROUP", 10, 20, c.width, 200, -1, -1, c.scaleX, c.scaleY, false, true);
        EXPECT_EQ(group->isHalved, c.seen == 200);
        EXPECT_EQ(Shown(10 + c.seen - 1, 25), yellow) << c.seen;
        EXPECT_EQ(Shown(10 + c.seen, 25), ground) << c.seen;
        int x = 10 + c.inner.x, y = 20 + c.inner.y;
        EXPECT_EQ(Shown(x - 1, y), yellow) << c.seen;
        EXPECT_EQ(Shown(x, y), blue) << c.seen;
        Click(x + 12, y + 12);
        EXPECT_EQ(Frames(3), "+INNER.B-INNER.B") << c.seen;
    }
    EXPECT_TRUE(group->isVirtual);

    // Half of an odd number of pixels was rounded.
    EXPECT_TRUE(
        IBISshowPanelAt("SMALL", 500, 20, 60, 30, -1, -1, 60 / 121.0, 30 / 61.0, false, true)->isHalved);

    // Halved it fits: nothing is left to scroll, and what others put on its panels stands on them.
    for (int i = 0; i < 2; i++)
        IBISshowPanelAt("GROUP", 10, 20, 400, 200, 60, 30, 0.5, 0.5, false, true);
    int x = 0, y = 0;
    IBISgetPanelPlacement("INNER", &x, &y, nullptr, nullptr, nullptr);
    EXPECT_EQ(Shown(10 + x, 20 + y), blue);
    EXPECT_EQ(Shown(10 + x - 1, 20 + y), yellow);
}
