#include "kest/blocks/ios.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/ios/core/cios.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/trainer/control.h"
#include "kest/lessons/events/trainer/dim.h"
#include "kest/lessons/events/trainer/outside.h"
#include "kest/lessons/model/variables.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/show.h"
#include "tests/kest/lessons/flow/flow.h"

#include <openfile.h>

using Steering = Flow;

static const IOSInterface& Station() { return *SharedData.GIOS; }
static double Now(const char* symbol) { return triggerCatalogue[FindVariable(symbol)].Number(); }

TEST_F(Steering, AFlightActionSetsAllItsValues)
{
    Play(Event("<EVENT.FLIGHTACTION IS_FREEZE='1' IS_ACCELERATE='1' IS_FREEPLAY='1'/>") + Say("on")
        + Event("<EVENT.FLIGHTACTION/>") + Say("off"));
    Press("CONTROL", "NavFreq_Plus");
    EXPECT_TRUE(Station().flightFreeze && Station().accelerating);
    EXPECT_EQ(Station().accelerationFactor, 10);
    ClickOk();
    Press("CONTROL", "NavFreq_Plus");
    EXPECT_FALSE(Station().flightFreeze || Station().accelerating);
    EXPECT_NEAR(Now("navFrequency"), 108.05, 1e-4) << "only the press in free play counts";
}

TEST_F(Steering, TheTakeoffRollsAndTheGroundResetBringsTheAircraftBackFrozen)
{
    Start();
    Frames(10);
    const double longitude = Now("longitude");
    Press("TIMTLB", "TBSTEN");
    Frames(30);
    Play(Event("<EVENT.FLIGHTACTION IS_TAKEOFF='1'/>") + Pause("VALUE='10000'") + Say("rolling")
        + Event("<EVENT.FLIGHTACTION IS_GROUNDRESET='1' IS_FREEZE='1'/>") + Say("back"));
    Frames(105);
    EXPECT_GT(Now("groundSpeed"), 20);
    ClickOk();
    EXPECT_EQ(Said(), Texts {}) << "what follows waits for the reset, which would undo it";
    Frames(5);
    EXPECT_EQ(Said(), Texts { "back" });
    EXPECT_EQ(Now("groundSpeed"), 0);
    EXPECT_NEAR(Now("longitude"), longitude, 1e-6);
    EXPECT_TRUE(Station().flightFreeze);
}

TEST_F(Steering, TheInstructorsFlightWaitsBehindTheLessonsMenuButNotInALesson)
{
    Start("[IOS_DEFAULT]\nSNAPSHOTLIMIT=-4\n");
    Press("TIMTLB", "TBSNAP");
    Press("TISNAP", "TBSNSV");
    for (const char* menu : { "played.xlp", "menu.xlp" }) {
        SimSettings.FILE_LSNMENU = menu;
        Play(Say("stays"));
        ASSERT_FALSE(Station().flightFreeze);
        Press("TIMTLB", "TBSNAP");
        Press("TISNAP", "TBSNLD");
        Frames(5);
        EXPECT_EQ(Said(), Texts { "stays" });
        EXPECT_EQ(Station().flightFreeze, menu == std::string("played.xlp"));
        if (Station().flightFreeze)
            Press("TIMTLB", "TBFLFZ");
    }
}

TEST_F(Steering, AfterAGroundResetTheAircraftStandsAlsoWhereTheRunwaysChoiceReleasesTheBrakes)
{
    Start("[CONFIGURATION]\nCONFIGURATION=1\n");
    Frames(10);
    Press("TIMTLB", "TBSTEN");
    RECT list {};
    GetWindowRect(FindWindowExA(IBISgetVisiblePanel("TIRRWY")->window, nullptr, "ListBox", nullptr), &list);
    Layer::Click(list.left + 20, list.top + 10);
    Frames(2);
    Press("TIRRWY", "TBRRWY_OK");
    Frames(100);
    ASSERT_GT(Now("groundSpeed"), 20);

    Play(Event("<EVENT.FLIGHTACTION IS_GROUNDRESET='1' IS_IRSALIGN='1'/>") + Say("back"));
    EXPECT_TRUE(Station().groundReset && Station().irsAlign);
    Frames(50);
    EXPECT_FALSE(Station().groundReset || Station().irsAlign);
    EXPECT_EQ(Now("groundSpeed"), 0);
    EXPECT_EQ(Said(), Texts { "back" });
}

