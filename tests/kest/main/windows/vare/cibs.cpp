// The panel module between the other modules: what they ask for, and what it answers.
#include "testwindows.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/bulkconversion.h"
#include "kest/main/windows/vare/core/cibs.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "tests/programfolder.h"

static CRtx executive; // modules register with it

class PanelModule : public PanelWindows, protected CIBSReceiver {
protected:
    PanelModule()
        : CIBSReceiver(nullptr)
        , module("CIBS@test")
    {
        Write("bar.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_002\n@RECT_000:RED,RED,0,0,100,80\n"
            "@HOTS_000:{GO}:N,10,10,20,20,@D\n@HOTS_001:{STOP}:N,40,10,20,20,@D\n");
        Write("top.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_002\n@RECT_000:RED,RED,0,0,800,600\n"
            "@VARE_000:bar.ibs,{TIMTLB/Toolbar}0,0,100,80\n@VARE_001:bar.ibs,{KEYS}0,0,100,80\n");
        OptionsDat = COptionFile("options.dat");
        SharedData.GLPN = &lesson;
        SharedData.GLAYOUT = &editor;
        SharedData.GRTX = &isInitialising;
        SharedData.GAPP = &application;
        application.mainWindow = mainWindow;
        application.windowWidth = 1280;
        application.windowHeight = 960;
    }

    ~PanelModule() override { module.Run(RtxMode::Shutdown, 0); }

    bool Start(const std::string& options, const std::string& panels = "")
    {
        OptionsDat.Parse("[DIRECTORY]\nPATH_IBS=" + (panels.empty() ? folder : panels) + "\n" + options);
        isInitialising = true;
        module.PreRun();
        bool started = module.Run(RtxMode::Initialise, 0);
        isInitialising = false;
        return started;
    }

    std::string Frame()
    {
        log.clear();
        module.PreRun();
        module.Run(RtxMode::Step, 0.1);
        return log;
    }

    bool OnHotspot(const char* hotspot) override
    {
        log += std::string("+") + hotspot + " on " + module.published.currentEvent->panelName + ";";
        return true;
    }

    bool OnRelease(const char* hotspot) override
    {
        log += std::string("-") + hotspot + ";";
        return true;
    }

    AppInterface application;
    LessonInterface lesson;
    LayoutEditorInterface editor;
    std::atomic<bool> isInitialising = false;
    CIBS module;
    std::string log;
};

TEST_F(PanelModule, StartsWithItsPanelsOrSaysWhyNot)
{
    EXPECT_FALSE(Start("[FILE]\nFILE_IBS=missing.ibs\n"));
    EXPECT_TRUE(Messages().ends_with("IBISload failed\n"));
    OptionsDat = COptionFile("options.dat");
    EXPECT_FALSE(Start("[FILE]\nFILE_IBISCFG=top.cfg\n"));
    EXPECT_TRUE(Messages().ends_with("IBISload failed\n"));
    OptionsDat = COptionFile("options.dat");
    EXPECT_TRUE(Start("[FILE]\nFILE_IBS=\n")); // who wants none flies without panels
    Frame();
    OptionsDat = COptionFile("options.dat");
    EXPECT_TRUE(Start("[FILE]\nFILE_IBS=TOP.ibs\n"));
    Frame();
    ASSERT_EQ(module.published.panels.size(), 3u);
    EXPECT_EQ(module.published.panels[1].name, "TIMTLB");
    EXPECT_EQ(module.published.panels[1].caption, "Toolbar");
    EXPECT_EQ(module.published.panels[1].sizes[0].cx, 100);
}

TEST_F(PanelModule, AnswersTheLesson)
{
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\n"));
    lesson.panelName = "keys";
    lesson.publishHotspots = lesson.pressHotspots = true;
    lesson.hotspotsToPress = { { "KEYS", "STOP", true }, { "NOBODY", "STOP", true } };
    Frame();
    EXPECT_TRUE(module.published.hotspotsPublished);
    ASSERT_EQ(module.published.hotspots.size(), 2u);
    EXPECT_FALSE(module.published.hotspots[0].locked);
    EXPECT_TRUE(module.published.hotspots[1].locked);

    lesson = {};
    lesson.dimRequest = true;
    lesson.dimPanels = { "KEYS" };
    lesson.dimPercent = 30;
    Frame();
    EXPECT_EQ(IBISfindPanel(panelSystem.root, "KEYS")->dimPercent, 30);
    EXPECT_EQ(IBISfindPanel(panelSystem.root, "TIMTLB")->dimPercent, 0);
    EXPECT_FALSE(module.published.hotspotsPublished);
}

