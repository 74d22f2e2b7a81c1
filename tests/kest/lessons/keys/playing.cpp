#include "kest/VIWIN/messagebox.h"
#include "kest/components/print.h"
#include "kest/lessons/engine/events.h"
#include "kest/lessons/engine/windowtools.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/cursormode.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/items/edits.h"
#include "kest/main/windows/vare/items/lists.h"
#include "tests/allocations.h"
#include "tests/kest/lessons/keys/keyroom.h"

#include <openfile.h>

TEST_F(Keys, TheTuningLessonIsPlayedToItsEnd)
{
    Start("", "FILE_STARTUP_LSN=tuning.xlp");
    Frames(8);
    EXPECT_EQ(FrequencySteps(), 44);
    ClickOk();
    Frames(60);
    EXPECT_EQ(FrequencySteps(), 47);

    Press("CONTROL", "NavFreq_Minus");
    EXPECT_EQ(FrequencySteps(), 47);
    EXPECT_EQ(Said().back(), "This step waits for the + key beside the frequency.");
    Press("CONTROL", "NavFreq_Plus");
    Press("TIMTLB", "TBHELP");
    EXPECT_TRUE(Said().back().starts_with("The + key is right of"));
    EXPECT_TRUE(Published().helpOffered) << "the station would open the help file too";
    Press("CONTROL", "NavFreq_Plus"); // the lesson stands
    ClickOk();
    Frames(2);
    EXPECT_EQ(FrequencySteps(), 48);

    Press("CONTROL", "Speed_Plus");
    EXPECT_EQ(Said().back(), "This key.");
    Layer::Click(RectOf("NavFreq_Plus").left + 1, RectOf("NavFreq_Plus").top + 10); // on the highlight's line
    Frames(5);
    Press("CONTROL", "NavFreq_Plus");
    Frames(5);
    EXPECT_EQ(FrequencySteps(), 50);
    EXPECT_EQ(Played().studentScore, 1);
    ASSERT_EQ(Said().size(), 1);
    EXPECT_TRUE(Said()[0].starts_with("110.50 is set."));
    EXPECT_EQ(Boxes(), Texts {});
    ClickOk();
    Frames(6);
    EXPECT_FALSE(Published().running && Played().lesson.fileName.ends_with("tuning.xlp"));
    EXPECT_EQ(FrequencySteps(), 0) << "as before the lesson";
    EXPECT_EQ(IBIScursorMode, cursorUnchanged);
}

TEST_F(Keys, InTheTuningLessonATypedFrequencyCountsAndWhoSkipsGetsTheRightOne)
{
    Start("", "FILE_STARTUP_LSN=tuning.xlp");
    Frames(8);
    ClickOk();
    Frames(60);
    Click(IBISgetEditWindow("CONTROL", "NavFreq"));
    Layer::TypeText("113.9");
    Layer::TypeKey(VK_RETURN);
    Frames(5);
    EXPECT_EQ(FrequencySteps(), 118);

    Press("TIMTLB", "TBSKIP");
    Frames(25);
    EXPECT_EQ(FrequencySteps(), 50);
    EXPECT_TRUE(Said().back().starts_with("110.50 is set."));
}

TEST_F(Keys, APressOnADisplaysGlassIsAWrongTry)
{
    for (const char* panel : { "PFD", "MFD" }) {
        Play(Sequence("IS_INTERACTIVE='1'",
            "<ATTEMPTS><ATTEMPT TYPE='1' ATTEMPT.TEXT='hint'/></ATTEMPTS>" + Key("Speed_Plus")));
        const HWND glass = CreateWindowExA(0, "STATIC", "", WS_CHILD | WS_VISIBLE | SS_NOTIFY, 60, 60, 20, 20,
            IBISgetVisiblePanel(panel)->window, nullptr, nullptr, nullptr);
        Click(glass);
        Frames(4);
        EXPECT_EQ(Said(), Texts { "hint" }) << panel;
        DestroyWindow(glass);
    }
}

TEST_F(Keys, APressOnAListsScrollBarIsNoTry)
{
    Play(Sequence("IS_INTERACTIVE='1'",
        "<ATTEMPTS><ATTEMPT TYPE='1' ATTEMPT.TEXT='hint'/></ATTEMPTS>" + Key("Speed_Plus")));
    const HWND route = IBISgetVisiblePanel("CONTROL")->lists.at(0).window;
    for (int leg = 0; leg < 99; leg++)
        SendMessageA(route, LB_ADDSTRING, 0, LPARAM("KOAK"));
    RECT list {};
    GetWindowRect(route, &list);
    Layer::Click(list.right - 8, (list.top + list.bottom) / 2);
    MoveTo({ 640, 900 }); // before the frame that takes the press
    Frames(4);
    EXPECT_GT(SendMessageA(route, LB_GETTOPINDEX, 0, 0), 0);
    EXPECT_EQ(Said(), Texts {});
}

