// The panels that come with the trainer.
#include "tests/programfolder.h"
#include "testwindows.h"

class Cockpit : public PanelWindows {
protected:
    void Open(SIZE size)
    {
        IBISdestroyPanel(panelSystem.root);
        panelSettings.folder = ListedFolder("/data/panels");
        ASSERT_TRUE(IBISload("cockpit.ibs", nullptr));
        IBISprepareTree();
        SetWindowPos(mainWindow, nullptr, 0, 0, size.cx, size.cy, SWP_NOZORDER);
        IBISinit(nullptr, mainWindow);
        IBISsetScreenSize(size.cx, size.cy);
        ASSERT_EQ(IBISloadConfig("cockpit.cfg", &layouts), 0);
        panelSystem.config = panelSystem.ownConfig = &layouts;
        IBISapplyLayout("Cockpit", &layouts);
        Frame();
    }

    // The events of a click in the middle of the hotspot.
    std::string Press(const VARE_PANEL& panel, const VARE_HOTSPOT& hotspot)
    {
        RECT rect;
        IBISgetHotspotRectByName(panel.name, hotspot.name, &rect);
        Layer::Click((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2);
        return Frames(3);
    }
};

TEST_F(Cockpit, EveryHotspotAnswersItsClickInEverySize)
{
    for (SIZE size : { SIZE { 1280, 960 }, SIZE { 1024, 768 }, SIZE { 1100, 700 } }) {
        Open(size);
        int pressed = 0;
        EachPanelBelow(*panelSystem.root, [&](const VARE_PANEL& panel) {
            for (const VARE_HOTSPOT& hotspot : panel.hotspots) {
                if (!panel.isVisible || hotspot.name == "TBTOGA2") // it shares its place with TBTOGA
                    continue;
                std::string name = panel.name + "." + hotspot.name;
                EXPECT_EQ(Press(panel, hotspot), "+" + name + "-" + name) << size.cx;
                pressed++;
            }
        });
        EXPECT_GT(pressed, 60);
    }
}

TEST_F(Cockpit, ALargeDisplayHasAGlassOf800By600AndTheControlHeadPopsUp)
{
    Open({ 1280, 960 });
    auto glassOf = [](const char* panel) {
        RECT glass {};
        IBISgetDrawRegion(panel, "DrawRegion1", &glass, nullptr);
        return std::pair<int, int>(Width(glass), Height(glass));
    };
    VARE_PANEL& control = *IBISfindPanel(panelSystem.root, "CONTROL");
    for (auto [layout, large, other] :
        { std::tuple("Flight display", "PFD", "MFD"), std::tuple("Multi-function display", "MFD", "PFD") }) {
        IBISapplyLayout(layout, &layouts);
        Frames(3);
        EXPECT_EQ(glassOf(large), std::pair(800, 600));
        EXPECT_FALSE(IBISgetVisiblePanel(other));

        Click(large[0] == 'P' ? 482 : 600, 900); // on its plate, or on its list
        Frames(3);
        const VARE_HOTSPOT& add = *FindByName(control.hotspots, "AddWaypoint");
        EXPECT_EQ(Press(control, add), "+CONTROL.AddWaypoint-CONTROL.AddWaypoint");
    }
    IBISapplyLayout("Cockpit", &layouts);
    Frames(3);
    EXPECT_EQ(glassOf("PFD"), std::pair(560, 420));
    EXPECT_EQ(glassOf("MFD"), std::pair(560, 420));
    EXPECT_EQ(Press(control, *FindByName(control.hotspots, "NavFreq_Minus")),
        "+CONTROL.NavFreq_Minus-CONTROL.NavFreq_Minus");
}
