// Options and panels that are missing or make no sense.
#include "tests/kest/ios/station.h"

#include <random>

using BadInput = Station;

TEST_F(BadInput, CountsAreLimited)
{
    Start({ { "IOS_AIRCRAFTDOORS", "VISIBLE", "1" }, { "IOS_AIRCRAFTDOORS", "MAX", "4000" },
        { "IOS_FUELTANK_HEADER", "NUM_OF_FUELTANKS", "2147483647" },
        { "IOS_HYDRAULIC_HEADER", "NUM_OF_HYDRAULICS", "-3" },
        { "IOS_TOOLBAR_1", "NUMOFBUTTONS", "2000000000" }, { "IOS_FUELWEIGHT", "UNIT", "2" },
        { "IOS_FUELWEIGHT", "TYPE", "77" }, { "IOS_DEFAULT", "DOORCODEGENERATE", "1F99" },
        { "IOS_NAVIGATOR", "MAX", "-9999" } });
    EXPECT_EQ(published.doorCount, 15);
    EXPECT_EQ(ios.config.fuelTanks.size(), 10u);
    EXPECT_TRUE(ios.config.hydraulics.empty());
    EXPECT_NEAR(ios.inputs.fuelWeight.now, 302, 1) << "litres of the first fuel";
    EXPECT_EQ(ios.config.doorCodeKey, 0);
    EXPECT_EQ(ios.config.items.navigator.maximum, 5);
}

TEST_F(BadInput, WithoutItsOptionsAndPlacesTheStationStillWorks)
{
    OptionsDat = COptionFile("options.dat");
    OptionsDat.Parse(
        "[DIRECTORY]\nPATH_IBS=.\\data\\panels\n[FILE]\nFILE_IBS=cockpit.ibs\nFILE_IBISCFG=cockpit.cfg\n");
    Start();
    IBISfindConfig("IOS", panelSystem.config)->panels.clear();
    OpenTab(2);
    const RECT tabs = IBISgetVisiblePanel("TITABS")->rect.current;
    EXPECT_EQ(tabs.top, 45 + (960 - 45 - 35 - 310) / 2);
    EXPECT_EQ(IBISgetVisiblePanel("TISIMC02")->rect.current.top, tabs.bottom);
    Click("TBRAPT");
    ClickKeys("KOAK");
    Click("TBKEY44");
    Click("TBSMOK");
    EXPECT_NEAR(env.longitude, -122.2, 0.1);
    EXPECT_FALSE(IBISisModalOpen());
}

// Whatever was clicked, with whatever panel missing: the ways out lead back to a toolbar that takes clicks.
TEST_F(BadInput, NoClicksLockTheInstructorOut)
{
    Start({ { "IOS_FUELTANK_HEADER", "NUM_OF_FUELTANKS", "2" },
        { "IOS_HYDRAULIC_HEADER", "NUM_OF_HYDRAULICS", "2" }, { "IOS_AIRCRAFTDOORS", "VISIBLE", "1" },
        { "IOS_SYSTEMRESET_BUTTON", "VISIBLE", "1" }, { "IOS_CLOCK", "VISIBLE", "1" },
        { "IOS_SNAP", "VISIBLE", "0" } });
    std::mt19937 random(7);
    auto clickAnything = [&] {
        std::vector<RECT> places;
        for (const auto& panel : panelSystem.root->subPanels) {
            if (!panel->isVisible || !panel->name.starts_with("TI") || IsBehindModalPanel(panel->name))
                continue;
            for (const VARE_HOTSPOT& hotspot : panel->hotspots) {
                const bool isLetter = hotspot.name.starts_with("TBKEY") && hotspot.name < "TBKEY44";
                if (!hotspot.isLocked && hotspot.name != "TBLAYO" && !(isLetter && random() % 8))
                    IBISgetHotspotRectByName(panel->name, hotspot.name, &places.emplace_back());
            }
            for (const VARE_EDIT& edit : panel->edits) {
                if (edit.isVisible)
                    GetWindowRect(edit.window, &places.emplace_back());
            }
        }
        const RECT place = places.at(random() % places.size());
        Layer::Click(place.left + 8, place.top + 8);
        if (random() % 4 == 0)
            Layer::TypeText(std::to_string(random() % 400));
        Frames(4);
    };

    for (const char* missing : { "", "TITABS", "TISIMC00", "TISIMC02", "TISIMC03", "TISIMC04", "TIKBD00",
             "TIKBD01", "TIKBD02", "TIDRCLS01", "TIRRWY", "TIFREEZEMENU" }) {
        VARE_PANEL* panel = PanelItems(missing).Find();
        if (panel) // under this name it keeps its place among the others
            panel->name += " ";
        for (int i = 0; i < 60; i++)
            clickAnything();
        Messages();
        Frames(3);
        EXPECT_EQ(Messages(), "") << "a message that comes by itself would come for ever";
        if (!ios.entry.accepted && weatherPage.Shown() && !IsShown("TIKBD01")) { // it wants a value first
            SendMessageA(GetFocus(), EM_SETSEL, 0, -1);
            Type(ios.entry.field == "PRESSURE_inHg" ? "29" : "1");
        }
        for (int i = 0; i < 5 && IBISisModalOpen(); i++) {
            if (IsShown("TIKBD01") || IsShown("TIMALFARM"))
                Click("TBKEY45");
            Key(VK_ESCAPE);
            if (IBISisModalPanel("TITABS"))
                Click("TBSMCA");
        }
        const bool wasFrozen = ios.controls.flightFreeze.IsOn();
        Click("TBFLFZ", "TIMTLB");
        ASSERT_NE(ios.controls.flightFreeze.IsOn(), wasFrozen) << "without " << missing;
        if (panel)
            panel->name = missing;
    }
    Messages();
}
