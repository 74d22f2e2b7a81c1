// From mouse events to panel events.
#include "testpanels.h"

#include "kest/main/windows/vare/core/input.h"

class Input : public PanelTest {
protected:
    Input()
    {
        Write("one.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_005\n@RECT_000:RED,RED,0,0,100,80\n"
            "@HOTS_000:{A}:N,10,10,20,20,@D,@D,@D\n"
            "@HOTS_001:{B}:N,10,10,40,20,@D,@D,@D\n"
            "@HOTS_002:{KNOB}:R02N,60,10,20,20,@D,@D,@D\n"
            "@HOTS_003:{ON}:TN,10,50,20,20,@D,@D,@D\n"
            "@HOTS_004:{LOCK}:N,40,50,20,20,@RECT_000,@RECT_000,@RECT_000\n");
        Load("@VARE:@RECT_001:@VARE_002\n@RECT_000:RED,RED,0,0,800,600\n"
             "@VARE_000:one.ibs,{ONE}0,0,100,80\n@VARE_001:one.ibs,{TWO}200,0,100,80\n");
        SetInputDevices(2);
        for (int i : { 0, 1 }) {
            panels[i] = panelSystem.root->subPanels[i].get();
            panels[i]->isVisible = true;
            panels[i]->window = windows[i];
        }
    }

    ~Input() override
    {
        for (VARE_PANEL* panel : panels)
            panel->window = nullptr;
    }

    // The events that a mouse event causes, such as "+ONE.A -ONE.A" for pressed and released.
    std::string Feed(char kind, int panel, int x, int y, int device = 0)
    {
        IBISprocessMouse(kind, 0, short(x), short(y), panelSystem.root, windows[panel], device);
        std::string events;
        while (const VARE_EVENTREC* event = IBISpopHistory()) {
            events += events.empty() ? "" : " ";
            events += event->kind == hotspotPressed ? "+" : "-";
            events += std::string(event->panelName) + "." + event->panel->hotspots[event->hotspot].name;
        }
        return events;
    }

    // Nobody draws here: any two different handles will do.
    const HWND windows[2] = { reinterpret_cast<HWND>(0x7001), reinterpret_cast<HWND>(0x7002) };
    VARE_PANEL* panels[2] {};
};

constexpr char tick = 0, down = 1, up = 2;

TEST_F(Input, AClickPressesAndReleasesWhatLiesUnderIt)
{
    struct Case {
        char kind;
        int panel, x, y;
        const char* events;
    };
    const Case cases[] = {
        { down, 0, 10, 15, "" }, // on the edge
        { up, 0, 10, 15, "" },
        { down, 0, 15, 15, "+ONE.A" }, // the first of two
        { tick, 0, 15, 15, "" },
        { up, 1, 500, 500, "-ONE.A" }, // wherever the pointer is
        { up, 0, 15, 15, "" },
        { down, 0, 45, 15, "+ONE.B" },
        { down, 1, 45, 15, "-ONE.B +TWO.B" }, // the release got lost
        { up, 1, 45, 15, "-TWO.B" },
    };
    for (const Case& c : cases)
        EXPECT_EQ(Feed(c.kind, c.panel, c.x, c.y), c.events) << int(c.kind) << " at " << c.x;

    panels[0]->hotspots[0].isLocked = true;
    EXPECT_EQ(Feed(down, 0, 15, 15), "+ONE.B");
    Feed(up, 0, 15, 15);
    IBISenableHotspot(panelSystem.root, "ONE", "B", false);
    EXPECT_EQ(Feed(down, 0, 15, 15), "");
    panels[1]->isVisible = false;
    EXPECT_EQ(Feed(down, 1, 15, 15), "");
}

TEST_F(Input, AHeldKnobRepeats)
{
    EXPECT_EQ(Feed(down, 0, 70, 20), "+ONE.KNOB");
    int quiet = 0;
    while (quiet < 20 && Feed(tick, 0, 70, 20).empty())
        quiet++;
    EXPECT_NEAR(quiet, 10, 1);
    EXPECT_EQ(Feed(tick, 0, 70, 20), "+ONE.KNOB +ONE.KNOB");
    // The other device's events don't stop it.
    EXPECT_EQ(Feed(down, 1, 15, 15, 1), "+ONE.KNOB +ONE.KNOB +TWO.A");
    EXPECT_EQ(Feed(up, 0, 0, 0), "-ONE.KNOB");
    EXPECT_EQ(Feed(tick, 0, 70, 20), "");
    EXPECT_EQ(Feed(up, 0, 0, 0, 1), "-TWO.A");
}

TEST_F(Input, AModalPanelTakesThePressesForItself)
{
    Feed(down, 0, 15, 15);
    IBISsetModalPanel("TWO", true);
    EXPECT_EQ(Feed(up, 0, 15, 15), "-ONE.A"); // what was held is let go all the same
    EXPECT_EQ(Feed(down, 0, 15, 15), "");
    EXPECT_EQ(Feed(down, 1, 15, 15), "+TWO.A");
    IBISsetModalPanel("TWO", false);
}

TEST_F(Input, AHotspotThatIsLockedWhileItIsHeldLooksLocked)
{
    Feed(down, 0, 50, 60);
    IBISpressHotspot(panelSystem.root, "ONE", "LOCK");
    EXPECT_EQ(Feed(up, 0, 50, 60), "-ONE.LOCK");
    EXPECT_EQ(IBISfindHotspot(panelSystem.root, "ONE", "LOCK")->state, 2);
}

TEST_F(Input, PressesLeaveRoomForReleases)
{
    for (int i = 0; i < 7; i++)
        IBISpushHistory(panels[0], 0, 0);
    IBISprocessMouse(down, 0, 15, 15, panelSystem.root, windows[0], 0);
    EXPECT_EQ(WaitingEvents(), 7);
    IBISprocessMouse(up, 0, 15, 15, panelSystem.root, windows[0], 0);
    EXPECT_EQ(WaitingEvents(), 8);
}

TEST_F(Input, ScrolledPanelsArePressedWhereTheyAreSeen)
{
    panels[0]->isVirtual = true;
    panels[0]->scroll = { 50, 5 };
    EXPECT_EQ(Feed(down, 0, 20, 15), "+ONE.KNOB");
}
