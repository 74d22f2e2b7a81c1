// The panels that come with the trainer.
#include "testwindows.h"

class Cockpit : public PanelWindows {
protected:
    void Open(SIZE size)
    {
        IBISdestroyPanel(panelSystem.root);
        panelSettings.folder = PROGRAM_FOLDER "/data/panels";
        ASSERT_TRUE(IBISload("cockpit.ibs", nullptr));
        IBISprepareTree();
        SetWindowPos(mainWindow, nullptr, 0, 0, size.cx, size.cy, SWP_NOZORDER);
        IBISinit(nullptr, mainWindow);
        IBISsetScreenSize(size.cx, size.cy);
        ASSERT_EQ(IBISloadConfig("cockpit.cfg", &layouts), 0);
        panelSystem.config = &layouts;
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
        for (const auto& panel : panelSystem.root->subPanels) {
            for (const VARE_HOTSPOT& hotspot : panel->hotspots) {
                if (!panel->isVisible || hotspot.name == "TBTOGA2") // it shares its place with TBTOGA
                    continue;
                std::string name = panel->name + "." + hotspot.name;
                EXPECT_EQ(Press(*panel, hotspot), "+" + name + "-" + name) << size.cx;
                pressed++;
            }
        }
        EXPECT_GT(pressed, 60);
    }
}
