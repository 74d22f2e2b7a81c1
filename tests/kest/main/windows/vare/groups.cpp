// Panels within panels: they belong to the one that shows them.
#include "testwindows.h"

#include "kest/main/windows/vare/core/capture.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/scrolling.h"

constexpr COLORREF dark = RGB(0, 0, 128);

class Groups : public PanelWindows {
protected:
    Groups()
    {
        Write("INNER.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_003:@HOTS_001:@EDIT_001\n@OVERLAP_ENABLE\n@RECT_000:BLUE,BLUE,0,0,100,"
            "80\n@EDIT_000:{E}:30,40,50,20,none,1,1\n"
            "@RECT_001:RED,RED,10,10,20,20\n@RECT_002:YELLOW,YELLOW,10,10,20,20\n"
            "@HOTS_000:{B}:N,10,10,20,20,@D,@D,@D,@RECT_001,@D,@D,@RECT_002\n");
        Write("GROUP.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@VARE_001\n@RECT_000:YELLOW,YELLOW,0,0,400,200\n"
            "@VARE_000:INNER.ibs,{INNER}200,100,100,80\n");
        LoadPanels({ "GROUP:0,0,400,200" },
            "@CONFIG:@CONFIG_001\n@COORDSTYLE:0,800,600\n@CONFIG000:{Main},1,0\n@VARE000:GROUP,0,0,400,"
            "200\n");
        IBISapplyLayout("Main", &layouts);
    }

    // What shows where the inner panel belongs, and what a click on it does.
    void ExpectInnerAtItsPlace(const char* when)
    {
        IBISredrawPanel(Panel("GROUP"));
        EXPECT_EQ(Shown(199, 100), yellow) << when;
        EXPECT_EQ(Shown(200, 100), blue) << when;
        Frame();
        Click(220, 120);
        EXPECT_EQ(Frames(3), "+INNER.B-INNER.B") << when;
    }

    static std::string WaitingPresses()
    {
        std::string names;
        while (const VARE_EVENTREC* event = IBISpopHistory())
            names += event->kind == hotspotPressed ? event->panel->hotspots[event->hotspot].name : "";
        return names;
    }
};

TEST_F(Groups, StayWholeWhenTheirLayoutIsShownAgain)
{
    ExpectInnerAtItsPlace("at first");
    IBISapplyLayout("Main", &layouts);
    ExpectInnerAtItsPlace("applied again");
    IBIScapturePanelLayout(panelSystem.root);
    IBISrestorePanelLayout();
    ExpectInnerAtItsPlace("restored");
}

