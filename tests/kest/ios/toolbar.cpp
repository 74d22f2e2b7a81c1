// The toolbar with a lesson, with its files and tips, and the way out.
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/tooltips.h"
#include "tests/kest/ios/station.h"
#include "tests/kest/panelclicks.h"

#include <openfile.h>

class ToolbarKeys : public Station {
protected:
    ToolbarKeys()
    {
        Layer::HearDebugOutput([this](const std::string& line) {
            if (line.starts_with("open "))
                opened.push_back(line.substr(line.rfind('\\') + 1));
        });
    }
    ~ToolbarKeys() override { Layer::HearDebugOutput({}); }

    // In how many frames a flag stands after a click.
    int FramesWith(const bool& flag, const char* hotspot, const char* panel = "TIMTLB")
    {
        RECT place;
        IBISgetHotspotRectByName(panel, hotspot, &place);
        Layer::Click(place.left + 5, place.top + 5);
        int frames = 0;
        for (int i = 0; i < 6; i++) {
            Frames(1);
            frames += flag;
        }
        return frames;
    }

    void Request(bool& flag)
    {
        flag = true;
        Frames(1);
        flag = false;
        Frames(3);
    }

    void PressFunctionKey(int number)
    {
        app.functionKeys[number - 1] = true;
        Frames(2);
    }

    LessonInterface& lesson = lessons.published;
    std::vector<std::string> opened; // by the shell
};

TEST_F(ToolbarKeys, ExitLeavesAtOnceOrAsksFirst)
{
    Start({ { "ENABLE/DISABLE", "EXIT_MENU", "0" } });
    EXPECT_EQ(FramesWith(lesson.exitToHostRequest, "TBEXIT"), 1);

    OptionsDat.Set("ENABLE/DISABLE", "EXIT_TO_PARENT", "0");
    Restart();
    EXPECT_EQ(FramesWith(lesson.exitToHostRequest, "TBEXIT"), 0);
    EXPECT_TRUE(IsShown("TIEXIT"));

    OptionsDat.Set("ENABLE/DISABLE", "EXIT_MENU", "1");
    Restart();
    EXPECT_EQ(FramesWith(published.exitToParent, "TBEXIT"), 1);
}

TEST_F(ToolbarKeys, ExitDoesNotReadLessonsWhereFlightsBeginOnTheRunway)
{
    auto face = [] { return IBISfindHotspot(panelSystem.root, "TIMTLB", "TBEXIT")->state; };
    Start({ { "CONFIGURATION", "CONFIGURATION", "1" }, { "ENABLE/DISABLE", "EXIT_MENU", "1" } });
    const auto lessonsMenu = face();
    OptionsDat.Set("ENABLE/DISABLE", "EXIT_MENU", "0");
    for (const char* exitToParent : { "0", "1" }) {
        OptionsDat.Set("ENABLE/DISABLE", "EXIT_TO_PARENT", exitToParent);
        Restart();
        EXPECT_NE(face(), lessonsMenu) << exitToParent;
    }
    OptionsDat.Set("ENABLE/DISABLE", "EXIT_TO_PARENT", "0");
    Restart();
    Click("TBEXIT");
    EXPECT_TRUE(IsShown("TIEXIT")) << "it still asks first";
}