TEST_F(PanelModule, ShowsLayoutsInTheNearerOfTheirSizes)
{
    struct Case {
        SIZE window, layouts;
    };
    const Case cases[] = {
        { { 1280, 960 }, { 1280, 960 } }, { { 1024, 768 }, { 1024, 768 } }, { { 1272, 997 }, { 1280, 960 } },
        { { 1092, 793 }, { 1024, 768 } }, { { 300, 200 }, { 300, 200 } }, // neither is near
    };
    for (const Case& c : cases) {
        SetWindowPos(mainWindow, nullptr, 0, 0, c.window.cx, c.window.cy, SWP_NOZORDER);
        application.windowWidth = c.window.cx;
        application.windowHeight = c.window.cy;
        ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\n"));
        EXPECT_EQ(module.published.designWidth, c.layouts.cx) << c.window.cx;
        EXPECT_EQ(module.published.designHeight, c.layouts.cy) << c.window.cx;
        EXPECT_EQ(panelSystem.screenWidth, c.layouts.cx);
        module.Run(RtxMode::Shutdown, 0);
    }
}

TEST_F(PanelModule, ShowsAfterAHoldWhatWasAskedForMeanwhile)
{
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\n"));
    lesson.hold = lesson.showPanel = true;
    lesson.panelName = "KEYS";
    Frame();
    HWND window = IBISfindPanel(panelSystem.root, "KEYS")->window;
    EXPECT_FALSE(IsWindowVisible(window));
    lesson = {};
    Frame();
    EXPECT_TRUE(IsWindowVisible(window));
}

TEST_F(PanelModule, KeepsItsLayoutsWhenOthersCannotBeRead)
{
    Write("top.cfg", "@QXVIBISv1.0\n@CONFIG:@CONFIG_001\n@CONFIG000:{Main},0,0\n");
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\nFILE_IBISCFG=top.cfg\n"));
    lesson.loadConfiguration = true;
    lesson.configurationFile = "missing.cfg";
    Frame();
    EXPECT_TRUE(Messages().ends_with("Unable to open missing.cfg\n"));
    ASSERT_TRUE(IBIScfgCurrent(nullptr));
    EXPECT_EQ(IBIScfgCurrent(nullptr)->name, "Main");
}

TEST_F(PanelModule, KeepsItsOwnLayoutsBesideThoseOfALesson)
{
    const std::string start = "@QXVIBISv1.0\n@CONFIG:@CONFIG_001\n@COORDSTYLE:0,1024,768\n";
    Write("top.cfg", start + "@CONFIG000:{IOS},1,0\n@VARE000:TIMTLB,0,0,100,80\n");
    Write("lesson.cfg", start + "@CONFIG000:{Lesson},1,0\n@VARE000:KEYS,200,0,100,80\n");
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\nFILE_IBISCFG=top.cfg\n"));
    lesson.loadConfiguration = true;
    lesson.configurationFile = "lesson.cfg";
    Frame();
    EXPECT_TRUE(IBISshowLayoutPanel("IOS", "TIMTLB", -1, -1));

    lesson = {};
    SharedData.GIOS->navigatorToggle = true;
    Frame();
    SharedData.GIOS->navigatorToggle = false;
    ASSERT_TRUE(IsNavigatorShown());
    RECT navigator = WindowInMainWindow(layoutNavigator.window);
    Click(navigator.left + 20, navigator.top + 10);
    EXPECT_EQ(panelSystem.config->currentName, "IOS");

    lesson.applyLayout = true;
    lesson.layoutName = "Lesson";
    Frame();
    EXPECT_EQ(Messages(), "");
    EXPECT_TRUE(IBISgetVisiblePanel("KEYS"));
}

TEST_F(PanelModule, FollowsThePanelThatTheEditorMoves)
{
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\n"));
    Frame();
    lesson.showPanel = lesson.panelFloats = true;
    lesson.panelName = "KEYS";
    lesson.x = lesson.y = 100;
    Frame();
    lesson = {};
    Frame();
    const VARE_PANEL& keys = *Panel("KEYS");
    EXPECT_TRUE(keys.isFloating); // outside edit mode nobody settles it

    editor.editorOpen = editor.editing = true;
    Frame();
    Click(150, 150);
    Frame();
    EXPECT_EQ(module.published.placedPanel, "KEYS");
    RECT frame = WindowInMainWindow(keys.window);
    MoveWindow(keys.window, frame.left + 200, frame.top, Width(frame), Height(frame), TRUE);
    Frame();
    EXPECT_EQ(module.published.x, 300);

    editor.placePanel = editor.panelSelected = true;
    editor.panelName = "TIMTLB";
    editor.x = editor.y = 10;
    Frame();
    EXPECT_EQ(module.published.placedPanel, "TIMTLB");
    EXPECT_EQ(module.published.x, 10);
    EXPECT_FALSE(keys.isFloating);
    EXPECT_EQ(keys.placement, (Box { 300, 100, 100, 80 }));
}

TEST_F(PanelModule, PublishesAKeyThatCameAndWentBetweenTwoFrames)
{
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\n"));
    for (UINT message : { WM_KEYDOWN, WM_KEYUP })
        SendMessageA(mainWindow, message, VK_ESCAPE, 0);
    Frame();
    EXPECT_EQ(module.published.keyCode, VK_ESCAPE);
    Frame();
    EXPECT_FALSE(module.published.keyDown);
}