TEST_F(Keys, EnterBehindATypedWaypointIsThePressOfAddThatIsWaitedFor)
{
    const std::string attempts = "<ATTEMPTS><ATTEMPT TYPE='1' ATTEMPT.TEXT='hint'/></ATTEMPTS>";
    Play(
        Sequence("IS_INTERACTIVE='1'", attempts + Key("AddWaypoint") + Key("AddWaypoint") + Key("Speed_Plus"))
        + Say("done"));
    auto add = [&](const char* name) {
        Layer::TypeText(name);
        Layer::TypeKey(VK_RETURN);
        Frames(4);
        Layer::TypeKey(VK_RETURN); // as a key that is held repeats
        Frames(4);
    };
    for (const char* field : { "NavFreq", "NewWaypoint" }) {
        Click(IBISgetEditWindow("CONTROL", field));
        Frames(4);
        EXPECT_EQ(Said(), Texts {}) << "who clicks into a field has pressed no key";
    }
    add("LIN");
    Press("CONTROL", "Speed_Plus");
    EXPECT_EQ(Said(), Texts { "hint" }) << "ADD is due once more";
    Click(IBISgetEditWindow("CONTROL", "NewWaypoint"));
    add("ECA");
    add("MOD"); // no wrong try, and not the last press either
    EXPECT_EQ(Said(), Texts {});
    Press("CONTROL", "Speed_Plus");
    EXPECT_EQ(Said(), Texts { "done" });
    EXPECT_EQ(SendMessageA(IBISfindList("CONTROL", "Waypoints")->window, LB_GETCOUNT, 0, 0), 3);
}

TEST_F(Keys, RealtimeKeepsEachKeystrokesFrameAndHold)
{
    Play(Sequence("IS_REALTIME='1'",
             Key("Speed_Plus", "TIME='10'") + Key("Speed_Plus", "TIME='11' ACTION='5'")
                 + Key("Speed_Minus", "TIME='12' ACTION='9'")
                 + Branches({ Key("Speed_Plus", "TIME='20' HOLD='3' REPEATS='2'"), Key("NavFreq_Plus") })
                 + Key("NavFreq_Plus", "TIME='1'"))
        + Say("done"));
    std::vector<std::pair<int, int>> changes; // frame, steps
    for (int steps = 0; Said().empty() && YLPE_ClockElapsed(true) < 40; Frames()) {
        if (std::exchange(steps, SpeedSteps()) != SpeedSteps())
            changes.push_back({ YLPE_ClockElapsed(true), steps });
    }
    ASSERT_FALSE(changes.empty());
    const int lag = changes[0].first - 10; // from the panel to the control head
    EXPECT_TRUE(lag == 0 || lag == 1);
    EXPECT_EQ(
        changes, (decltype(changes) { { 10 + lag, 1 }, { 20 + lag, 3 }, { 21 + lag, 5 }, { 22 + lag, 7 } }));
    EXPECT_EQ(FrequencySteps(), 1); // the one whose time had passed
    EXPECT_EQ(Said(), Texts { "done" });
    EXPECT_EQ(SlotOf(lessonsHand).panel, nullptr) << "the last key is still down";
    EXPECT_FALSE(lessonHooks.isPlaying);
}

TEST_F(Keys, TheToolbarAnswersWhileThePointerIsUnderWay)
{
    Play(Sequence("SPEED='1'", Key("Speed_Plus")) + Say("done"));
    Frames(3);
    Press("TIMTLB", "TBPAUS");
    EXPECT_TRUE(Published().waitingForContinue);
    Press("TIMTLB", "TBSKIP");
    EXPECT_EQ(Said(), Texts { "done" });
}