TEST_F(Steering, TheWayBackToTheRunwayOutlastsALessonThatGivesTheFlightBack)
{
    Start();
    ASSERT_EQ(SnapWriteFile("lessons.snp", lessons.c_str()), 0);
    const bool& hasTakeOff = CIOS::Instance().runways.hasTakeOff;
    CIOS::Instance().RequestSave(SimSettings.PATH_TMP, takeOffFile);
    Frames(5);
    for (const bool isLeft : { false, true }) {
        SCOPED_TRACE(isLeft);
        ASSERT_TRUE(hasTakeOff);
        Play(Segment("first", Jump("aside", "IS_RETURN='1' IS_RESTORESNAPONRETURN='1'") + Say("back"))
            + Segment("aside", Event("<EVENT.SNAPSHOT FILENAME='lessons.snp'/>") + Say("away")));
        Frames(5);
        EXPECT_FALSE(hasTakeOff) << "that of another flight";
        isLeft ? Press("TIMTLB", "TBEXIT") : ClickOk();
        Frames(6);
        EXPECT_TRUE(hasTakeOff);
    }
    Play(Event("<EVENT.SNAPSHOT FILENAME='lessons.snp'/>") + Say("stays"));
    Frames(5);
    EXPECT_FALSE(hasTakeOff);
}

TEST_F(Steering, DisabledKeysAreDeadUntilTheyAreEnabledOrTheLessonEnds)
{
    const std::string disable = Event("<EVENT.DISEN IS_FREEZE='1' IS_ACCELERATE='1'/>") + Say("locked");
    Play(disable + Event("<EVENT.DISEN IS_ACCELERATE='1'/>") + Say("half") + disable);
    for (const bool isFreezeAlive : { false, true }) {
        Press("TIMTLB", "TBFLFZ");
        Press("TIMTLB", "TBACCL");
        EXPECT_EQ(Station().flightFreeze, isFreezeAlive);
        EXPECT_FALSE(Station().accelerating);
        ClickOk();
    }
    Frames(2);
    ClickOk();
    Frames(2);
    Press("TIMTLB", "TBACCL");
    EXPECT_TRUE(Station().accelerating);
}

static int Brightness(const char* panel)
{
    RECT rect {};
    GetWindowRect(IBISgetVisiblePanel(panel)->window, &rect);
    int sum = 0;
    for (int x = rect.left; x < rect.right; x += 7)
        sum += GetGValue(Layer::PixelAt(x, rect.top + 40));
    return sum;
}

TEST_F(Steering, PanelsDimAndTheBackgroundChangesUntilTheLessonEnds)
{
    Start();
    const int head = Brightness("CONTROL"), bezel = Brightness("PFD");
    IBISclosePanelByName("MFD");
    Frames();
    const COLORREF usual = Layer::PixelAt(960, 300);
    Play(Event("<EVENT.DIMPANELS PERCENTAGE='50'><PANELS><PANEL NAME='none'/><PANEL NAME='CONTROL'/></PANELS>"
               "</EVENT.DIMPANELS>")
        + Event("<EVENT.APPLICATIONBACKGROUND><COLOR RED='10' BLUE='90'/></EVENT.APPLICATIONBACKGROUND>")
        + Say("one") + Event("<EVENT.DIMPANELS PERCENTAGE='150' IS_ALL='1'/>") + Say("all"));
    Frames(3);
    Picture("dimmed");
    EXPECT_NEAR(Brightness("CONTROL"), head / 2, head / 20);
    EXPECT_EQ(Brightness("PFD"), bezel);
    EXPECT_EQ(Layer::PixelAt(960, 300), RGB(10, 0, 90));
    ClickOk();
    Frames();
    EXPECT_EQ(Brightness("PFD"), 0);
    ClickOk();
    Frames(2);
    EXPECT_EQ(Brightness("CONTROL"), head);
    EXPECT_EQ(Layer::PixelAt(960, 300), usual);
}

