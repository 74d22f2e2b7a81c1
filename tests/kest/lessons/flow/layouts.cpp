// What lessons do to the cockpit itself, and that it is all undone.
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/ios/core/panelitems.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/trainer/layout.h"
#include "kest/lessons/events/trainer/panel.h"
#include "kest/lessons/events/trainer/panelkeys.h"
#include "kest/lessons/events/trainer/view.h"
#include "kest/main/application.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/items/edits.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/show.h"
#include "tests/kest/lessons/flow/flow.h"
#include "tests/kest/lessons/twomonitors.h"

#include <openfile.h>

class Layouts : public Flow {
protected:
    void SetUp() override
    {
        Write("other.cfg",
            "@QXVIBISv1.0\n@CONFIG:@CONFIG_002\n@COORDSTYLE:0,1280,960\n@DESIGNSIZE:1280,960\n"
            "@CONFIG000:{Cockpit},1,0\n@VARE000:TIMTLB,0,0,1280,45\n"
            "@CONFIG001:{Alone},2,0\n@VARE000:TIMTLB,0,0,1280,45\n@VARE001:MFD,100,100,640,570\n");
    }

    static std::string Layout(const std::string& name, const std::string& file = "")
    {
        return Event("<EVENT.LAYOUT NAME='" + name + "' FILENAME='" + file + "'/>");
    }

    static std::string Panel(const std::string& attributes, const std::string& place = "")
    {
        return Event("<EVENT.PANEL " + attributes + ">" + place + "</EVENT.PANEL>");
    }
    static std::string Lock(const std::string& panel, const std::string& key, bool isLocked)
    {
        return Event("<EVENT.PANELKEYS NAME='" + panel + "'><KEYS><KEY NAME='" + key + "' IS_LOCKED='"
            + std::to_string(isLocked) + "'/></KEYS></EVENT.PANELKEYS>");
    }
    static bool IsLocked(const char* panel, const char* key)
    {
        return IBISfindHotspot(panelSystem.root, panel, key)->isLocked;
    }

    // Every panel that shows, with its place.
    static Texts Shown()
    {
        Texts panels;
        EachPanelBelow(*panelSystem.root, [&](const VARE_PANEL& panel) {
            if (!panel.isVisible || !IsWindowVisible(panel.window))
                return;
            const RECT rect = ClientInMainWindow(panel.window);
            panels.push_back(panel.name + " " + std::to_string(rect.left) + " " + std::to_string(rect.top)
                + " " + std::to_string(rect.right) + " " + std::to_string(rect.bottom));
        });
        std::ranges::sort(panels);
        return panels;
    }

    void Use(const char* layout)
    {
        Start();
        IBISapplyLayout(layout, panelSystem.ownConfig);
        Frames();
    }
};

TEST_F(Layouts, ALessonBringsItsOwnAndTheEndTheOldOne)
{
    Use("Cockpit");
    const Texts cockpit = Shown();
    for (const char* before : { "Flight display", "Multi-function display", "Large on click", "Cockpit" }) {
        SCOPED_TRACE(before);
        Use(before);
        const Texts old = Shown();
        Play(Layout("none") + Layout("cockpit") + Say("one") + Layout("Alone", "other.cfg") + Say("two")
            + Layout("Cockpit") + Say("three"));
        Frames(4);
        EXPECT_EQ(Said(), Texts { "one" });
        EXPECT_EQ(Shown(), cockpit);
        ClickOk();
        Frames(3);
        EXPECT_EQ(Shown(), (Texts { "MFD 100 100 740 670", "TIMTLB 0 0 1280 45" }));
        ClickOk();
        Frames(3);
        EXPECT_EQ(Shown(), cockpit) << "without a file the trainer's own layouts count";
        ClickOk();
        Frames(2);
        EXPECT_FALSE(Published().running);
        EXPECT_EQ(Shown(), old);
        EXPECT_EQ(IBIScfgCurrent(panelSystem.config)->name, before);
        EXPECT_EQ(Boxes(),
            Texts { "The layout \"none\" is missing or damaged in cockpit.cfg.\n"
                    "The lesson may point at the wrong places." });
    }
}