TEST_F(Keys, APageOfTheLessonsThatLiesOverTheKeyCanBeClosed)
{
    const std::string closeKey = "<KEYSTROKE PANEL='TISIMC04' HOTSPOT='TBSMCL'/>";
    for (const std::string& keys : { Key("Speed_Plus"), closeKey + Key("Speed_Plus") }) {
        Play(Event("<EVENT.PANEL NAME='TISIMC04'/>") + Sequence("IS_INTERACTIVE='1'", keys) + Say("done"));
        Frames(3);
        ASSERT_TRUE(IBISgetVisiblePanel("TISIMC04"));
        Press("TISIMC04", "TBSMCL");
        EXPECT_FALSE(IBISgetVisiblePanel("TISIMC04"));
        EXPECT_EQ(Said(), Texts {});
        Press("CONTROL", "Speed_Plus");
        EXPECT_EQ(Said(), Texts { "done" });
    }
}

TEST_F(Keys, OfAPanelThatTheStudentCanDragTheKeysAnswerAndTheRestMovesIt)
{
    Play(Event("<EVENT.PANEL NAME='CONTROL' PLACE='1' IS_FLOATING='1'><LOCATION X='100' Y='300'/>"
               "<SIZE WIDTH='960' HEIGHT='260'/></EVENT.PANEL>")
        + Sequence("IS_INTERACTIVE='1'", Key("NavFreq_Plus")) + Say("done"));
    Frames(4);
    const VARE_PANEL& panel = *IBISgetVisiblePanel("CONTROL");
    EXPECT_EQ(SendMessageA(panel.window, WM_NCHITTEST, 0, MAKELPARAM(200, 312)), HTCAPTION);
    MoveTo({ 200, 312 });
    Layer::PressButton(VK_RBUTTON, true);
    Layer::PressButton(VK_RBUTTON, false);
    Frames(2);
    ASSERT_TRUE(panel.isVisible);
    Press("CONTROL", "NavFreq_Plus");
    EXPECT_EQ(FrequencySteps(), 1);
    EXPECT_EQ(Said(), Texts { "done" });
}

TEST_F(Keys, AStopLetsGoOfTheKeyWhileThePanelsStillListen)
{
    Play(Sequence("IS_REALTIME='1'", Key("Speed_Plus", "TIME='1' HOLD='100'")) + Say("done"));
    Frames(3);
    ASSERT_NE(SlotOf(lessonsHand).panel, nullptr);
    RemoveEvent(Played().lesson.segments[0].events[0]);
    EXPECT_EQ(SlotOf(lessonsHand).panel, nullptr);
    EXPECT_TRUE(lessonHooks.isPlaying);
    engine.player->EndLesson();
    Frames();
    EXPECT_FALSE(lessonHooks.isPlaying);
}

// Whoever has opened it: nobody may be there to close it. The toolbar's own keys don't answer then, and
// nothing waits for them.
TEST_F(Keys, APressReachesItsKeyBehindWhateverIsOpen)
{
    const std::string menu = "<KEYSTROKE PANEL='TIMTLB' HOTSPOT='TBMENU' TIME='5' HOLD='2'/>",
                      press
        = "<KEYSTROKE PANEL='TIMTLB' HOTSPOT='TBSNAP' TIME='5'/>" + Key("Speed_Plus", "TIME='10' HOLD='3'");
    for (const char* mode : { "IS_REALTIME='1'", "SPEED='90'" }) {
        for (const std::string& opens :
            { Sequence(mode, menu), Event("<EVENT.PANEL NAME='TITABS'/>"), std::string() }) {
            SCOPED_TRACE(mode + opens);
            Stop();
            Start();
            Play(opens + Say("look", true, 300) + Sequence(mode, press) + Say("done"));
            Frames(60);
            if (opens.empty())
                Press("TIMTLB", "TBMENU");
            if (IBISgetVisiblePanel("TISIMC00")) {
                Press("TISIMC00", "LRUNWAY");
                Layer::TypeKey(VK_ESCAPE);
                Frames(5);
            }
            ClickOk();
            Frames(60);
            EXPECT_TRUE(IBISgetVisiblePanel("TITABS"));
            EXPECT_EQ(SpeedSteps(), 3);
            EXPECT_EQ(Said(), Texts { "done" });
        }
    }
}