TEST_F(ToolbarKeys, ALessonOffersItsKeysAndLocksOthersUntilItEnds)
{
    Start();
    CRtx::EnableModule("CLPN@cLPN", false); // the test plays its part
    EXPECT_FALSE(IsUsable("TIMTLB", "TBPAUS"));
    lesson.running = lesson.skipAvailable = lesson.lockFreeze = true;
    lesson.lockedHotspots = { { "TIMTLB", "tbmenu", true } };
    Request(lesson.lockRequest);
    lesson.lockedHotspots.clear();
    EXPECT_FALSE(
        IsUsable("TIMTLB", "TBFLFZ") || IsUsable("TIMTLB", "TBMENU") || IsUsable("TIMTLB", "TBREPT"));
    EXPECT_TRUE(IsUsable("TIMTLB", "TBACCL"));
    EXPECT_EQ(FramesWith(published.lessonSkip, "TBSKIP"), 1);
    EXPECT_EQ(FramesWith(published.lessonPauseOneShot, "TBPAUS"), 0);

    lesson.waitingForContinue = true;
    EXPECT_EQ(FramesWith(published.lessonPauseOneShot, "TBPAUS"), 1);
    EXPECT_TRUE(published.flightFreeze);
    EXPECT_EQ(IBISfindHotspot(panelSystem.root, "TIMTLB", "TBPAUS")->tooltip, "Lesson Continue");
    Click("TBFRPY");
    EXPECT_TRUE(published.lessonFreezeReplay);
    EXPECT_FALSE(IsUsable("TIMTLB", "TBSKIP"));

    lesson.running = false;
    Frames(3);
    EXPECT_TRUE(IsUsable("TIMTLB", "TBFLFZ") && IsUsable("TIMTLB", "TBMENU"));
    EXPECT_FALSE(IsUsable("TIMTLB", "TBFRPY") || published.lessonFreezeReplay);
}

TEST_F(ToolbarKeys, WhatTheyOpenWorksInALessonToo)
{
    Start();
    CRtx::EnableModule("CLPN@cLPN", false); // the test plays its part
    lesson.running = true;
    for (bool isLocked : { false, true }) {
        lesson.panelsLocked = isLocked;
        Click("TBSNAP");
        EXPECT_TRUE(published.flightFreeze);
        Click("TBSNCA");
        EXPECT_FALSE(IsShown("TISNAP") || published.flightFreeze);
        Click("TBFZMENU");
        Click("TBALFZ");
        EXPECT_EQ(published.altitudeFreeze, !isLocked);
    }
    Click("NavFreq_Plus");
    EXPECT_EQ(head.published.navFrequency, 108) << "the cockpit is the lesson's";
}

