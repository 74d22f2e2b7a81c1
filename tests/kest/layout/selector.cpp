// A virtual screen of two monitors.
#include "kest/layout/selector/settings.h"
#include "kest/main/core/coptions.h"
#include "tests/kest/layout/editor.h"

class Selector : public Editor {
protected:
    void LaunchStations()
    {
        Launch({ "VPT=1", "FILE_IBISCFG=stations.cfg" });
        ClickAt({ 1215, 932 }); // closes the instructor's pages
    }

    static HWND StandAlone() { return FindWindowA("Screen Selector", nullptr); }
    int Scrolled() { return GetScrollPos(MainWindow(), SB_HORZ); }

    static POINT InSelector(POINT point) { return ClientToScreen(StandAlone(), &point), point; }
};

TEST_F(Selector, TheSmallPanelSendsTheControlHeadToAMonitor)
{
    constexpr POINT first { 1020, 140 }, second { 1190, 140 };
    LaunchStations();
    Click(second.x, second.y);
    ClickAt(second); // a double click sends it once
    EXPECT_EQ(PanelAt({ 600, 900 }), Box {});
    Press(VK_F2);
    ClickAt(InSelector({ 100, 20 }));
    EXPECT_EQ(PanelAt({ 640, 480 }), (Box { 128, 342, 1024, 276 }));
    ClickAt(InSelector({ 20, 20 }));
    Press(VK_F2);
    EXPECT_FALSE(StandAlone());
    ClickAt(first);
    EXPECT_EQ(PanelAt({ 640, 900 }), (Box { 128, 684, 1024, 276 })) << "at home it has a place of its own";
    ClickAt(first);
    EXPECT_EQ(PanelAt({ 640, 900 }), Box {}) << "the same monitor again closes it";
}

TEST_F(Selector, ADialogComesAlongIntoTheView)
{
    constexpr POINT grossWeight { 220, 705 }, onKeyboard { 960, 150 };
    Launch({ "VPT=1" });
    ClickAt(grossWeight);
    const Box keyboard = PanelAt(onKeyboard);
    ASSERT_EQ(keyboard.width, 280);
    Press(VK_F2);
    ClickAt(InSelector({ 100, 20 }));
    EXPECT_EQ(Scrolled(), 1280);
    EXPECT_EQ(PanelAt(onKeyboard), keyboard);
}

TEST_F(Selector, ClickDragArrowsAndEdgeEachReachTheSecondMonitor)
{
    auto holdRight = [] {
        for (int frame = 0; frame < 20; frame++) {
            PressKey(VK_RIGHT, true);
            Advance(100);
        }
        PressKey(VK_RIGHT, false);
    };
    const std::function<void()> ways[] = {
        [] {
            ClickAt(InSelector({ 100, 20 }));
        },
        [] {
            Drag(InSelector({ 20, 20 }), InSelector({ 120, 20 }));
        },
        holdRight,
        [&] {
            ClickAt({ 1100, 500 }), holdRight();
        }, // the keyboard is elsewhere
        [] { MoveMouse(1275, 500), Advance(3500); },
    };
    LaunchStations();
    Press(VK_F2);
    for (const auto& way : ways) {
        way();
        EXPECT_EQ(Scrolled(), 1280) << &way - ways;
        EXPECT_EQ(PanelAt({ 640, 300 }), (Box { 183, 45, 914, 814 }));
        ClickAt(InSelector({ 20, 20 }));
        ASSERT_EQ(Scrolled(), 0);
    }
}

TEST_F(Selector, WithoutItNobodyStaysOnAnEmptyMonitor)
{
    Launch({ "VPT=1" });
    Press(VK_F2);
    ClickAt(InSelector({ 100, 20 }));
    EXPECT_EQ(Scrolled(), 1280);
    MoveMouse(640, 500);
    Press(VK_F2);
    EXPECT_EQ(Scrolled(), 0);
}

TEST_F(Selector, RowsAndSnapshotsArePlacesOnTheVirtualScreen)
{
    LaunchStations();
    Press(VK_F2);
    ClickAt(InSelector({ 100, 20 }));
    ClickAt({ 400, 60 });
    Press(VK_F11); // saves a snapshot
    PostMessageA(StandAlone(), WM_CLOSE, 0, 0);
    Command(commandOpen);
    Enter("stations.cfg");
    ASSERT_EQ(Scrolled(), 1280);
    ClickAt({ 700, 300 });
    EXPECT_FALSE(IsModified());
    Drag({ 700, 300 }, { 720, 300 });
    Command(commandSave);
    EXPECT_TRUE(Holds("stations.cfg", "@VARE002:MFD,1483,45,914,814\n"));

    Command(commandExit);
    Answer('Y');
    EXPECT_EQ(PanelAt({ 700, 300 }).x, 183);
    Press(VK_F2);
    ClickAt(InSelector({ 20, 20 }));
    EXPECT_EQ(PanelAt({ 700, 300 }).x, 23);
}

TEST_F(Selector, AGridScrollsButHasNothingToChoose)
{
    Launch({ "VPT=1", "NUMBEROFMONITORS=0\nNUMBEROFCOL=3\nNUMBEROFROW=2", "SCREEN1=", "SCREEN2=" });
    Press(VK_F2);
    ClickAt(InSelector({ 120, 20 }));
    EXPECT_EQ(Scrolled(), 0);
    Drag(InSelector({ 20, 20 }), InSelector({ 145, 20 }));
    EXPECT_EQ(Scrolled(), 2560);
}

TEST_F(Selector, WithoutItsOptionOrAVirtualSizeThereIsNoWindow)
{
    for (const char* setting : { "VPT=0", "VIRTUALSCREENWIDTH=-5" }) {
        Launch({ "VPT=1", "FILE_IBISCFG=stations.cfg", setting });
        Press(VK_F2);
        EXPECT_FALSE(StandAlone()) << setting;
        EXPECT_EQ(PanelAt({ 500, 300 }).x, 23);
        Quit();
    }
}

TEST(SelectorSettings, MonitorsAreReadAndLimited)
{
    const struct {
        const char* text;
        size_t monitors;
        Box last;
    } cases[] = {
        { "NUMBEROFMONITORS=2\nSCREEN1=0,0\nSCREEN2=1024,0,1280", 2, { 1024, 0, 1280, 768 } },
        { "NUMBEROFMONITORS=2\nSCREEN1=0,0", 2, {} },
        { "NUMBEROFMONITORS=1\nSCREEN1=left,99999999999,-4,high", 1, { 0, 32000, 0, 0 } },
        { "NUMBEROFMONITORS=2000000000", 256, {} },
        { "NUMBEROFMONITORS=-1\nNUMBEROFROW=2\nNUMBEROFCOL=2\nSCREEN1=5,5\nSCREEN3=9,9", 2, {} },
    };
    for (const auto& each : cases) {
        COptionFile options("test");
        options.Parse(
            std::string("[ENABLE/DISABLE]\nVPT=1\n[SCREENSELECTOR]\nWIDTH=40\n[VPT_OPTIONS]\n") + each.text);
        const SelectorSettings settings = ReadSelectorSettings(options, { 1024, 768 });
        EXPECT_EQ(settings.selectorWidth, 100);
        ASSERT_EQ(settings.monitorRects.size(), each.monitors) << each.text;
        EXPECT_EQ(ToBox(settings.monitorRects.back().ToRect()), each.last) << each.text;
    }
}