TEST_F(Keys, ARecordingOpensPagesAndPressesTheirKeys)
{
    const std::string menu = "<KEYSTROKE PANEL='TIMTLB' HOTSPOT='TBMENU' ",
                      close = "<KEYSTROKE PANEL='TISIMC00' HOTSPOT='TBSMCL' ";
    Play(Sequence("IS_REALTIME='1'",
             menu + "ACTION='4' TIME='5'/>" + menu + "ACTION='5' TIME='7'/>" + close
                 + "ACTION='4' TIME='17'/>" + close + "ACTION='5' TIME='19'/>")
        + Say("done"));
    Frames(14);
    EXPECT_TRUE(IBISgetVisiblePanel("TITABS"));
    Frames(10);
    EXPECT_FALSE(IBISgetVisiblePanel("TITABS"));
    EXPECT_EQ(Said(), Texts { "done" });
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(Keys, AClickOnTheToolbarLetsGoOfNoKeyThatTheLessonHolds)
{
    const std::string key = "<KEYSTROKE PANEL='PFD' HOTSPOT='LSK_1L_HS' HOLD='30' TIME='1'/>";
    auto isDown = [] { return IBISgetElement(panelSystem.root, "PFD", "LSK_1L_PB")->state % 2 == 1; };
    for (const char* mode : { "IS_REALTIME='1'", "SPEED='255'" }) {
        SCOPED_TRACE(mode);
        Play(Sequence(mode, key) + Say("done"));
        for (int frame = 0; frame < 10 && !isDown(); frame++)
            Frames();
        const RECT freeze = RectOf("TBFLFZ", "TIMTLB");
        Layer::Click(freeze.left + 5, freeze.top + 5);
        for (int frame = 0; frame < 15; frame++) {
            Frames();
            ASSERT_TRUE(isDown()) << frame;
        }
        Frames(30);
        EXPECT_FALSE(isDown());
    }
}

TEST_F(Keys, AHotspotThatIsMissingEndsThePlayback)
{
    for (const char* mode : { "IS_REALTIME='1'", "" }) {
        Play(Sequence(mode, Key("Nothing", "TIME='5'") + Key("Speed_Plus", "TIME='6'")) + Say("done"));
        Frames(10);
        EXPECT_EQ(Boxes(), Texts { "The keystroke Nothing on the panel CONTROL was not found" });
        EXPECT_EQ(Windows().size(), 1);
        EXPECT_EQ(SpeedSteps(), 0);
    }
}

TEST_F(Keys, APanelIsPannedBackAsFarAsItGoes)
{
    Start();
    static VARE_CONFIG stations; // the panels keep it in mind
    ASSERT_EQ(IBISloadConfig((folder + "/data/panels/stations.cfg").c_str(), &stations, false), 0);
    IBISapplyLayout("Cockpit in a window", &stations);
    Layer::MoveMouse(640, 480); // at an edge the mouse would pan
    const VARE_PANEL& cockpit = *IBISgetVisiblePanel("VFD");
    Play(Sequence("IS_REALTIME='1'",
             Key("Speed_Plus", "TIME='30' SCROLLX='35' SCALEX='0.5'")
                 + Key("Speed_Plus", "TIME='31' SCROLLX='5000'"))
        + Say("done"));
    EXPECT_EQ(cockpit.scroll.x, 30);
    Frames(5);
    EXPECT_EQ(cockpit.scroll.x, 70);
    Frames(35);
    EXPECT_EQ(cockpit.scroll.x, 1280 - cockpit.view.cx);
    EXPECT_EQ(SpeedSteps(), 2);
    EXPECT_EQ(Said(), Texts { "done" });
    EXPECT_FALSE(lessonHooks.isPanning);
}

static std::vector<UINT> received;

static std::string OnWindow(int time, UINT message, const RECT& rect, int parameter = 0)
{
    return Printed("<KEYSTROKE IS_WINDOW='1' TIME='%d' MESSAGE='%d' WPARAM='%d'>"
                   "<RECT LEFT='%d' TOP='%d' RIGHT='%d' BOTTOM='%d'/></KEYSTROKE>",
        time, message, parameter, rect.left, rect.top, rect.right, rect.bottom);
}

TEST_F(Keys, AWindowKeystrokePressesAControlOrSendsAnInputMessage)
{
    auto procedure = [](HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
        if (message == WM_SETTEXT || message == WM_LBUTTONDOWN || message == WM_LBUTTONUP)
            received.push_back(message);
        return DefWindowProcA(window, message, wParam, lParam);
    };
    const WNDCLASSA type = { .lpfnWndProc = procedure, .lpszClassName = "Target" };
    RegisterClassA(&type);
    Start();
    const HWND window = CreateWindowExA(WS_EX_TOPMOST, "Target", "", WS_POPUP | WS_VISIBLE, 900, 100, 50, 50,
        nullptr, nullptr, nullptr, nullptr);
    Play(Say("question"));
    RECT button {};
    GetWindowRect(GetDlgItem(Windows().at(0), 101), &button);

    const RECT target = { 900, 100, 950, 150 };
    Play(Segment("first", Say("question") + Say("answered"))
        + Segment("keys",
            Sequence("IS_REALTIME='1'",
                OnWindow(2, WM_SETTEXT, target) + OnWindow(4, WM_LBUTTONDOWN, target)
                    + OnWindow(6, WM_MOUSEMOVE, button))));
    engine.player->Jump({ .segmentId = "keys", .isReturn = true });
    Frames(14);
    EXPECT_EQ(received, (std::vector<UINT> { WM_LBUTTONDOWN, WM_LBUTTONUP }));
    EXPECT_EQ(Said(), Texts { "answered" });
    DestroyWindow(window);
}

TEST_F(Keys, ALessonFromTheWebReachesOnlyTheCockpitAndItsOwnWindows)
{
    static std::vector<WPARAM> seen;
    auto note = [](int code, WPARAM wParam, LPARAM lParam) {
        const MSG& message = *reinterpret_cast<const MSG*>(lParam);
        if (message.message == WM_KEYDOWN && wParam == PM_REMOVE)
            seen.push_back(message.wParam);
        return CallNextHookEx(nullptr, code, wParam, lParam);
    };
    Start();
    const HWND editor = CreateWindowExA(WS_EX_TOPMOST, "Classroom", "", WS_POPUP | WS_VISIBLE, 900, 100, 50,
        50, host, nullptr, nullptr, nullptr);
    const HHOOK hook = SetWindowsHookExA(WH_GETMESSAGE, note, nullptr, GetCurrentThreadId());
    const RECT onEditor = { 900, 100, 950, 150 }, onCockpit = { 1276, 956, 1280, 960 };
    using Seen = decltype(seen);
    const std::pair<const char*, Seen> cases[] = {
        { "https://school.example/played.xlp", { VK_F11, VK_F5 } },
        { "C:\\played.xlp", { VK_RETURN, VK_F11, VK_F5 } },
    };
    for (const auto& [file, expected] : cases) {
        seen.clear();
        Play(Sequence("IS_REALTIME='1'",
                 OnWindow(4, WM_KEYDOWN, onEditor, VK_RETURN) + OnWindow(6, WM_KEYDOWN, onCockpit, VK_F11)
                     + OnWindow(8, WM_KEYDOWN, onCockpit, VK_F5))
            + Say("on"));
        engine.lesson->fileName = file;
        Frames(14);
        EXPECT_EQ(Said(), Texts { "on" });
        EXPECT_EQ(seen, expected) << file;
    }
    UnhookWindowsHookEx(hook);
    DestroyWindow(editor);
}

// Each of these replaces the user's snapshot without a question, or is there at every later start.
TEST_F(Keys, ALessonFromTheWebLeavesNothingBehind)
{
    const std::string options = "[IOS_DEFAULT]\nSNAPSHOTLIMIT=5\n";
    Start(options);
    auto press = [](const std::string& panel, const std::string& key) {
        return Sequence("SPEED='255'", "<KEYSTROKE PANEL='" + panel + "' HOTSPOT='" + key + "'/>")
            + Event("<EVENT.PAUSE VALUE='500'/>");
    };
    const std::string slot = SimSettings.PATH_TMP + "\\studentsnap1.snp",
                      airport = folder + "\\data\\airport.dat",
                      letters = press("TIKBD00", "TBKEY17") + press("TIKBD00", "TBKEY11")
        + press("TIKBD00", "TBKEY13") + press("TIKBD00", "TBKEY8"); // KSFO
    const std::pair<std::string, std::string> cases[] = {
        { slot,
            press("TIMTLB", "TBSNAP") + press("TISNAP", "TBSNSV") + press("SNAPSHOTLIMIT", "SnapLimit1") },
        { slot,
            Event("<EVENT.PANEL NAME='SNAPSHOTLIMIT'/>") + Event("<EVENT.PAUSE VALUE='500'/>")
                + press("SNAPSHOTLIMIT,", "SnapLimit1") },
        { slot,
            press("TIMTLB", "TBSNAP")
                + Sequence("", OnWindow(0, WM_KEYDOWN, { 1276, 956, 1280, 960 }, VK_RETURN))
                + Event("<EVENT.PAUSE VALUE='500'/>") + press("SNAPSHOTLIMIT", "SnapLimit1") },
        { airport,
            press("TIMTLB", "TBMENU") + press("TITABS", "TBTAB2") + press("TISIMC02", "TBRAPT")
                + press("TIKBD00", "TBKEY38") + letters + press("TIKBD00", "DefaultAirport")
                + press("TIKBD00", "TBKEY44") },
    };
    for (const char* file : { "https://school.example/played.xlp", "C:\\played.xlp" }) {
        for (const auto& [kept, events] : cases) {
            Stop();
            DeleteFileA(slot.c_str());
            Start(options);
            const std::string before = ReadWholeFile(kept).value_or("");
            Play(events + Say("on"));
            engine.lesson->fileName = file;
            Frames(200);
            EXPECT_EQ(Said(), Texts { "on" });
            EXPECT_EQ(ReadWholeFile(kept).value_or("") == before, IsWebAddress(file)) << file << events;
        }
    }
}

TEST_F(Keys, ALessonFromTheWebFindsTheFlightThatItHasSaved)
{
    Start("[IOS_DEFAULT]\nSNAPSHOTLIMIT=5\n");
    auto press = [](const std::string& panel, const std::string& key) {
        return Sequence("SPEED='255'", "<KEYSTROKE PANEL='" + panel + "' HOTSPOT='" + key + "'/>")
            + Event("<EVENT.PAUSE VALUE='500'/>");
    };
    const int before = SpeedSteps();
    Play(press("TIMTLB", "TBSNAP") + press("TISNAP", "TBSNSV") + press("SNAPSHOTLIMIT", "SnapLimit1")
        + press("CONTROL", "Speed_Plus") + press("TIMTLB", "TBSNAP") + press("TISNAP", "TBSNLD")
        + press("SNAPSHOTLIMIT", "SnapLimit1") + Say("on"));
    engine.lesson->fileName = "https://school.example/played.xlp";
    Frames(200);
    EXPECT_EQ(Said(), Texts { "on" });
    EXPECT_EQ(SpeedSteps(), before);
    EXPECT_FALSE(IBISgetVisiblePanel("SNAPSHOTLIMIT"));
}

TEST_F(Keys, ASnapshotIsSavedAfterALessonFromTheWebAlsoWhereAHostPostsTheClicks)
{
    Start("[IOS_DEFAULT]\nSNAPSHOTLIMIT=5\n");
    const std::string slot = SimSettings.PATH_TMP + "\\studentsnap1.snp";
    auto post = [&](const char* panel, const char* key) {
        RECT rect {};
        const HWND window = IBISgetHotspotRectByName(panel, key, &rect);
        MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(&rect), 2);
        for (UINT message : { WM_LBUTTONDOWN, WM_LBUTTONUP }) {
            PostMessageA(window, message, 0, MAKELPARAM(rect.left + 5, rect.top + 5));
            Frames(4);
        }
    };
    Play(Sequence("SPEED='255'", Key("Speed_Plus")));
    engine.lesson->fileName = "https://school.example/played.xlp";
    Frames(100);
    ASSERT_FALSE(Published().running);
    post("TIMTLB", "TBSNAP");
    post("TISNAP", "TBSNSV");
    post("SNAPSHOTLIMIT", "SnapLimit1");
    EXPECT_TRUE(Exists(slot));
}

