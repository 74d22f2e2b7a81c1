// The list of layouts, its map of a virtual panel, and the miniature that pops up on such a panel.
#include "testwindows.h"

#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/navigator/virtualnavigator.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/popups.h"

class Navigator : public PanelWindows {
protected:
    static constexpr int entry = 30;
    static constexpr RECT map { 7, 7, 236, 160 }; // in a navigator of 243; its frame takes a little of that

    Navigator()
    {
        panelSettings.navigatorItemHeight = entry;
        Write("TIMTLB.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_001\n@OVERLAP_ENABLE\n@RECT_000:RED,RED,0,0,700,40\n"
            "@HOTS_000:{TBLAYO}:N,1,1,20,20,@D\n");
        Write("ONE.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001\n@OVERLAP_ENABLE\n@RECT_000:YELLOW,YELLOW,0,0,100,80\n");
        Write("BIG.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@EDIT_001\n@OVERLAP_ENABLE\n@RECT_000:BLUE,BLUE,0,0,2400,1800\n"
            "@EDIT_000:{E}:1000,800,50,20,none,1,1\n");
        LoadPanels({ "TIMTLB:0,0,700,40", "ONE:0,0,100,80", "BIG:0,0,2400,1800" },
            "@CONFIG:@CONFIG_003\n@COORDSTYLE:0,800,600\n"
            "@CONFIG000:{Small},2,0\n@VARE000:TIMTLB,0,0,700,40\n@VARE001:ONE,0,40,800,560,POPUP,0,40,50,50\n"
            "@CONFIG001:{Secret},0,0,SCALE,INVISIBLE\n"
            "@CONFIG002:{Large},2,1\n@VARE000:ONE,0,0,10,10\n@VARE001:BIG,0,0,2400,1800,VIRTUAL,0,40,800,560,"
            "0,0,1,1\n");
        IBISapplyLayout("Small", &layouts);
        Layer::MoveMouse(400, 300); // away from the edges
    }

    void Show(bool withMap)
    {
        IBISsetNavigatorStyle(withMap);
        ASSERT_EQ(IBISshowNavigator(navigatorAtItsPlace), 1);
        Frame();
    }

    static POINT OnScreen(HWND window, POINT point)
    {
        ClientToScreen(window, &point);
        return point;
    }

    static void ClickIn(HWND window, POINT at)
    {
        at = OnScreen(window, at);
        Layer::Click(at.x, at.y);
        Layer::Advance(1000); // the next one is no double click
        Frames(3);
    }

    static void MoveIn(HWND window, POINT to, std::optional<bool> press = {})
    {
        to = OnScreen(window, to);
        Layer::MoveMouse(to.x, to.y);
        if (press)
            Layer::PressButton(VK_LBUTTON, *press);
        Layer::WaitUntilIdle();
    }

    static void Choose(int number)
    {
        ClickIn(GetDlgItem(layoutNavigator.window, 100), { 50, number * entry + 15 });
    }

    enum Button { collapse = 19, zoomIn = 165, zoomOut = 192, lock = 219 };
    static void Press(Button button) { ClickIn(layoutNavigator.window, { button, map.bottom + 12 }); }

    static Box Place() { return ToBox(WindowInMainWindow(layoutNavigator.window)); }
};

TEST_F(Navigator, ListsTheVisibleLayoutsAndAClickSwitches)
{
    Show(false);
    EXPECT_EQ(Place(), (Box { 700 - 243, 40, 243, 2 * entry })); // below the end of the toolbar
    Click(100, 300);
    EXPECT_FALSE(layouts.layouts[0].panels[1].popup.editPopup); // pop-ups rest meanwhile

    VARE_CONFIG ofALesson;
    panelSystem.config = &ofALesson;
    Choose(1);
    EXPECT_EQ(Shown(600, 60), blue);
    EXPECT_FALSE(IsNavigatorShown());
    EXPECT_EQ(panelSystem.config, &layouts);

    // It comes back on top, even from outside the main window, and knows what has been applied meanwhile.
    IBISapplyLayout("Small", &layouts);
    layoutNavigator.position = { 900, 100 };
    Show(false);
    EXPECT_EQ(Place().x, 800 - 243);
    EXPECT_EQ(Shown(600, 41), RGB(192, 192, 192));
    EXPECT_EQ(SendMessageA(GetDlgItem(layoutNavigator.window, 100), LB_GETCURSEL, 0, 0), 0);
    const POINT entryShown = OnScreen(GetDlgItem(layoutNavigator.window, 100), { 50, 15 });
    Layer::Click(entryShown.x, entryShown.y);
    EXPECT_FALSE(IsNavigatorShown());
    Layer::Click(entryShown.x, entryShown.y); // a double click, and not for what lies below
    EXPECT_EQ(Frames(5), "");

    Show(false);
    layoutNavigator.showRequested = false;
    Frame();
    EXPECT_FALSE(IsNavigatorShown());
    Layer::MoveMouse(corner.x + 700, corner.y + 580);
    IBISshowNavigator(navigatorAtPointer);
    EXPECT_EQ(Place(), (Box { 700 - 243, 580 - 2 * entry, 243, 2 * entry }));
}

