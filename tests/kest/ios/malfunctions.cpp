// Setting, arming and resetting malfunctions on their page, in its list and in its tree.
#include "kest/blocks/snvahrs.h"
#include "kest/components/print.h"
#include "tests/kest/ios/station.h"
#include "tests/kest/panelclicks.h"

constexpr auto page = "TISIMC05";
constexpr auto airData = "Air data computer failure", crosscheck = "Crosscheck attitude warning";

class Failures : public Station {
protected:
    int StateOf(const char* identifier) const
    {
        return published.malfunctions[published.GetMalfunctionIndex(identifier)].state;
    }

    static HWND List() { return IBISfindList(page, "MALFUNCTION")->window; }

    // Set rows stand behind '!', armed ones behind '?'. Those that somebody has added don't count.
    static std::string Rows()
    {
        constexpr std::string_view starters
            = "Air data|Crossche|Attitude|Heading |Displays|Flight d|Weather |Weak wea|Very wea";
        std::string rows;
        for (int row = 0; row < SendMessageA(List(), LB_GETCOUNT, 0, 0); row++) {
            const std::string name = ListItemText(List(), row).substr(0, 8);
            if (starters.find(name) == starters.npos)
                continue;
            auto data = reinterpret_cast<MalfunctionItem*>(SendMessageA(List(), LB_GETITEMDATA, row, 0));
            rows += " !?"[data->isGrouped ? data->state : data->groupState] + name;
        }
        return rows;
    }

    void Select(const char* row) { ClickRow(page, "MALFUNCTION", row); }

    void OpenAirData()
    {
        OpenTab(5);
        Select("Air data and crosscheck");
    }

    void DoubleClickAgain()
    {
        POINT at;
        GetCursorPos(&at);
        Frames(10);
        Layer::Click(at.x, at.y);
        Layer::Click(at.x, at.y);
        Frames(5);
    }

    void Condition(const char* name, const char* value)
    {
        Click(name);
        Type(value);
    }

    int LampChanges()
    {
        const VARE_ELEMENT* lamp = FindByName(toolbarPanel.Find()->elements, "MALFINDICATION");
        int changes = 0;
        for (int frame = 0, state = lamp->state; frame < 20; frame++) {
            Frames(1);
            changes += std::exchange(state, lamp->state) != lamp->state;
        }
        return changes;
    }
};

TEST_F(Failures, AreSetAndResetInTheList)
{
    Start();
    OpenTab(5);
    EXPECT_EQ(Rows(), " Air data Attitude Displays Weather ");
    Click("TBSMSET");
    EXPECT_EQ(Messages(), "No malfunction was selected to run");

    Select("Air data and crosscheck");
    EXPECT_FALSE(IsUsable(page, "TBSMSET"));
    Select(airData);
    Click("TBSMSET");
    EXPECT_TRUE(published.IsMalfunction(published.GetMalfunctionIndex("PFD_ADC_FAIL")));
    EXPECT_EQ(Rows(), "!Air data!Air data Crossche Attitude Displays Weather ");
    EXPECT_FALSE(IsUsable(page, "TBSMSET"));
    EXPECT_EQ(LampChanges(), 0);

    Click("TBSMCL");
    EXPECT_GE(LampChanges(), 3);
    OpenTab(5);
    Click("TBSMRESET"); // the selection is still there
    EXPECT_EQ(StateOf("PFD_ADC_FAIL"), malfunctionOff);

    Select(crosscheck);
    DoubleClickAgain();
    EXPECT_EQ(Rows(), "!Air data Air data!Crossche Attitude Displays Weather ");
    Layer::AnswerBoxes(IDNO);
    Click("TBSMRESETALL");
    EXPECT_EQ(Messages(), "Reset all malfunctions. Do you want to proceed?");
    EXPECT_EQ(StateOf("PFD_CROSSCHECK_ALTITUDE"), malfunctionSet);
    Layer::AnswerBoxes(IDYES);
    Click("TBSMRESETALL");
    Messages();
    EXPECT_EQ(StateOf("PFD_CROSSCHECK_ALTITUDE"), malfunctionOff);
    EXPECT_EQ(Rows(), " Air data Attitude Displays Weather ");
    EXPECT_FALSE(IsUsable(page, "TBSMRESETALL"));
}

TEST_F(Failures, TheAttitudesIsOverWhenThePilotHasResetTheUnit)
{
    static AhrsBlock attitude; // outlives the station
    SharedData.GSNVAHRS = &attitude;
    Start();
    OpenTab(5);
    Select("Attitude and heading");
    Select("Attitude lost until FAST ERECT");
    Click("TBSMSET");
    attitude.recoverableFault = true;
    Frames(5);
    EXPECT_EQ(StateOf("PFD_ATT_DATA_RECOVERABLE"), malfunctionSet);
    attitude.recoverableFault = false;
    Frames(2);
    EXPECT_EQ(StateOf("PFD_ATT_DATA_RECOVERABLE"), malfunctionOff);
    EXPECT_EQ(Rows().find('!'), std::string::npos);
}