TEST_F(Layouts, ADamagedFileLeavesTheCockpitAsItIs)
{
    Use("Cockpit");
    const Texts cockpit = Shown();
    const std::string head = "@QXVIBISv1.0\n@CONFIG:@CONFIG_001\n@COORDSTYLE:0,1280,960\n";
    const struct {
        std::string content;
        size_t boxes; // the last one says what it means for the lesson
    } cases[] = {
        { "", 1 },
        { head.substr(head.find('\n') + 1) + "@CONFIG000:{Mine},1,0\n@VARE000:MFD,0,0,640,570\n", 2 },
        { head + "@CONFIG000:{Mine},2,0\n@VARE000:MFD,0,0,640,570\n", 1 }, // cut short
    };
    for (const auto& [content, boxes] : cases) {
        SCOPED_TRACE(content);
        Write("damaged.cfg", content);
        Play(Layout("Mine", "damaged.cfg") + Say("on"));
        Frames(3);
        EXPECT_EQ(Said(), Texts { "on" });
        EXPECT_EQ(Shown(), cockpit);
        EXPECT_EQ(Boxes().size(), boxes);
        ClickOk();
        Frames(2);
    }
}

TEST_F(Layouts, OnlyThePanelIsMissingThatThisStationDoesNotHave)
{
    Use("Cockpit");
    Write("theirs.cfg",
        "@QXVIBISv1.0\n@CONFIG:@CONFIG_001\n@COORDSTYLE:0,1280,960\n@CONFIG000:{Theirs},3,0\n"
        "@VARE000:TIMTLB,0,0,1280,45\n@VARE001:NONE,0,45,640,570\n@VARE002:MFD,100,100,640,570\n");
    Play(Layout("Theirs", "theirs.cfg") + Say("on"));
    Frames(3);
    EXPECT_EQ(Shown(), (Texts { "MFD 100 100 740 670", "TIMTLB 0 0 1280 45" }));
    EXPECT_NE(Boxes().at(0).find("unable to find NONE panel"), std::string::npos);
}

TEST_F(Layouts, AJumpThatRestoresTheScreenAndAFreePlayLeadBackToTheLessonsOwn)
{
    Use("Cockpit");
    const Texts cockpit = Shown();
    Use("Flight display");
    const Texts old = Shown();
    Play(Segment("first",
             Layout("Alone", "other.cfg") + Jump("aside", "IS_RETURN='1' IS_RESTORESCREENONRETURN='1'")
                 + Say("back") + Event("<EVENT.ENDLESSON/>"))
        + Segment("aside", Layout("Cockpit") + Say("away")));
    Frames(6);
    EXPECT_EQ(Shown(), cockpit);
    ClickOk();
    Frames(3);
    const Texts alone { "MFD 100 100 740 670", "TIMTLB 0 0 1280 45" };
    EXPECT_EQ(Said(), Texts { "back" });
    EXPECT_EQ(Shown(), alone);

    Press("TIMTLB", "TBFRPY");
    EXPECT_EQ(Shown(), old);
    Use("Multi-function display");
    Press("TIMTLB", "TBFRPY");
    Frames();
    EXPECT_EQ(Shown(), alone);
    EXPECT_EQ(Said(), Texts { "back" });
    ClickOk();
    Frames(2);
    EXPECT_EQ(Shown(), old);
}

TEST_F(Layouts, TheDialogKnowsTheLayoutsOfTheFile)
{
    enum { nameBox = 102, fileField, test = 1102 };
    YLPE_Event& event = Load(Layout("Cockpit")).segments[0].events[0];
    const Texts cockpit = Shown();
    const HWND dialog = Edit(event);
    Picture("layoutdialog");
    auto names = [&] {
        Texts lines;
        char text[300] = "";
        while (SendDlgItemMessageA(dialog, nameBox, CB_GETLBTEXT, lines.size(), LPARAM(text)) != CB_ERR)
            lines.push_back(text);
        return lines;
    };
    EXPECT_EQ(
        names(), (Texts { "Cockpit", "Flight display", "Multi-function display", "Large on click", "IOS" }));
    Fill(dialog, fileField, lessons + "\\other.cfg");
    EXPECT_EQ(names(), (Texts { "Cockpit", "Alone" }));
    Fill(dialog, nameBox, "Nowhere");
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), Texts { "There is no layout \"Nowhere\" in other.cfg" });
    Choose(dialog, nameBox, 1);
    Push(dialog, test);
    Frames(10);
    EXPECT_EQ(Shown().size(), 2u) << "a test stands until it is stopped";
    Push(dialog, test);
    Frames(3);
    EXPECT_EQ(Shown(), cockpit);
    EXPECT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_LayoutEvData>().name, "Alone");
    ExpectSavedWhole();
}