TEST_F(Navigator, OpensAboveAToolbarAtTheLowerEdge)
{
    IBISshowPanelAt("TIMTLB", 0, 560, 700, 40, -1, -1, 0, 0, false, true);
    Show(false);
    EXPECT_EQ(Place(), (Box { 700 - 243, 560 - 2 * entry, 243, 2 * entry }));
}

TEST_F(Navigator, AVirtualPanelIsShownAsItsRowSaysAndZoomsBack)
{
    VARE_LAYOUTPANEL& row = layouts.layouts[2].panels[1];
    layouts.designSizes = { { 800, 600 } };
    row.viewportX = 300;
    row.scaleX = row.scaleY = 0.5;
    const VARE_PANEL& big = *Panel("BIG");
    for (int time = 0; time < 2; time++) {
        Show(false);
        Choose(1);
        EXPECT_EQ(big.scaleX, 0.5);
        EXPECT_EQ(big.scroll.x, 300);
        Show(false);
        Choose(0);
    }
    // Halved it fits its window, and stays a panel that can be zoomed.
    row.windowRect = row.rect;
    row.windowRect.width = row.windowRect.height = 1.6F;
    IBISsetScreenSize(1600, 1200);
    Show(false);
    Choose(1);
    EXPECT_TRUE(big.isVirtual);
    EXPECT_EQ(big.scroll.x, 0);
}

TEST_F(Navigator, ItsMapScrollsThePanelWithItsControls)
{
    Show(true);
    HWND window = layoutNavigator.window;
    VARE_PANEL& big = *Panel("BIG");
    EXPECT_EQ(::Shown(window, 200, 140), blue);

    ClickIn(window, { 120, 82 }); // shows its layout
    EXPECT_TRUE(big.isVisible && IsNavigatorShown());
    EXPECT_NEAR(big.scroll.x, 800, 40);
    EXPECT_NEAR(big.scroll.y, 620, 40);
    EXPECT_EQ(WindowInMainWindow(big.edits[0].window).left, 1000 - big.scroll.x);

    const POINT before = big.scroll;
    MoveIn(window, { 120, 82 }, true);
    MoveIn(window, { 400, -20 });
    EXPECT_EQ(big.scroll.x, before.x);
    MoveIn(window, { 400, -20 }, false);
    EXPECT_EQ(big.scroll.x, 1600);
    EXPECT_EQ(big.scroll.y, 0);
}

TEST_F(Navigator, ItsButtonsZoomOutAndInAgainAndKeepItOpen)
{
    Show(true);
    const VARE_PANEL& big = *Panel("BIG");
    const int collapsed = Place().height;
    Press(collapse);
    EXPECT_EQ(Place().height, collapsed + 2 * entry + 10);
    Press(lock);
    Choose(1);

    // While another layout is shown only the map zooms; the panel follows when it is chosen.
    for (auto [button, scale] : { std::pair(zoomOut, 0.5), std::pair(zoomIn, 1.0) }) {
        Choose(0);
        Press(button);
        EXPECT_NE(big.scaleX, scale);
        Choose(1);
        EXPECT_EQ(big.scaleX, scale);
        EXPECT_TRUE(IsNavigatorShown());
    }
    for (auto [button, scale] :
        { std::pair(zoomIn, 1.0), { zoomOut, 0.5 }, { zoomOut, 0.5 }, { zoomIn, 1.0 } }) {
        Press(button);
        EXPECT_EQ(big.scaleX, scale);
    }
    Press(lock);
    Choose(0);
    EXPECT_FALSE(IsNavigatorShown());
}

TEST_F(Navigator, WithoutAVirtualPanelOrAnyLayoutItsMapDoesNothing)
{
    layouts.layouts.clear();
    Show(true);
    ClickIn(layoutNavigator.window, { 8, 8 });
    Press(zoomOut);
    EXPECT_EQ(::Shown(layoutNavigator.window, 200, 140), RGB(192, 192, 192));
    SendMessageA(layoutNavigator.window, WM_CLOSE, 0, 0);
    EXPECT_FALSE(IsNavigatorShown() || layoutNavigator.showRequested);
}

TEST_F(Navigator, AVirtualPanelsOwnScrollsItLiveAndCloses)
{
    SendMessageA(Panel("ONE")->window, WM_COMMAND, 100, 0);
    EXPECT_FALSE(virtualNavigator.window);
    IBISapplyLayout("Large", &layouts);
    const VARE_PANEL& big = *Panel("BIG");
    auto open = [&] {
        SendMessageA(big.window, WM_COMMAND, 100, 0);
        return virtualNavigator.window;
    };
    HWND window = open();
    ASSERT_TRUE(window);
    EXPECT_TRUE(IsInside(virtualNavigator.view, PointerIn(window)));
    MoveIn(window, { 20, 20 }, true);
    MoveIn(window, { 51, 20 });
    EXPECT_NEAR(big.scroll.x, 400, 10);
    MoveIn(window, { -30, 20 }, false);
    EXPECT_EQ(big.scroll.x, 0);
    EXPECT_FALSE(IsWindow(window));

    ClickIn(open(), { 93, 93 }); // beside the frame
    EXPECT_NEAR(big.scroll.x, 800, 20);
    EXPECT_NEAR(big.scroll.y, 620, 20);

    open();
    IBISclosePanelByName("BIG", true);
    EXPECT_FALSE(virtualNavigator.window);
}