TEST_F(Failures, AnArmedTimeRunsWithTheFlight)
{
    Start();
    OpenAirData();
    Select(crosscheck);
    Click("TBSMARM");
    Click("TIME");
    Click("TBKEY44");
    EXPECT_EQ(Messages(), "Time can not be blank");
    ClickKeys("1");
    Click("TIMEMIN");
    Picture("arm");
    EXPECT_EQ(FindByName(armPanel.Find()->elements, "TIME>=")->shownState, 1) << "it was set while hidden";
    Click("TBKEY44");
    EXPECT_FALSE(IsShown("TIMALFARM"));
    EXPECT_EQ(Rows(), "?Air data Air data?Crossche Attitude Displays Weather ");

    Frames(700); // the pages freeze it
    Click("TBSMCL");
    Frames(500);
    OpenTab(5);
    Click("TBSMARM");
    EXPECT_EQ(Field("TIMALFARM", "TIME"), "1");
    Frames(200);
    Key(VK_ESCAPE);
    EXPECT_TRUE(IsShown(page));
    Click("TBSMCL");
    Frames(70);
    EXPECT_EQ(StateOf("PFD_CROSSCHECK_ALTITUDE"), malfunctionArmed);
    Frames(40);
    EXPECT_EQ(StateOf("PFD_CROSSCHECK_ALTITUDE"), malfunctionSet);
    OpenTab(5);
    EXPECT_EQ(Rows(), "!Air data Air data!Crossche Attitude Displays Weather ");

    Click("TBSMARM");
    Click("TIME"); // nothing is ticked now
    Key(VK_RETURN);
    EXPECT_EQ(StateOf("PFD_CROSSCHECK_ALTITUDE"), malfunctionOff);
}

TEST_F(Failures, AllArmedConditionsMustHoldAtOnce)
{
    Start();
    PutInTheAir();
    OpenAirData();
    Select(airData);
    Click("TBSMARM");
    Condition("SPEED", "9999");
    Click("TBKEY44");
    EXPECT_TRUE(Messages().starts_with("Out of range for Aircraft Speed"));
    Click("SPEED");
    Condition("SPEED", "150");
    Condition("ALTITUDE", "1000");
    Click("ALT<=");
    Click("ALTMTR");
    Click("TBKEY44");
    Select(crosscheck);
    Click("TBSMARM");
    Condition("SPEED", "\b\b\b0.24"); // the field keeps what it held
    Key(VK_RETURN);
    Click("TBSMCL");

    const struct {
        double altitude, speed;
        int airData, crosscheck;
    } steps[] = {
        { 3000, 120, malfunctionArmed, malfunctionArmed },
        { 3400, 160, malfunctionArmed, malfunctionSet },
        { 3200, 160, malfunctionSet, malfunctionSet },
    };
    for (const auto& step : steps) {
        ios.RequestReposition({ .altitude = step.altitude, .speed = step.speed });
        Frames(5);
        EXPECT_EQ(StateOf("PFD_ADC_FAIL"), step.airData) << step.altitude;
        EXPECT_EQ(StateOf("PFD_CROSSCHECK_ALTITUDE"), step.crosscheck) << step.altitude;
    }
}

TEST_F(Failures, OnlyTickedConditionsAreCheckedAndTheOthersStayAsTheyAre)
{
    Start();
    OpenAirData();
    Select(airData);
    Click("TBSMARM");
    Condition("SPEED", "9999");
    Click("TBKEY45");
    Click("TBSMARM");
    Condition("TIME", "50");
    Click("TBKEY44");
    EXPECT_EQ(Messages(), "");
    ASSERT_EQ(StateOf("PFD_ADC_FAIL"), malfunctionArmed);

    Click("TBSMCL");
    OpenTab(5);
    Click("TBSMARM");
    Click("SPEED");
    Click("TBKEY44");
    EXPECT_TRUE(Messages().starts_with("Out of range for Aircraft Speed")) << "the field has kept its text";
    Click("SPEED");
    Click("ALTITUDE");
    Click("TBKEY44");
    EXPECT_EQ(Messages(), "Altitude can not be blank");
    Layer::TypeText("2x5"); // no frame comes between the keys
    Click("TBKEY44");
    EXPECT_EQ(Messages(), "Altitude should be a number");
    Layer::TypeText("99999");
    Click("TBKEY44");
    EXPECT_NE(Messages(), "");
    Frames(5);
    Type("2500"); // in place of what was refused
    EXPECT_EQ(Field("TIMALFARM", "ALTITUDE"), "2500");
}