TEST_F(ToolbarKeys, APanelThatWaitsForAnAnswerIsSeen)
{
    Start({ { "FILE", "FILE_IBISCFG", "cockpit.cfg" } });
    IBISapplyLayout("Large on click", panelSystem.config);
    Click("TBSNAP");
    const HWND question = IBISgetVisiblePanel("TISNAP")->window;
    IBISfindLayoutRow("MFD")->popup.editPopup = true;
    IBISrefreshPanel("MFD");
    EXPECT_EQ(GetTopWindow(app.mainWindow), IBISgetVisiblePanel("MFD")->window);
    Frames(1);
    EXPECT_EQ(GetTopWindow(app.mainWindow), question);

    RECT place {};
    GetWindowRect(question, &place);
    MapWindowPoints(nullptr, app.mainWindow, reinterpret_cast<POINT*>(&place), 2);
    for (int width : { 40, 300 }) { // a lesson's pointer at one of its keys, and a picture
        const HWND shown = CreateWindowExA(0, "STATIC", "", WS_CHILD | WS_VISIBLE | SS_NOTIFY, place.left,
            place.top, width, place.bottom - place.top, app.mainWindow, nullptr, nullptr, nullptr);
        SetWindowPos(shown, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
        Frames(1);
        EXPECT_EQ(GetTopWindow(app.mainWindow), width < 100 ? shown : question);
        DestroyWindow(shown);
    }

    Click("TBMENU");
    EXPECT_FALSE(IsShown("TISNAP")) << "its keys would be dead";
    Key(VK_ESCAPE);

    ClickHotspot("TBREPOS", nullptr); // both at once
    Frames(1);
    ClickHotspot("TBSNAP", nullptr);
    Frames(5);
    EXPECT_FALSE(IsShown("TISNAP"));
    Key(VK_ESCAPE);
    EXPECT_FALSE(IsShown("TITABS"));
}

TEST_F(ToolbarKeys, ALessonsWishesOutlastTheirFrame)
{
    Start();
    CRtx::EnableModule("CLPN@cLPN", false); // the test plays its part
    Click("TBSTEN");
    lesson.running = lesson.acceleration = lesson.takeoff = true;
    Request(lesson.flightActionRequest);
    Frames(20);
    EXPECT_EQ(published.accelerationFactor, 10);
    EXPECT_TRUE(published.takeoffStarted);
    EXPECT_GT(aero.cas, 1);
}

TEST_F(ToolbarKeys, HelpOpensWhileItsFileIsThere)
{
    ReplaceWholeFile(folder + "/help.html", "");
    Start();
    Click("TBHELP");
    PressFunctionKey(1);
    EXPECT_EQ(opened, (std::vector<std::string> { "help.html\n", "help.html\n" }));

    std::filesystem::remove(folder + "/help.html");
    PressFunctionKey(1);
    EXPECT_EQ(opened.size(), 2u);
    EXPECT_FALSE(IsUsable("TIMTLB", "TBHELP"));
}

TEST_F(ToolbarKeys, FunctionKeysWriteTheCodeForDoorsAndResets)
{
    Start({ { "IOS_DEFAULT", "DOORCODEGENERATE", "1F9" },
        { "IOS_DEFAULT", "SYSTEMRESETCODEGENERATE", "1F12" }, { "IOS_DOOR_2", "DOOR_ENABLE", "0" } });
    PressFunctionKey(9);
    PressFunctionKey(12);
    EXPECT_EQ(opened, (std::vector<std::string> { "doorcode.cpp\n", "systemresetcode.cpp\n" }));
    EXPECT_EQ(ReadWholeFile(folder + "/data/doorcode.cpp"),
        "// Copy the following code to your input file.\n"
        "// NOTE: place the code inside your firstpass\n"
        "your_door_index = GIOS->GetDoorIndex(\"Left door\");\n"
        "your_door_index = GIOS->GetDoorIndex(\"Baggage door\");\n\n"
        "// Copy the following code to your input file.\n"
        "// NOTE: place the code outside your firstpass\n"
        "your_door_flag = GIOS->IsDoorClosed(your_door_index);\n"
        "your_door_flag = GIOS->IsDoorClosed(your_door_index);\n\n");
}

TEST_F(ToolbarKeys, TheRouteIsSavedUnderANameOfTheRightLength)
{
    Start({ { "IOS_FLIGHTPLAN_SAVE_BUTTON", "VISIBLE", "1" } });
    ClickField("NewWaypoint");
    Type("SAC");
    Click("AddWaypoint");

    Layer::AnswerBoxes(0);
    static std::vector<const char*> names;
    ReplaceWholeFile(folder + "/snapshots/TAKEN1.hfp", "another's");
    names = { "SACRAMENTO", "taken1", "SHORT.hfp" }; // from the back
    const HHOOK answering = SetWindowsHookExA(
        WH_CBT,
        [](int code, WPARAM window, LPARAM) -> LRESULT {
            constexpr int nameField = 1152;
            const HWND dialog = reinterpret_cast<HWND>(window);
            // The station's own hook keeps a message box's activation to itself.
            if (code == HCBT_SETFOCUS && (GetDlgCtrlID(dialog) == IDOK || GetDlgCtrlID(dialog) == IDYES))
                PostMessageA(GetParent(dialog), WM_COMMAND, GetDlgCtrlID(dialog) == IDOK ? IDOK : IDNO, 0);
            if (code == HCBT_ACTIVATE && GetDlgItem(dialog, nameField)) {
                SetDlgItemTextA(dialog, nameField, names.at(names.size() - 1));
                names.pop_back();
                PostMessageA(dialog, WM_COMMAND, IDOK, 0);
            }
            return 0;
        },
        nullptr, GetCurrentThreadId());
    EXPECT_EQ(FramesWith(published.flightPlanSaved, "TBSFPL"), 1);
    UnhookWindowsHookEx(answering);

    const std::string messages = Messages();
    EXPECT_TRUE(messages.starts_with("File Name must be 6-10 characters.\n")) << messages;
    EXPECT_TRUE(messages.ends_with("Replace existing file?")) << messages;
    EXPECT_EQ(ReadWholeFile(folder + "/snapshots/TAKEN1.hfp"), "another's");
    EXPECT_NE(
        ReadWholeFile(folder + "/snapshots/SACRAMENTO.hfp").value_or("").find("SAC 38."), std::string::npos);
}

TEST_F(ToolbarKeys, TheCockpitsTipsCanBeSwitchedOff)
{
    auto hasTip = [](const char* panel, const char* hotspot) {
        return IBIShasTooltip(IBISgetVisiblePanel(panel)->window, IBISfindHotspotIndex(panel, hotspot));
    };
    Start();
    EXPECT_TRUE(hasTip("TIMTLB", "TBSTEN") && hasTip("CONTROL", "AddWaypoint"));
    EXPECT_FALSE(hasTip("TIMTLB", "TBTOGA")) << "it is hidden";
    OpenTab(3);
    Click("TOOLTIP");
    EXPECT_TRUE(hasTip("TIMTLB", "TBSTEN"));
    EXPECT_FALSE(hasTip("CONTROL", "AddWaypoint"));
}

TEST_F(ToolbarKeys, OptionsHoldAKeyForGood)
{
    Start({ { "TIMTLB_BUTTON_1", "ENABLE", "0" }, { "IOS_X10", "ENABLE", "0" },
        { "IOS_FREEZEMENU", "VISIBLE", "0" } });
    EXPECT_FALSE(
        IsUsable("TIMTLB", "TBGNRS") || IsUsable("TIMTLB", "TBACCL") || IsUsable("TIMTLB", "TBFZMENU"));
    Click("TBFLFZ");
    EXPECT_TRUE(published.flightFreeze);
}

// A starter lesson loads one, too.
TEST_F(ToolbarKeys, ASnapshotFromBeforeAnOptionWasChangedLeavesTheKeysAsTheyAre)
{
    const char* const keys[] = { "TBACCL", "TBACCL3", "TBSNAP" };
    Start();
    ios.RequestSave(folder, "before.snp");
    Frames(5);
    for (const char* section : { "IOS_X10", "IOS_X3", "IOS_SNAP" })
        OptionsDat.Set(section, "ENABLE", "0");
    Restart();
    ios.RequestSave(folder, "after.snp");
    Frames(5);
    ios.RequestLoad(folder, "before.snp");
    Frames(5);
    for (const char* key : keys)
        EXPECT_FALSE(IsUsable("TIMTLB", key)) << key;

    for (const char* section : { "IOS_X10", "IOS_X3", "IOS_SNAP" })
        OptionsDat.Set(section, "ENABLE", "1");
    Restart();
    ios.RequestLoad(folder, "after.snp");
    Frames(5);
    for (const char* key : keys)
        EXPECT_TRUE(IsUsable("TIMTLB", key)) << key;
}

TEST_F(ToolbarKeys, TheNavigatorGivesWayAndClosesWhenLeftAlone)
{
    Start();
    Layer::MoveMouse(600, 300);
    const HWND standIn = Open(WS_POPUP | WS_VISIBLE, { 1300, 0, 1350, 50 });
    const LayoutNavigator before = layoutNavigator;
    layoutNavigator.window = standIn;
    layoutNavigator.showRequested = true;
    auto frames = [&](int count) { // of the station alone
        for (int i = 0; i < count; i++) {
            Layer::Advance(100);
            ios.Run(RtxMode::Step, 1); // the flight is ten times as fast as the person
        }
    };
    ios.ExecuteCommand(commandSimControl);
    frames(2);
    EXPECT_FALSE(layoutNavigator.showRequested);
    ios.ExecuteCommand(commandSimControlCancel);
    frames(45);
    EXPECT_TRUE(layoutNavigator.showRequested);
    frames(10);
    EXPECT_FALSE(layoutNavigator.showRequested);
    layoutNavigator = before;
    DestroyWindow(standIn);
}