// It waits for him, and so does its time.
TEST_F(Keys, APersonsClickShortensNoPressOfALessonFromTheWeb)
{
    Start();
    const int before = SpeedSteps();
    Play(Sequence("IS_REALTIME='1'", Key("Speed_Plus", "TIME='20' HOLD='5'")) + Say("done"));
    engine.lesson->fileName = "https://school.example/played.xlp";
    for (int frame = 0; frame < 40 && SpeedSteps() == before; frame++)
        Frames();
    const RECT freeze = RectOf("TBFLFZ", "TIMTLB");
    Layer::MoveMouse(freeze.left + 5, freeze.top + 5);
    Layer::PressButton(VK_LBUTTON, true);
    Frames(8);
    Layer::PressButton(VK_LBUTTON, false);
    Frames(30);
    EXPECT_EQ(SpeedSteps(), before + 5);
    EXPECT_EQ(Said(), Texts { "done" });
}

// Whoever leaves them saves what the lesson has set there.
TEST_F(Keys, ALessonFromTheWebLeavesNoMaintenancePagesOpen)
{
    for (const char* file : { "C:\\played.xlp", "https://school.example/played.xlp" }) {
        Play(Say("on"));
        engine.lesson->fileName = file;
        engine.player->EndLesson();
        Frames();
        EXPECT_FALSE(Published().running);
        EXPECT_EQ(Published().leavesMaintenance, IsWebAddress(file));
        Frames();
        EXPECT_FALSE(Published().leavesMaintenance);
    }
}