TEST_F(Failures, EachShowsItsOwnValueInTheArmDialog)
{
    Start();
    OpenAirData();
    for (const auto& [row, typed] : { std::pair(airData, "0.5"), std::pair(crosscheck, "\b\b\b30") }) {
        Select(row);
        Click("TBSMARM");
        Condition("TIME", typed);
        Click("TBKEY44");
    }
    Select(airData);
    Click("TBSMARM");
    EXPECT_EQ(Field("TIMALFARM", "TIME"), "0.5");

    ClickField("TIME");
    Click("TBKEY31"); // 5
    Key(VK_RETURN);
    Click("TBSMARM");
    EXPECT_EQ(Field("TIMALFARM", "TIME"), "5");
}

TEST_F(Failures, ADoubleClickCanOpenTheArmDialog)
{
    Start({ { "IOS_DEFAULT", "MALFARMDOUBLECLICKED", "2" } });
    OpenAirData();
    Select(airData);
    DoubleClickAgain();
    EXPECT_TRUE(IsShown("TIMALFARM"));
    Key(VK_ESCAPE);
    EXPECT_FALSE(IsShown("TIMALFARM"));
    Click("TBSMSET");
    Select(airData);
    DoubleClickAgain();
    EXPECT_EQ(StateOf("PFD_ADC_FAIL"), malfunctionOff);
}

TEST_F(Failures, ComeBackWithASnapshotAsFarAsTheyAreKnown)
{
    Start();
    Malfunctions& all = ios.malfunctions;
    MalfunctionEntry timed = *all.FindMalfunction("PFD_WARM_START", Malfunctions::byIdentifier);
    timed.time = { .enabled = true, .value = "20", .elapsed = 10 };
    all.Arm(all.Listed()[timed.index], timed);
    all.Set(*all.FindMalfunction(airData, Malfunctions::byDescription));
    all.active.AddActiveMalfunction({ .identifier = "OF_ANOTHER_AIRCRAFT" }, malfunctionSet);
    all.active.AddActiveMalfunction({ .identifier = "" }, malfunctionSet);
    ios.RequestSave(folder, "armed.snp");
    Frames(3);
    all.ClearAll();
    all.Set(*all.FindMalfunction(crosscheck, Malfunctions::byDescription));

    ios.RequestLoad(folder, "armed.snp");
    Frames(150); // frozen for a briefing
    Click("TBFLFZ");
    Frames(85);
    EXPECT_EQ(all.active.entries.size(), 2u);
    EXPECT_EQ(StateOf("PFD_ADC_FAIL"), malfunctionSet);
    EXPECT_EQ(StateOf("PFD_CROSSCHECK_ALTITUDE"), malfunctionOff);
    EXPECT_EQ(StateOf("PFD_WARM_START"), malfunctionArmed);
    Frames(15);
    EXPECT_EQ(StateOf("PFD_WARM_START"), malfunctionSet);
}

TEST_F(Failures, TheirKeysForgetTheSelectionWithAGroundReset)
{
    Start();
    ios.RequestSave(folder, "before.snp");
    Frames(3);
    OpenAirData();
    Select(airData);
    Click("TBSMSET");
    Click("TBSMOK");
    ios.RequestLoad(folder, "before.snp");
    Frames(5);
    OpenTab(5);
    for (const char* key : { "TBSMSET", "TBSMARM", "TBSMRESET" })
        EXPECT_FALSE(IsUsable(page, key)) << key;
}

TEST_F(Failures, AFlatTableOffersAllAndTakesTwenty)
{
    std::string catalogue;
    for (int number = 1; number <= 21; number++)
        Print(catalogue, "[MALF%.2d]\nID=M%d\n", number, number);
    std::filesystem::create_directory(folder + "/own");
    ReplaceWholeFile(folder + "/own/malfunctions.dat", catalogue);
    ReplaceWholeFile(folder + "/data/malfoptions.dat", "[MALF_HEADER]\nDISPLAYOPTION=1\n");
    Start({ { "DIRECTORY", "PATH_MALF", (".\\nowhere;" + folder + "/own").c_str() } });
    OpenTab(5);
    EXPECT_EQ(SendMessageA(List(), LB_GETCOUNT, 0, 0), 21);

    std::span<MalfunctionEntry> listed = ios.malfunctions.Listed();
    for (size_t i = listed.size(); i-- > 0;)
        ios.malfunctions.Set(listed[i]);
    EXPECT_TRUE(published.IsMalfunction(published.GetMalfunctionIndex("M21")));
    EXPECT_EQ(StateOf("M1"), malfunctionOff);
    EXPECT_EQ(StateOf("UNKNOWN"), malfunctionOff);
}