TEST_F(PanelModule, TheConverterChecksEveryConfiguration)
{
    Write("good.cfg", "@QXVIBISv1.0\n");
    Write("bad.cfg", "@QXVIBISv0.9\n");
    BulkConvLibrary converter;
    auto run = [&](const char* second) {
        return converter.Run((folder + "\\good.cfg;" + folder + second).c_str(), 0, "top.ibs", 0);
    };
    EXPECT_EQ(run("\\good.cfg;"), 0); // not loaded
    ASSERT_TRUE(converter.Load(PROGRAM_FOLDER));
    EXPECT_EQ(run("\\good.cfg;"), 1);
    EXPECT_EQ(run("\\bad.cfg;") + run("\\missing.cfg") + converter.IsRunning(), 0);
}

TEST_F(PanelModule, DuringALessonOnlyToolbarsReachTheReceivers)
{
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\n"));
    auto press = [&] {
        for (const char* name : { "TIMTLB", "KEYS" })
            RecordPanelEvent(hotspotPressed, IBISfindPanel(panelSystem.root, name), 0);
        return Frame();
    };
    EXPECT_EQ(press(), "+GO on TIMTLB;+GO on KEYS;");
    EXPECT_FALSE(module.published.currentEvent);
    lesson.running = true;
    EXPECT_EQ(press(), "+GO on TIMTLB;");
    lesson.freePlay = true;
    EXPECT_EQ(press(), "+GO on TIMTLB;+GO on KEYS;");
}

TEST_F(PanelModule, RecordsAKeySequenceWithItsRepeats)
{
    static std::string recorded;
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\n"));
    lessonHooks.isRecording = true;
    lessonHooks.recordElement = [](const char* panel, const char* hotspot, char kind, int count) {
        recorded += std::string(panel) + "." + hotspot + " " + std::to_string(kind) + "x"
            + std::to_string(count) + ";";
    };
    VARE_PANEL* keys = IBISfindPanel(panelSystem.root, "KEYS");
    for (int hotspot : { 0, 0, 0, 1 })
        RecordPanelEvent(hotspotPressed, keys, hotspot);
    RecordPanelEvent(hotspotReleased, keys, 1);
    Frame();
    EXPECT_EQ(recorded, "KEYS.GO 4x3;KEYS.STOP 4x1;KEYS.STOP 5x1;");
    lessonHooks = {};
}

TEST_F(PanelModule, HearsOutsideDevicesOnlyWhenThereAreAny)
{
    ASSERT_TRUE(Start("[FILE]\nFILE_IBS=top.ibs\n"));
    IBISshowPanelAt("KEYS", 0, 0, 0, 0, -1, -1, 0, 0, false, true);
    MSG press { .hwnd = IBISfindPanel(panelSystem.root, "KEYS")->window, .message = WM_LBUTTONDOWN };
    press.lParam = MAKELPARAM(15, 15);
    for (int devices : { 0, 1 }) {
        application.inputDeviceCount = devices;
        application.inputQueue.push_back({ 0, press });
        EXPECT_EQ(Frame(), devices ? "+GO on KEYS;" : "");
        EXPECT_TRUE(application.inputQueue.empty());
    }
}

TEST_F(PanelModule, ShowsOnlyTheToolbarWhenNoLayoutIsWanted)
{
    ASSERT_TRUE(Start("[ENABLE/DISABLE]\nDISPLAY_CONFIG_ON_STARTUP=0\n"
                      "[FILE]\nFILE_IBS=cockpit.ibs\nFILE_IBISCFG=cockpit.cfg\n",
        ListedFolder("/data/panels")));
    Frame();
    std::string shown;
    for (const auto& panel : panelSystem.root->subPanels)
        shown += panel->isVisible ? panel->name + ";" : "";
    EXPECT_EQ(shown, "TIMTLB;");
}

TEST_F(PanelModule, ShowsTheCockpitAndCarriesItsClicksFrameByFrame)
{
    SetWindowPos(mainWindow, nullptr, 0, 0, 1280, 960, SWP_NOZORDER);
    ASSERT_TRUE(
        Start("[FILE]\nFILE_IBS=cockpit.ibs\nFILE_IBISCFG=cockpit.cfg\n", ListedFolder("/data/panels")));
    EXPECT_EQ(module.published.designWidth, 1280);
    Frame();
    Layer::WaitUntilIdle();

    RECT key {};
    ASSERT_TRUE(IBISgetHotspotRectByName("PFD", "LSK_1L_HS", &key));
    int x = (key.left + key.right) / 2, y = (key.top + key.bottom) / 2;
    Layer::MoveMouse(x, y);
    Layer::WaitUntilIdle();
    Frame();
    Layer::PressButton(VK_LBUTTON, true);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Frame(), "+LSK_1L_HS on PFD;");
    EXPECT_EQ(Frame(), "");
    Layer::PressButton(VK_LBUTTON, false);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Frame(), "-LSK_1L_HS;");

    Layer::PressButton(VK_LBUTTON, true);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Frame(), "+LSK_1L_HS on PFD;");
    lesson.panelsLocked = true;
    Layer::PressButton(VK_LBUTTON, false);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Frame(), "-LSK_1L_HS;"); // not held for ever
    Layer::Click(x, y);
    EXPECT_EQ(Frame() + Frame(), "");
}