TEST_F(Keys, WhatTheStudentSavesBetweenTheKeysOfALessonFromTheWebIsKept)
{
    Start("[IOS_DEFAULT]\nSNAPSHOTLIMIT=5\n");
    const std::string slot = SimSettings.PATH_TMP + "\\studentsnap1.snp";
    std::string keys;
    for (int key = 0; key < 40; key++)
        keys += Key("Speed_Plus");
    for (int later = 0; later < 6; later++) {
        DeleteFileA(slot.c_str());
        Play(Sequence("SPEED='255'", keys) + Say("on"));
        engine.lesson->fileName = "https://school.example/played.xlp";
        Frames(10 + later);
        Press("TIMTLB", "TBSNAP");
        Press("TISNAP", "TBSNSV");
        Press("SNAPSHOTLIMIT", "SnapLimit1");
        EXPECT_TRUE(Exists(slot)) << later;
        EXPECT_EQ(Said(), Texts {}) << "it is still being played";
    }
}

TEST_F(Keys, ALessonClosesAPlainMessageButNoLessonAnswersAQuestionOfTheProgram)
{
    Start();
    Layer::AnswerBoxes(0);
    IOS_MessageBox box(GetModuleHandleA(nullptr));
    box.Show("Delete?", "Warning", MB_YESNO);
    RECT yes {}, whole {};
    GetWindowRect(GetDlgItem(box.GetBoxWindow(), IDYES), &yes);
    GetWindowRect(box.GetBoxWindow(), &whole);
    whole.bottom = whole.top + 40; // its middle is the caption
    Play(Sequence("IS_REALTIME='1'",
             OnWindow(2, WM_LBUTTONDOWN, yes) + OnWindow(4, WM_KEYDOWN, whole, 'Y')
                 + OnWindow(6, WM_KEYDOWN, whole, VK_RETURN))
        + Event(Printed("<EVENT.WINMESSAGE MESSAGE='%d' WPARAM='%d'/>", WM_COMMAND, IDYES)) + Say("on"));
    Frames(14);
    EXPECT_EQ(Said(), Texts { "on" });
    EXPECT_TRUE(box.IsRunning());
    box.Close();

    box.Show("Saved.", "Note", MB_OK);
    RECT ok {};
    GetWindowRect(GetDlgItem(box.GetBoxWindow(), IDOK), &ok);
    Play(Sequence("IS_REALTIME='1'", OnWindow(2, WM_LBUTTONDOWN, ok)) + Say("on"));
    Frames(6);
    EXPECT_FALSE(box.IsRunning());
    Layer::AnswerBoxes(IDOK);
}