TEST_F(Layouts, ATestThatEndsALessonAlsoLeadsBackToTheOldOne)
{
    enum { test = 1102 };
    Use("Cockpit");
    const Texts cockpit = Shown();
    YLPE_Event& event = Load(Panel("ACTION='1' NAME='MFD'")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Play(Layout("Flight display") + Say("one"));
    Frames(3);
    ASSERT_NE(Shown(), cockpit);
    Push(dialog, test);
    Frames(5);
    EXPECT_EQ(Shown().size(), cockpit.size() - 1);
    Push(dialog, test);
    Frames(3);
    EXPECT_EQ(Shown(), cockpit);
    EXPECT_TRUE(EndEdit());
}

TEST_F(Layouts, TheLayoutEditorRestoresTheStudentsOwnWhenTheLessonHasEndedMeanwhile)
{
    Use("Cockpit");
    const Texts cockpit = Shown();
    Play(Layout("Flight display") + Say("one"));
    Frames(3);
    Layer::TypeKey(VK_F11);
    Frames(5);
    const HWND editor = FindWindowA("LAYOUTED", nullptr);
    ASSERT_TRUE(editor);
    ClickOk();
    Frames(3);
    PostMessageA(editor, WM_CLOSE, 0, 0);
    Frames(5);
    EXPECT_EQ(Boxes(), Texts { "Do you want to restore the\noriginal layout?" });
    EXPECT_EQ(Shown(), cockpit);
}

TEST_F(Layouts, TheLayoutEditorLeavesALessonItsOwnFlight)
{
    auto frequency = [] { return SharedData.GSHWCONTROL->navFrequency; };
    Use("Cockpit");
    Press("CONTROL", "NavFreq_Plus");
    const double lessons = frequency();
    ASSERT_EQ(SnapWriteFile("lessons.snp", this->lessons.c_str()), 0);
    Press("CONTROL", "NavFreq_Minus");
    Use("Flight display");
    const Texts old = Shown();
    Layer::TypeKey(VK_F11);
    Frames(5);
    const HWND editor = FindWindowA("LAYOUTED", nullptr);
    ASSERT_TRUE(editor);
    Play(
        Layout("Cockpit") + Event("<EVENT.SNAPSHOT FILENAME='lessons.snp' IS_KEEPLAYOUT='1'/>") + Say("one"));
    Frames(5);
    const Texts cockpit = Shown();
    IBISclosePanelByName("MFD");
    PostMessageA(editor, WM_CLOSE, 0, 0);
    Frames(5);
    EXPECT_EQ(Boxes(), Texts { "Do you want to restore the\noriginal layout?" });
    EXPECT_EQ(frequency(), lessons);
    EXPECT_EQ(Shown(), cockpit);
    ClickOk();
    Frames(3);
    EXPECT_EQ(Shown(), old);
}

TEST_F(Layouts, TheLayoutEditorLeavesALessonThePanelsOfItsWayBack)
{
    Use("Flight display");
    Layer::TypeKey(VK_F11);
    Frames(5);
    Play(Segment("first",
             Layout("Cockpit") + Say("one") + Jump("aside", "IS_RETURN='1' IS_RESTORESCREENONRETURN='1'")
                 + Say("back"))
        + Segment("aside", Layout("Multi-function display") + Say("away")));
    Frames(4);
    const Texts cockpit = Shown();
    for (const char* next : { "away", "back" }) {
        ClickOk();
        Frames(6);
        ASSERT_EQ(Said(), Texts { next });
    }
    ASSERT_EQ(Shown(), cockpit);
    PostMessageA(FindWindowA("LAYOUTED", nullptr), WM_CLOSE, 0, 0);
    Frames(5);
    EXPECT_EQ(Shown(), cockpit);
}

TEST_F(Layouts, TheLayoutEditorLeavesAFlightThatWasLoadedMeanwhile)
{
    auto frequency = [] { return SharedData.GSHWCONTROL->navFrequency; };
    Use("Cockpit");
    Press("CONTROL", "NavFreq_Plus");
    const double loaded = frequency();
    ASSERT_EQ(SnapWriteFile("loaded.snp", folder.c_str()), 0);
    Press("CONTROL", "NavFreq_Minus");
    ASSERT_NE(frequency(), loaded);
    Use("Flight display");
    const Texts old = Shown();
    Layer::TypeKey(VK_F11);
    Frames(5);
    {
        std::lock_guard lock(application.published.hostLock);
        application.published.snapshotRequests.push_back({ 1, true, "loaded.snp", folder });
    }
    Frames(3);
    ASSERT_NE(Shown(), old);
    PostMessageA(FindWindowA("LAYOUTED", nullptr), WM_CLOSE, 0, 0);
    Frames(5);
    EXPECT_EQ(frequency(), loaded);
    EXPECT_EQ(Shown(), old);
}

TEST_F(Layouts, TheLayoutEditorGivesBackTheFlightThatItFoundInALessonUnlessAnotherHasCome)
{
    auto frequency = [] { return SharedData.GSHWCONTROL->navFrequency; };
    const std::string opensPanels = Event("<EVENT.FLIGHTACTION IS_FREEPLAY='1'/>");
    for (const bool hasWayBack : { true, false }) {
        SCOPED_TRACE(hasWayBack);
        Use("Cockpit");
        const double own = frequency();
        if (hasWayBack)
            Play(Segment("first", Jump("aside", "IS_RETURN='1' IS_RESTORESNAPONRETURN='1'"))
                + Segment("aside", opensPanels + Say("away")));
        else
            Play(opensPanels + Say("away"));
        Frames(3);
        Press("CONTROL", "NavFreq_Plus");
        SetFocus(application.published.mainWindow);
        Layer::TypeKey(VK_F11);
        Frames(5);
        ASSERT_TRUE(FindWindowA("LAYOUTED", nullptr));
        Press("CONTROL", "NavFreq_Plus");
        Frames(2);
        ASSERT_NEAR(frequency(), own + 0.1, 1e-4);
        Press("TIMTLB", "TBEXIT");
        Frames(6);
        EXPECT_NEAR(frequency(), hasWayBack ? own : own + 0.1, 1e-4);
        PostMessageA(FindWindowA("LAYOUTED", nullptr), WM_CLOSE, 0, 0);
        Frames(6);
        EXPECT_EQ(Boxes(), Texts { "Do you want to restore the\noriginal layout?" });
        EXPECT_NEAR(frequency(), hasWayBack ? own : own + 0.05, 1e-4);
    }
}

TEST_F(Layouts, TheLayoutEditorLeavesTheInstructorsFlightAlsoBehindALessonsFreePlay)
{
    auto frequency = [] { return SharedData.GSHWCONTROL->navFrequency; };
    Use("Cockpit");
    Press("CONTROL", "NavFreq_Plus");
    const double loaded = frequency();
    ASSERT_EQ(SnapWriteFile("loaded.snp", folder.c_str()), 0);
    Press("CONTROL", "NavFreq_Minus");
    SetFocus(application.published.mainWindow);
    Layer::TypeKey(VK_F11);
    Frames(5);
    ASSERT_TRUE(FindWindowA("LAYOUTED", nullptr));
    {
        std::lock_guard lock(application.published.hostLock);
        application.published.snapshotRequests.push_back({ 1, true, "loaded.snp", folder });
    }
    Frames(3);
    Play(Say("one"));
    Frames(3);
    for (int press = 0; press < 2; press++) {
        Press("TIMTLB", "TBFRPY");
        Frames(6);
    }
    Press("TIMTLB", "TBEXIT");
    Frames(6);
    ASSERT_FALSE(Published().running);
    ASSERT_NEAR(frequency(), loaded, 1e-4);
    PostMessageA(FindWindowA("LAYOUTED", nullptr), WM_CLOSE, 0, 0);
    Frames(6);
    EXPECT_NEAR(frequency(), loaded, 1e-4);
}

TEST_F(Layouts, TheToolbarStaysWholeAndOnTopWhateverALessonShows)
{
    Write("toolbars.cfg",
        "@QXVIBISv1.0\n@CONFIG:@CONFIG_004\n@COORDSTYLE:0,1280,960\n@DESIGNSIZE:1280,960\n"
        "@CONFIG000:{None},1,0\n@VARE000:MFD,100,100,640,570\n"
        "@CONFIG001:{Tiny},1,0\n@VARE000:TIMTLB,0,0,10,10\n"
        "@CONFIG002:{Outside},1,0\n@VARE000:TIMTLB,2000,0,1280,45\n"
        "@CONFIG003:{Covered},2,0\n@VARE000:TIMTLB,0,0,1280,45\n@VARE001:PFD,0,0,1280,960\n");
    for (const std::string& content : { Layout("None", "toolbars.cfg"), Layout("Tiny", "toolbars.cfg"),
             Layout("Outside", "toolbars.cfg"), Layout("Covered", "toolbars.cfg"), Panel("ACTION='2'"),
             Panel("NAME='PFD' PLACE='1'", "<LOCATION X='0' Y='0'/><SIZE WIDTH='1280' HEIGHT='960'/>") }) {
        SCOPED_TRACE(content);
        Use("Cockpit");
        const Texts old = Shown();
        Play(Say("over the toolbar", false, 0) + content + Say("on"));
        Frames(5);
        EXPECT_EQ(Boxes(), Texts {});
        EXPECT_NE(Shown(), old);
        const VARE_PANEL* toolbar = IBISgetVisiblePanel("TIMTLB");
        ASSERT_TRUE(toolbar);
        const Texts shown = Shown();
        EXPECT_EQ(std::ranges::count(shown, "TIMTLB 0 0 1280 45"), 1) << testing::PrintToString(shown);
        RECT rect {};
        IBISgetHotspotRectByName("TIMTLB", "TBEXIT", &rect);
        EXPECT_EQ(
            WindowFromPoint({ (rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2 }), toolbar->window);
        EXPECT_NE(WindowFromPoint({ 110, 10 }), toolbar->window)
            << "but the lesson's own windows stay above it";
        Press("TIMTLB", "TBEXIT");
        Frames(3);
        EXPECT_FALSE(Published().running);
        EXPECT_EQ(Shown(), old);
    }
}

TEST_F(Layouts, AToolbarThatOnlyTheLessonHasBroughtStaysToo)
{
    Use("Cockpit");
    IBISclosePanelByName("TIMTLB");
    Frames();
    Play(Layout("Flight display") + Panel("ACTION='2'") + Say("on"));
    Frames(5);
    EXPECT_EQ(Shown(), Texts { "TIMTLB 0 0 1280 45" });
}

TEST_F(Layouts, PanelsComeWhereTheLessonPutsThemAndGoWithIt)
{
    Use("Flight display");
    const Texts old = Shown();
    const std::string here = "<LOCATION X='700' Y='100'/><SIZE WIDTH='400' HEIGHT='300'/>";
    Play(Panel("NAME='none'") + Panel("NAME='MFD'") + Say("layout") + Panel("NAME='MFD' PLACE='1'", here)
        + Say("here") + Panel("ACTION='2'") + Say("none")
        + Panel("NAME='PFD' IS_FLOATING='1' PLACE='1'", here) + Say("floating")
        + Panel("ACTION='1' NAME='pfd'") + Panel("ACTION='1' NAME='timtlb'") + Lock("TIMTLB", "TBEXIT", true)
        + Say("closed"));
    const std::string toolbar = "TIMTLB 0 0 1280 45";
    Texts withPanel = old;
    for (const char* place : { "MFD 640 45 1280 615", "MFD 700 100 1100 400" }) {
        Frames(4);
        withPanel = old;
        withPanel.push_back(place);
        std::ranges::sort(withPanel);
        EXPECT_EQ(Shown(), withPanel);
        ClickOk(); // the text lies over the panel
    }
    Frames(3);
    EXPECT_EQ(Shown(), Texts { toolbar }) << "by which the student leaves the lesson";
    ClickOk();
    Frames(3);
    EXPECT_EQ(Shown(), (Texts { "PFD 700 100 1100 400", toolbar }));
    EXPECT_TRUE(IBISgetVisiblePanel("PFD")->isFloating);
    ClickOk();
    Frames(3);
    EXPECT_EQ(Shown(), Texts { toolbar });
    Press("TIMTLB", "TBEXIT");
    EXPECT_EQ(Shown(), old);
    EXPECT_FALSE(IBISgetVisiblePanel("PFD")->isFloating);
}

TEST_F(Layouts, AGroupComesWholeAndItsPanelsGoBackToTheirPlaces)
{
    Use("Cockpit");
    const Texts old = Shown();
    auto with = [&](const char* group) { // in place of its panels
        Texts shown = old;
        std::erase_if(shown, [](const std::string& panel) {
            return panel.starts_with("PFD ") || panel.starts_with("MFD ") || panel.starts_with("CONTROL ");
        });
        shown.push_back(group);
        std::ranges::sort(shown);
        return shown;
    };
    const std::string here = "<LOCATION X='100' Y='100'/><SIZE WIDTH='640' HEIGHT='457'/>";
    for (const char* floating : { "0", "1" }) {
        SCOPED_TRACE(floating);
        Play(Panel("NAME='VFD' PLACE='1' IS_FLOATING='" + std::string(floating) + "'", here) + Say("group"));
        Frames(3);
        EXPECT_EQ(Shown(), with("VFD 100 100 740 557"));
        for (const char* name : { "PFD", "MFD", "CONTROL" })
            EXPECT_TRUE(IBISisInParentWindow(IBISfindPanel(panelSystem.root, name), nullptr)) << name;
        EXPECT_EQ(IBISfindPanel(panelSystem.root, "MFD")->rect.current.right, 640);
        ClickOk();
        Frames(2);
        EXPECT_EQ(Shown(), old);
    }
    Play(Panel("NAME='VFD'") + Say("no layout has it"));
    Frames(3);
    EXPECT_EQ(Shown(), with("VFD 0 45 1280 960")) << "below the toolbar";
}

TEST_F(Layouts, AnInstructorsPageOfTheLessonsShowsTheWeatherChangesNoneAndCanBeAskedAbout)
{
    const std::string closeKey = Event("<EVENT.HOTSPOT><LOCATION X='1170' Y='915'/>"
                                       "<SIZE WIDTH='90' HEIGHT='35'/></EVENT.HOTSPOT>");
    Play(Panel("NAME='TISIMC04'") + Say("over the page", true, 700) + closeKey + Say("asked")
        + Say("looking"));
    Frames(3);
    Click(IBISgetEditWindow("TISIMC04", "PRESSURE_inHg"));
    Layer::TypeText("1");
    Layer::TypeKey(VK_RETURN);
    Frames(2);
    EXPECT_EQ(PanelItems("TISIMC04").Typed("PRESSURE_inHg"), "29.92");
    ClickOk();
    EXPECT_EQ(Said(), Texts {}) << "the text lies over the page";
    Press("TISIMC04", "TBSMCL");
    EXPECT_EQ(Said(), Texts { "asked" });
    EXPECT_TRUE(IBISgetVisiblePanel("TISIMC04")) << "that click was the answer";
    ClickOk();
    Press("TISIMC04", "TBSMCL");
    EXPECT_FALSE(IBISgetVisiblePanel("TISIMC04"));
    EXPECT_NEAR(SharedData.GIOS->pressureInHg, 29.92, 0.001);
    EXPECT_EQ(SharedData.GIOS->windAltitude[1], 6000);
}

TEST_F(Layouts, TheKeysThatLeadThroughALessonAnswerWhateverIsOpen)
{
    for (const char* options : { "", twoMonitors }) {
        Stop();
        Start(options);
        Play(Pause("IS_PROMPT='1'") + Say("done"));
        Frames(3);
        Press("TIMTLB", "TBMENU");
        Press("TISIMC00", "LRUNWAY");
        EXPECT_TRUE(IBISgetVisiblePanel("TIKBD00"));
        Press("TIMTLB", "TBPAUS");
        EXPECT_EQ(Said(), Texts { "done" });
        Press("TIMTLB", "TBEXIT");
        EXPECT_FALSE(Published().running);
    }
}

// What somebody opens later lies above the question.
TEST_F(Layouts, AQuestionIsAboutWhatWasOpenWhenItBegan)
{
    const std::string opensPages = Event("<EVENT.KEYSEQUENCE SPEED='90'><KEYSTROKE PANEL='TIMTLB' "
                                         "HOTSPOT='TBMENU'/></EVENT.KEYSEQUENCE>"),
                      weights = Event("<EVENT.HOTSPOT><LOCATION X='18' Y='670'/>"
                                      "<SIZE WIDTH='445' HEIGHT='145'/></EVENT.HOTSPOT>");
    for (const bool isAboutPage : { true, false }) {
        Play((isAboutPage ? opensPages : "") + weights + Say("answered"));
        Frames(60);
        if (!isAboutPage)
            Press("TIMTLB", "TBMENU");
        const HWND field = IBISgetEditWindow("TISIMC00", "GROSS_WT");
        Click(field);
        EXPECT_EQ(Said().size(), isAboutPage);
        EXPECT_EQ(GetFocus() == field, !isAboutPage);
        Press("TISIMC00", "TBSMCL");
        EXPECT_FALSE(IBISgetVisiblePanel("TISIMC00"));
    }
    Layer::Click(100, 700);
    Frames(2);
    EXPECT_EQ(Said(), Texts { "answered" });
}

TEST_F(Layouts, AQuestionGoesAlongToTheMonitorThatALessonTurnsTo)
{
    Start(twoMonitors);
    Play(Event("<EVENT.TEXT><TEXTSTRUCT><DESCRIPTION>there</DESCRIPTION><LOCATION X='1500' Y='300'/>"
               "</TEXTSTRUCT></EVENT.TEXT>")
        + Event("<EVENT.HOTSPOT><LOCATION X='1700' Y='500'/><SIZE WIDTH='200' HEIGHT='200'/></EVENT.HOTSPOT>")
        + Say("answered"));
    Frames(10);
    const POINT view = sharedEngine.viewOffset;
    EXPECT_GT(view.x, 0);
    Layer::Click(1750 - view.x, 550);
    Frames(3);
    EXPECT_EQ(Said().back(), "answered");
}

TEST_F(Layouts, TheTabOfAPageThatTheLessonShowsOpensThatPage)
{
    Play(Panel("NAME='TISIMC01'") + Panel("NAME='TISIMC04'") + Say("two", true, 200));
    Frames(4);
    Press("TIMTLB", "TBMENU");
    for (const char* page : { "TISIMC04", "TISIMC01", "TISIMC04" }) {
        Press("TITABS", page == std::string("TISIMC04") ? "TBTAB4" : "TBTAB1");
        const VARE_PANEL* shown = IBISgetVisiblePanel(page);
        ASSERT_TRUE(shown);
        const RECT rect = ClientInMainWindow(shown->window);
        EXPECT_EQ(WindowFromPoint({ rect.left + 5, (rect.top + rect.bottom) / 2 }), shown->window) << page;
    }
    Click(IBISgetEditWindow("TISIMC04", "PRESSURE_inHg"));
    Layer::TypeText("30.10");
    Layer::TypeKey(VK_RETURN);
    Frames(5);
    EXPECT_NEAR(SharedData.GIOS->pressureInHg, 30.10, 0.001);
}

TEST_F(Layouts, TwoInstructorsPagesOfTheLessonsCloseOneAfterTheOther)
{
    for (const std::string& tabs : { std::string(), Panel("NAME='TITABS'") }) {
        SCOPED_TRACE(tabs);
        Play(tabs + Panel("NAME='TISIMC01'") + Panel("NAME='TISIMC02'") + Say("two", true, 200));
        Frames(4);
        Press("TISIMC02", "TBSMCL");
        EXPECT_FALSE(IBISgetVisiblePanel("TISIMC02"));
        EXPECT_TRUE(IBISgetVisiblePanel("TISIMC01"));
        Press("TISIMC01", "TBSMCL");
        EXPECT_FALSE(IBISgetVisiblePanel("TISIMC01"));
        ClickOk();
        Frames(2);
    }
}

// A lesson may come from anywhere, and a panel's pictures are as large as the panel.
TEST_F(Layouts, NoLessonMakesAPanelLargerThanALayoutMay)
{
    Start();
    Play(Panel("NAME='MFD' PLACE='1'", "<LOCATION X='0' Y='100'/><SIZE WIDTH='8190' HEIGHT='8190'/>")
        + Say("large"));
    Frames(2);
    const RECT place = IBISfindPanel(panelSystem.root, "MFD")->rect.current;
    EXPECT_EQ(Width(place), 8190);
    EXPECT_LE(int64_t(Width(place)) * Height(place), PlaceLimits::largestArea);
}

TEST_F(Layouts, LockedKeysAreDeadUntilTheyAreUnlockedOrTheStudentIsOnHisOwn)
{
    Play(Lock("CONTROL", "NavFreq_Plus", true) + Lock("TIMTLB", "TBFLFZ", true) + Say("locked")
        + Lock("CONTROL", "NavFreq_Plus", false) + Say("unlocked") + Lock("CONTROL", "NavFreq_Plus", true)
        + Say("again"));
    auto expect = [](bool control, bool toolbar) {
        EXPECT_EQ(IsLocked("CONTROL", "NavFreq_Plus"), control);
        EXPECT_EQ(IsLocked("TIMTLB", "TBFLFZ"), toolbar);
    };
    Frames(6);
    expect(true, true);
    Press("TIMTLB", "TBFRPY");
    expect(false, false);
    Press("TIMTLB", "TBFRPY");
    Frames(2);
    expect(true, true);
    ClickOk();
    Frames(3);
    expect(false, true);
    ClickOk();
    Frames(3);
    expect(true, true);
    ClickOk();
    Frames(2);
    expect(false, false);
}

// SWAP is dim for the mouse while both displays show.
TEST_F(Layouts, ALessonLocksAndPressesTheKeyThatExchangesTheDisplaysAsAnyOther)
{
    Play(Lock("MFD", "Change_Panel", true) + Layout("Multi-function display") + Say("alone")
        + Layout("Cockpit")
        + Event("<EVENT.KEYSEQUENCE SPEED='250'><KEYSTROKE PANEL='PFD' HOTSPOT='Change_Panel'/>"
                "</EVENT.KEYSEQUENCE>")
        + Say("pressed") + Panel("ACTION='1' NAME='MFD'") + Say("exchanged"));
    Frames(5);
    ASSERT_EQ(Said(), Texts { "alone" });
    EXPECT_TRUE(IsLocked("MFD", "Change_Panel"));
    ClickOk();
    Frames(30);
    ASSERT_EQ(Said(), Texts { "pressed" });
    EXPECT_TRUE(IBISgetVisiblePanel("PFD") && IBISgetVisiblePanel("MFD"));
    ClickOk();
    Frames(5);
    EXPECT_TRUE(IBISgetVisiblePanel("MFD"));
    EXPECT_FALSE(IBISgetVisiblePanel("PFD"));
}

TEST_F(Layouts, TheKeysDialogShowsHowTheKeysOfThePanelStand)
{
    enum { presentList = 103, eventList, lock, unlock, remove };
    YLPE_Event& event = Load(Lock("CONTROL", "gone", false)).segments[0].events[0];
    IBISpressHotspot(panelSystem.root, "CONTROL", "NavFreq_Plus");
    const HWND dialog = Edit(event);
    Frames(3);
    Picture("keysdialog");
    const Texts present = LinesOf(dialog, presentList);
    const auto line = std::ranges::find(present, "NavFreq_Plus  (locked)") - present.begin();
    ASSERT_LT(size_t(line), present.size());
    SendDlgItemMessageA(dialog, presentList, LB_SETSEL, TRUE, line);
    Push(dialog, lock);
    EXPECT_EQ(LinesOf(dialog, eventList), (Texts { "unlock gone", "lock NavFreq_Plus" }));
    SendDlgItemMessageA(dialog, eventList, LB_SETSEL, TRUE, 0);
    Push(dialog, remove);
    EXPECT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_PanelKeysEvData>().keys.size(), 1u);
    ExpectSavedWhole();
}

TEST_F(Layouts, TheViewScrollsToAPlaceOrAPanelAndBack)
{
    Start(twoMonitors);
    Frames(5);
    auto view = [] { return POINT(sharedEngine.viewOffset).x; };
    Play(Event("<EVENT.VIEW TARGET='1' NAME='MFD'/>") + Pause("VALUE='1000'")
        + Event("<EVENT.VIEW><PLACE X='1000' Y='100'/></EVENT.VIEW>") + Pause("VALUE='60000'"));
    Frames(4);
    EXPECT_EQ(view(), 1280);
    EXPECT_EQ(ClientInMainWindow(IBISgetVisiblePanel("TIMTLB")->window).left, -1280)
        << "it stays where it was";
    Frames(12);
    EXPECT_EQ(view(), 360);
    Press("TIMTLB", "TBSKIP");
    EXPECT_EQ(view(), 0);
}