TEST_F(Groups, TakeBackAPanelThatFloatedWhateverBecomesOfItsWindow)
{
    IBISshowFloatingPanel("INNER", 500, 300, 200, 160, -1, -1, 0, 0, false, true);
    IBIScloseAllPanels(panelSystem.root);
    IBISapplyLayout("Main", &layouts);
    SetWindowPos(Panel("INNER")->window, nullptr, 100, 50, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    ExpectInnerAtItsPlace("its hidden window has moved");
}

// Whatever lies at the same place of another window has its clicks for itself.
TEST_F(Groups, TakeOnlyThePressesInTheirOwnWindow)
{
    IBISprocessMouse(mousePressed, leftButton, 220, 120, panelSystem.root, mainWindow, 0);
    EXPECT_EQ(WaitingPresses(), "");
    IBISprocessMouse(mousePressed, leftButton, 220, 120, panelSystem.root, Panel("GROUP")->window, 0);
    EXPECT_EQ(WaitingPresses(), "B");

    IBISshowPanelAt("INNER", 150, 50, 0, 0, -1, -1, 0, 0, false, true); // in a window of its own
    IBISprocessMouse(mousePressed, leftButton, 170, 70, panelSystem.root, Panel("GROUP")->window, 0);
    EXPECT_EQ(WaitingPresses(), "");
}

TEST_F(Groups, TakeBackAPanelThatStoodAlone)
{
    for (const char* when : { "taken back", "taken back again" }) {
        IBISshowPanelAt("INNER", 500, 400, 0, 0, -1, -1, 0, 0, false, true);
        EXPECT_EQ(Shown(500, 400), blue);
        EXPECT_EQ(Shown(200, 100), yellow) << "nothing of it is left in the group";
        IBISshowPanelAt("GROUP", 0, 0, 400, 200, -1, -1, 1, 1, false, true);
        EXPECT_NE(Shown(500, 400), blue);
        ExpectInnerAtItsPlace(when);
    }
}

// The order of the rows doesn't matter.
TEST_F(Groups, LeaveAPanelThatItsLayoutPlacesBesideThem)
{
    LoadPanels({ "GROUP:0,0,400,200" },
        "@CONFIG:@CONFIG_002\n@COORDSTYLE:0,800,600\n@CONFIG000:{Main},1,0\n@VARE000:GROUP,0,0,400,200\n"
        "@CONFIG001:{Beside},2,0\n@VARE000:INNER,500,400,100,80\n@VARE001:GROUP,0,0,400,200\n");
    auto expectBeside = [&](const char* when) {
        EXPECT_EQ(Shown(500, 400), blue) << when;
        EXPECT_EQ(Shown(200, 100), yellow) << when;
    };
    IBISapplyLayout("Main", &layouts);
    IBISapplyLayout("Beside", &layouts);
    expectBeside("chosen");
    IBIScapturePanelLayout(panelSystem.root);
    IBISshowPanelAt("GROUP", 0, 0, 400, 200, -1, -1, 1, 1, false, true);
    expectBeside("the group shown again");
    IBISapplyLayout("Main", &layouts);
    ExpectInnerAtItsPlace("without a place of its own");
    IBISrestorePanelLayout();
    expectBeside("restored");
}

// In the window its place is the one that it has within the group.
TEST_F(Groups, LeaveAPanelBesideThemAlsoWhereItsNumbersAreTheSame)
{
    LoadPanels({ "GROUP:0,0,400,200" },
        "@CONFIG:@CONFIG_002\n@COORDSTYLE:0,800,600\n@CONFIG000:{Main},1,0\n@VARE000:GROUP,0,0,400,200\n"
        "@CONFIG001:{Within},2,0\n@VARE000:GROUP,50,0,400,200\n@VARE001:INNER,200,100,100,80\n");
    for (const char* layout : { "Within", "Main", "Within" })
        IBISapplyLayout(layout, &layouts);
    EXPECT_EQ(Shown(200, 100), blue);
    EXPECT_NE(Shown(310, 170), blue);
}

TEST_F(Groups, ShowAtOnceWhatHappensToTheirPanels)
{
    IBISsetPanelDimByName("INNER", 50);
    EXPECT_EQ(Shown(200, 100), dark);
    IBISsetPanelDimByName("INNER", 0);

    IBIShotspotAction(nullptr, "B", 2, 1, 2);
    std::string seen;
    for (int i = 0; i < 4; i++) {
        Layer::Advance(251);
        Frame();
        seen += Shown(215, 115) == red ? 'r' : Shown(215, 115) == yellow ? 'y' : '.';
    }
    EXPECT_EQ(seen, "ryry");

    IBISclosePanelByName("INNER");
    EXPECT_EQ(Shown(200, 100), yellow);
}

// With what has been typed into them.
TEST_F(Groups, ShowTheEntriesOfTheirPanels)
{
    const VARE_EDIT& entry = Panel("INNER")->edits[0];
    auto place = [&] { return ToBox(WindowInMainWindow(entry.window)); };
    EXPECT_EQ(place(), (Box { 230, 140, 50, 20 }));
    Click(240, 150);
    Layer::TypeText("7");
    EXPECT_EQ(entry.text, "7");
    IBISshowPanelAt("INNER", 500, 400, 0, 0, -1, -1, 0, 0, false, true);
    EXPECT_EQ(place(), (Box { 530, 440, 50, 20 }));
    EXPECT_EQ(GetParent(entry.window), Panel("INNER")->window);
    IBISshowPanelAt("GROUP", 50, 0, 400, 200, -1, -1, 1, 1, false, true);
    EXPECT_EQ(place(), (Box { 280, 140, 50, 20 }));
    IBISclosePanelByName("GROUP", true);
    IBISapplyLayout("Main", &layouts);
    EXPECT_EQ(place(), (Box { 230, 140, 50, 20 }));
    char text[9] = "";
    IBISgetEditText("INNER", "E", sizeof text, text);
    EXPECT_STREQ(text, "7");
}

TEST_F(Groups, ScrollAndZoomWithTheirEntries)
{
    VARE_PANEL* group = IBISshowPanelInRect("GROUP", 0, 0, 800, 400, 0, 0, 600, 300);
    const HWND entry = Panel("INNER")->edits[0].window;
    ASSERT_EQ(ToBox(WindowInMainWindow(entry)), (Box { 460, 280, 100, 40 }));
    Layer::MoveMouse(corner.x + 799, corner.y + 150);
    Layer::WaitUntilIdle();
    IBISautoScroll(group);
    ASSERT_EQ(ToBox(WindowInMainWindow(entry)), (Box { 335, 280, 100, 40 }));
    EXPECT_EQ(Shown(450, 290), blue); // nothing of it is left where it stood
    EXPECT_EQ(Shown(520, 290), yellow);

    Layer::MoveMouse(corner.x + 400, corner.y + 290);
    IBISwheelZoom(0);
    EXPECT_TRUE(group->isHalved);
}

// The layout editor's own, which no file has yet
TEST_F(Groups, LeaveAPanelBesideThemInANewLayoutToo)
{
    layoutEditorConfig = layouts;
    VARE_LAYOUT& layout = layoutEditorConfig.layouts[0];
    layout.name = "New";
    VARE_LAYOUTPANEL row = layout.panels[0];
    row.name = "INNER";
    row.panel = Panel("INNER");
    row.rect.x = row.windowRect.x = 500.f / 800;
    row.rect.y = row.windowRect.y = 400.f / 600;
    row.rect.width = row.windowRect.width = 100.f / 800;
    row.rect.height = row.windowRect.height = 80.f / 600;
    layout.panels.insert(layout.panels.begin(), row);
    IBISapplyLayout("New", &layoutEditorConfig);
    EXPECT_EQ(Shown(510, 410), blue);
}