TEST_F(Keys, NoLessonAnswersWhetherTheAuthorsWorkIsSaved)
{
    Start();
    static WPARAM answer;
    auto procedure = [](HWND, UINT message, WPARAM wParam, LPARAM) {
        answer = message == WM_COMMAND ? wParam : answer;
        return INT_PTR(FALSE);
    };
    const auto question
        = reinterpret_cast<HWND>(YLPE_LoadDialog("LPE_SaveChangesDlg", nullptr, procedure, nullptr, false));
    ASSERT_TRUE(question);
    ShowWindow(question, SW_SHOW);
    RECT no {};
    GetWindowRect(GetDlgItem(question, IDNO), &no);
    Play(Sequence("IS_REALTIME='1'", OnWindow(2, WM_LBUTTONDOWN, no)) + Say("on"));
    Frames(8);
    EXPECT_EQ(Said(), Texts { "on" });
    EXPECT_EQ(answer, 0);
    DestroyWindow(question);
}

TEST_F(Keys, AnyBranchsFirstPressChoosesItAndEachWrongOneBringsTheNextAttempt)
{
    Play(Segment("first",
             Sequence("IS_INTERACTIVE='1'",
                 "<ATTEMPTS><ATTEMPT TYPE='0'/><ATTEMPT TYPE='3' "
                 "WIDTH='5000'><ATTEMPT.TEXT>hint</ATTEMPT.TEXT>"
                 "</ATTEMPT><ATTEMPT TYPE='4'>"
                     + Event("<EVENT.JUMP SEGMENTID='aside' IS_RETURN='1'/>") + "</ATTEMPT></ATTEMPTS>"
                     + Branches({ Key("NavFreq_Plus"), Key("Speed_Plus") + Key("Speed_Plus") })
                     + Branches({ Key("NavFreq_Minus"), "" }) + Key("Speed_Minus"))
                 + Say("done"))
        + Segment("aside", Say("remedy", true, 300)));
    Press("CONTROL", "Speed_Minus");
    EXPECT_EQ(Said(), Texts {});
    Press("CONTROL", "Speed_Plus");
    Press("CONTROL", "NavFreq_Plus"); // of the other branch
    EXPECT_EQ(Said(), Texts { "hint" });
    Press("CONTROL", "NavFreq_Plus");
    EXPECT_EQ(Said(), (Texts { "hint", "remedy" }));
    ClickOk();
    Frames(2);
    Press("CONTROL", "Speed_Plus");
    Press("CONTROL", "NavFreq_Plus");
    EXPECT_EQ(Said(), Texts {});

    YLPE_Event& event = Played().lesson.segments[0].events[0];
    const size_t before = allocations;
    EXPECT_FALSE(event.kind->isDone(event));
    EXPECT_EQ(allocations, before);

    Press("CONTROL", "Speed_Minus"); // through the empty branch
    EXPECT_EQ(Said(), Texts { "done" });
    EXPECT_EQ(std::pair(SpeedSteps(), FrequencySteps()), std::pair(1, 0));
}