TEST_F(Steering, TheDimDialogAddsEachPanelOnceAndDeletesTheSelected)
{
    enum { available = 102, dimmed, add, addAll, remove, removeAll, all, value = 120 };
    YLPE_Event& event = Load(Event("<EVENT.DIMPANELS PERCENTAGE='30'/>")).segments[0].events[0];
    const HWND dialog = Edit(event);
    const std::vector<PanelName> panels = Mailbox()->panels;
    auto select = [&](int list, std::initializer_list<int> lines) {
        for (const int line : lines)
            SendDlgItemMessageA(dialog, list, LB_SETSEL, TRUE, line);
    };
    select(available, { 0, 1, 2, 3 });
    Push(dialog, add);
    Push(dialog, add);
    select(dimmed, { 0, 2 });
    Picture("dim");
    Push(dialog, remove);
    EXPECT_EQ(LinesOf(dialog, dimmed), (Texts { panels[1].name, panels[3].name }));
    Push(dialog, addAll);
    EXPECT_EQ(TextOf(dialog, value), "30");
    Fill(dialog, value, "150");
    Push(dialog, all);
    EXPECT_FALSE(IsEnabled(dialog, available) || IsEnabled(dialog, removeAll));
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_DimPanelsEvData>().percentage, 150);
    EXPECT_EQ(event.As<YLPE_DimPanelsEvData>().panels.size(), panels.size());
    ExpectSavedWhole();
}

TEST_F(Steering, EachCheckBoxAndFieldLandsInItsPlace)
{
    EventList& events = Load(Event("<EVENT.DISEN/>") + Event("<EVENT.FLIGHTACTION/>")
        + Event("<EVENT.RUNEXE/>") + Event("<EVENT.WINMESSAGE CAPTION='kept'/>")
        + Event("<EVENT.COMMENT><COLOR GREEN='128'/></EVENT.COMMENT>")
        + Event("<EVENT.APPLICATIONBACKGROUND TYPE='2' NAME='a.bmp'><COLOR "
                "BLUE='90'/></EVENT.APPLICATIONBACKGROUND>"))
                            .segments[0]
                            .events;
    const struct {
        const char* picture;
        const char* button;
        std::vector<std::pair<int, const char*>> fields;
    } dialogs[] = {
        { "disable", "Resets/Freezes", {} },
        { "flight-action", "Ground Reset", {} },
        { "run", "End the lesson immediately", { { 102, "C:\\a b.exe" }, { 104, "-x" } } },
        { "message", nullptr, { { 102, "1025" }, { 103, "-7" }, { 104, "text" } } },
        { "comment", nullptr, {} },
        { "background", nullptr, {} },
    };
    for (size_t index = 0; const auto& [picture, button, fields] : dialogs) {
        const HWND dialog = Edit(events[index++]);
        if (button)
            Push(dialog, GetDlgCtrlID(FindWindowExA(dialog, nullptr, nullptr, button)));
        for (const auto& [id, text] : fields)
            Fill(dialog, id, text);
        Picture(picture);
        ASSERT_TRUE(EndEdit());
    }
    ExpectSavedWhole();
    const std::string saved = ReadWholeFile(lessons + "/saved.xlp").value();
    for (const char* expected : { "IS_REPOSITION=\"0\" IS_RESETFREEZE=\"1\"",
             "IS_TAKEOFF=\"0\" IS_GROUNDRESET=\"1\"", "a b.exe\" COMMANDLINE=\"-x\" TYPE=\"2\"",
             "MESSAGE=\"1025\" WPARAM=\"-7\" LPARAM=\"text\" CAPTION=\"kept\"" })
        EXPECT_NE(saved.find(expected), saved.npos) << expected;
}