TEST_F(Failures, WithoutTheirFileThereAreNone)
{
    std::filesystem::remove(folder + "/data/malfoptions.dat");
    Start();
    OpenTab(5);
    EXPECT_EQ(published.malfunctionCount, 1);
    EXPECT_TRUE(IsWindowVisible(List()));
    for (const char* key : { "TBSMSET", "TBSMARM", "TBSMRESET", "TBSMRESETALL" })
        EXPECT_FALSE(IsUsable(page, key)) << key;
}

TEST_F(Failures, ASecondRunBeginsWithoutThem)
{
    Start();
    for (const char* name : { "PFD_ADC_FAIL", "PFD_BLANK_SCREEN" }) {
        MalfunctionEntry& malfunction = *ios.malfunctions.FindMalfunction(name, Malfunctions::byIdentifier);
        ios.malfunctions.Arm(malfunction, malfunction);
    }
    Restart();
    EXPECT_TRUE(ios.malfunctions.active.entries.empty());
    EXPECT_EQ(StateOf("PFD_ADC_FAIL"), malfunctionOff);
}

TEST_F(Failures, TheEngineFailureKeyTogglesThoseOfItsList)
{
    constexpr auto key = "IOS_ENGINE_FAIL_BUTTON";
    Start({ { key, "VISIBLE", "1" }, { key, "ENABLE", "1" },
        { key, "INITIAL", "PFD_ADC_FAIL;pfd_warm_start, PFD_BLANK_SCREEN, PFD_CROSSCHECK_ALTITUDE" } });
    Click("TBENGFAIL");
    for (const char* name :
        { "PFD_ADC_FAIL", "PFD_WARM_START", "PFD_BLANK_SCREEN", "PFD_CROSSCHECK_ALTITUDE" })
        EXPECT_EQ(StateOf(name), malfunctionSet) << name;
    Click("TBENGFAIL");
    EXPECT_TRUE(ios.malfunctions.active.entries.empty());
}

TEST_F(Failures, TheTreeFollowsThemWhileItsPageIsClosed)
{
    Start({ { "FILE", "FILE_IBS", "cockpit_tree.ibs" } });
    OpenTab(5);
    const ITreeView& tree = malfunctionsPage.Find()->treeViews.at(0).view;
    auto placeOf = [&](HTREEITEM item) {
        RECT place {};
        tree.GetItemRect(item, &place, TRUE);
        tree.ClientToScreenRect(&place);
        return place;
    };
    auto click = [&](HTREEITEM item) {
        Layer::Click(placeOf(item).left + 10, placeOf(item).top + 10);
        Frames(8);
    };
    auto hasRed = [&](HTREEITEM item) {
        const RECT place = placeOf(item);
        for (int x = place.left; x < place.right; x++) {
            const COLORREF pixel = Layer::PixelAt(x, (place.top + place.bottom) / 2);
            if (GetRValue(pixel) > 240 && GetGValue(pixel) < 100)
                return true;
        }
        return false;
    };
    const HTREEITEM chapter = tree.GetRoot(), first = tree.GetChild(chapter);
    click(chapter);
    EXPECT_TRUE(tree.IsExpanded(chapter));
    EXPECT_FALSE(IsUsable(page, "TBSMARM"));
    click(first);
    Click("TBSMARM");
    Condition("TIME", "5");
    Click("TBKEY44");
    EXPECT_EQ(tree.GetItemImage(first), 4);
    EXPECT_FALSE(hasRed(chapter));

    Click("TBSMCL");
    Frames(50);
    OpenTab(5);
    EXPECT_EQ(tree.GetItemImage(first), 3);
    EXPECT_TRUE(hasRed(chapter));
    Picture("tree");
    click(first);
    DoubleClickAgain();
    EXPECT_EQ(tree.GetItemImage(first), 2);
    EXPECT_EQ(StateOf("PFD_ADC_FAIL"), malfunctionOff);
}

TEST(ActiveList, ARestoredCountThatCantBeIsNone)
{
    ActiveMalfunctions list;
    list.AddActiveMalfunction({ .identifier = "A" }, malfunctionSet);
    SnapFields saved;
    list.Snap(saved);
    EXPECT_EQ(saved.Written().size(), 4u + 20 * 185);
    for (auto [count, expected] : { std::pair { 1, 1u }, { 21, 0u }, { -1, 0u } }) {
        std::string bytes = saved.Written();
        bytes.replace(0, 4, reinterpret_cast<const char*>(&count), 4);
        SnapFields restored(bytes);
        list.Snap(restored);
        EXPECT_EQ(list.entries.size(), expected) << count;
    }
}