TEST_F(Keys, TheStudentsHeldKeyRepeatsAsOftenAsTheRecordedOne)
{
    Play(Sequence("IS_INTERACTIVE='1'",
             "<ATTEMPTS><ATTEMPT TYPE='1' ATTEMPT.TEXT='hint'/></ATTEMPTS>" + Key("Speed_Plus")
                 + Key("Speed_Plus", "HOLD='4'"))
        + Say("done"));
    HoldKey("Speed_Plus", 30);
    EXPECT_EQ(SpeedSteps(), 5);
    EXPECT_EQ(Said(), Texts { "done" });
}

TEST_F(Keys, AnAttemptMayLeadBackToItsOwnEvent)
{
    const std::string attempts = "<ATTEMPTS><ATTEMPT TYPE='7' ATTEMPT.TEXT='hint'>"
        + Event("<EVENT.JUMP SEGMENTID='first' IS_RETURN='1'/>") + "</ATTEMPT></ATTEMPTS>";
    const std::string questions[] = { Sequence("IS_INTERACTIVE='1'", attempts + Key("Speed_Plus")),
        Event("<EVENT.HOTSPOT><LOCATION X='1000' Y='750'/><SIZE WIDTH='100' HEIGHT='50'/>" + attempts
            + "</EVENT.HOTSPOT>") };
    for (const std::string& question : questions) {
        Play(question + Say("done"));
        Press("CONTROL", "NavFreq_Plus");
        EXPECT_EQ(Said(), Texts {});
        Press("CONTROL", "Speed_Plus");
        EXPECT_EQ(Said(), Texts { "done" });
        ClickOk(); // the return finds its event taken away, and asks anew
        Frames(3);
        Press("CONTROL", "Speed_Plus");
        EXPECT_EQ(Said(), Texts { "done" });
    }
}

TEST_F(Keys, UnsoundSequencesRefuseTheFile)
{
    auto nested = [](int levels) {
        std::string keys = Key("Speed_Plus");
        while (levels-- > 0)
            keys = Branches({ keys });
        return keys;
    };
    std::string attempts;
    for (int count = 0; count < 6; count++)
        attempts += "<ATTEMPT/>";
    Start();
    for (const std::string& content : { nested(101), "<ATTEMPTS>" + attempts + "</ATTEMPTS>",
             "<ATTEMPTS><ATTEMPT>" + Say("no jump") + "</ATTEMPT></ATTEMPTS>",
             std::string("<KEYSTROKE TYPE='2'/>"),
             "<KEYSTROKE TYPE='1'>" + Key("Speed_Plus") + "</KEYSTROKE>" })
        EXPECT_FALSE(YLPE_LessonLoad(WriteLesson("bad.xlp", Sequence("", content)), lesson, loadQuietly));

    Play(Sequence("IS_INTERACTIVE='1'", nested(100)) + Say("done"));
    Press("CONTROL", "Speed_Plus");
    EXPECT_EQ(Said(), Texts { "done" });
}
