#include "kest/blocks/ios.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/events/flow/requests.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/application.h"
#include "kest/main/core/lmsbridge.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/windows/vare/core/capture.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/show.h"
#include "tests/kest/lessons/flow/flow.h"

#include <openfile.h>

using Jumps = Flow;

static const std::string inAndOut
    = "<EVENT.LMSSETVALUES><EVENT.LMSSETVALUE NAME='in' VALUE='n*2'/></EVENT.LMSSETVALUES>"
      "<EVENT.LMSGETVALUES><EVENT.LMSGETVALUE NAME='out' PARAMETER='n'/>"
      "<EVENT.LMSGETVALUE NAME='unset' PARAMETER='kept'/></EVENT.LMSGETVALUES>";

static double Frequency() { return SharedData.GSHWCONTROL->navFrequency; }

static Flow::Texts toldHost;

// The files in which lessons have put flights aside.
static Flow::Texts KeptFlights()
{
    Flow::Texts files;
    for (const auto& file : std::filesystem::directory_iterator(NativePath(SimSettings.PATH_TMP))) {
        if (isdigit(file.path().filename().string()[0]))
            files.push_back(file.path());
    }
    return files;
}

static LRESULT PlayLms(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != lmsMessage)
        return DefWindowProcA(window, message, wParam, lParam);
    LmsCall& call = *reinterpret_cast<LmsCall*>(lParam);
    toldHost.push_back(std::string(call.name) + ' ' + call.argument);
    if (call.name == std::string_view("LMSSetValue"))
        toldHost.back() += std::string(" = ") + call.second;
    else
        call.second = "Amelia";
    return 0;
}

TEST_F(Jumps, TheCallerIsTheLmsOfAnotherLessonAndTheHostThatOfTheFirst)
{
    WriteLesson("other.xlp",
        Declare("x", "0")
            + Segment(
                "far", Event("<EVENT.LMSGETVALUE NAME='in' PARAMETER='x'/>") + Jump("inner", "IS_RETURN='1'"))
            + Segment("inner", Event("<EVENT.LMSSETVALUE NAME='out' VALUE='x+1'/>")));
    Start();
    toldHost.clear();
    SetWindowLongA(host, GWL_WNDPROC, LONG_PTR(PlayLms));
    SetLmsHostWindow(host);
    Play(Declare("n", "3") + Declare("kept", "5") + Declare("student", "", 1)
        + Jump("far", "FILENAME='other.xlp' IS_RETURN='1'", inAndOut)
        + Event("<EVENT.LMSGETVALUE NAME='name' PARAMETER='student'/>")
        + Event("<EVENT.LMSGETVALUE NAME='name' PARAMETER='absent'/>")
        + Event("<EVENT.LMSSETVALUE NAME='score' VALUE='n'/>")
        + Event("<EVENT.LMSSETVALUE NAME='no' VALUE='1/0'/>") + Say("$student$ $n$ $kept$"));
    Frames(12);
    EXPECT_EQ(Said(), Texts { "Amelia 7.000000 5" });
    EXPECT_EQ(Boxes(), Texts { "Division by zero" });
    ClickOk();
    Frames();
    EXPECT_EQ(toldHost,
        (Texts { "LMSInitialize ", "LMSGetValue name", "LMSGetValue name", "LMSSetValue score = 7.000000",
            "LMSCommit ", "LMSFinish " }));
}

TEST_F(Jumps, WithoutAnLmsAParameterKeepsItsValue)
{
    Play(Declare("student", "nobody", 1) + Event("<EVENT.LMSGETVALUE NAME='name' PARAMETER='student'/>")
        + Say("$student$"));
    Frames(3);
    EXPECT_EQ(Said(), Texts { "nobody" });
}

TEST_F(Jumps, TheWayBackRestoresWhatIsAskedForAndNothingElse)
{
    Start();
    for (const bool screen : { false, true }) {
        for (const bool snapshot : { false, true }) {
            SCOPED_TRACE(testing::Message() << "screen " << screen << ", snapshot " << snapshot);
            IBISapplyLayout("Cockpit", panelSystem.config);
            const double before = Frequency();
            Play(Segment("first",
                     Jump("aside",
                         "IS_RETURN='1' IS_RESTORESCREENONRETURN='" + std::to_string(screen)
                             + "' IS_RESTORESNAPONRETURN='" + std::to_string(snapshot) + "'")
                         + Say("back"))
                + Segment("aside", Event("<EVENT.FLIGHTACTION IS_FREEPLAY='1'/>") + Say("away")));
            Frames(3);
            Press("CONTROL", "NavFreq_Plus");
            IBISapplyLayout("Cockpit", panelSystem.config); // which must not bury the text's OK
            Frames();
            IBISclosePanelByName("CONTROL");
            IBIScapturePanelLayout(panelSystem.root); // as the next snapshot would
            ClickOk();
            Frames(4);
            EXPECT_EQ(Said(), Texts { "back" });
            EXPECT_NEAR(Frequency(), snapshot ? before : before + 0.05, 1e-4);
            EXPECT_EQ(IBISgetVisiblePanel("CONTROL") != nullptr, screen);
            ClickOk(); // it lies on top of the panels that came back
        }
    }
    EXPECT_EQ(KeptFlights(), Texts {});
}

TEST_F(Jumps, WhoeverLeavesBeforeTheReturnGetsTheFlightBackButALessonsOwnEndKeepsIt)
{
    Start();
    WriteLesson("next.xlp", Event("<EVENT.SNAPSHOT FILENAME='missing.snp'/>") + Say("next"));
    struct {
        const char* name;
        std::function<void()> leave;
        bool isBack;
    } const ways[] = {
        { "the key that leads out", [&] { Press("TIMTLB", "TBEXIT"); }, true },
        { "another lesson", [&] { PlayFile("next.xlp"); }, true },
        { "its own end", [&] { ClickOk(); }, false },
        { "the host has loaded another flight",
            [&] {
                SnapWriteFile("host.snp", folder.c_str());
                {
                    std::lock_guard lock(application.published.hostLock);
                    application.published.snapshotRequests.push_back({ 1, true, "host.snp", folder });
                }
                Frames(2);
                Press("TIMTLB", "TBEXIT");
            },
            false },
    };
    for (const auto& [name, leave, isBack] : ways) {
        SCOPED_TRACE(name);
        const double before = Frequency();
        Play(Segment("first", Jump("aside", "IS_RETURN='1' IS_RESTORESNAPONRETURN='1'"))
            + Segment("aside",
                Event("<EVENT.FLIGHTACTION IS_FREEPLAY='1'/>") + Say("away") + Event("<EVENT.ENDLESSON/>")));
        Frames(3);
        Press("CONTROL", "NavFreq_Plus");
        leave();
        Frames(6);
        EXPECT_NEAR(Frequency(), isBack ? before : before + 0.05, 1e-4);
        EXPECT_FALSE(SharedData.GIOS->flightFreeze) << "it goes on by itself";
    }
    EXPECT_EQ(KeptFlights(), Texts {});
    EXPECT_EQ(Boxes().size(), 1) << "the other lesson's missing snapshot";
}

TEST_F(Jumps, WhoeverIsLedAwayFromTheReturnGetsTheFlightBackAtTheEnd)
{
    Start();
    const double before = Frequency();
    for (const bool isLeft : { false, true }) {
        SCOPED_TRACE(isLeft);
        Play(Segment("first", Jump("aside", "IS_RETURN='1' IS_RESTORESNAPONRETURN='1'") + Say("back"))
            + Segment("aside", Event("<EVENT.FLIGHTACTION IS_FREEPLAY='1'/>") + Say("away") + Jump("over"))
            + Segment("over", Say("Time is up")));
        Frames(3);
        Press("CONTROL", "NavFreq_Plus");
        ClickOk();
        Frames(4);
        EXPECT_EQ(Said(), Texts { "Time is up" });
        isLeft ? Press("TIMTLB", "TBEXIT") : ClickOk();
        Frames(6);
        EXPECT_FALSE(Published().running);
        EXPECT_NEAR(Frequency(), before, 1e-4);
    }
    EXPECT_EQ(KeptFlights(), Texts {});
}

TEST_F(Jumps, TheInstructorsFlightStaysAlsoWhenAWayBackHasBroughtItAgain)
{
    const std::string keepsFlight = "IS_RETURN='1' IS_RESTORESNAPONRETURN='1'";
    const std::string opensPanels = Event("<EVENT.FLIGHTACTION IS_FREEPLAY='1'/>");
    auto load = [&](const char* file) {
        std::lock_guard lock(application.published.hostLock);
        application.published.snapshotRequests.push_back({ 1, true, file, folder });
    };
    Start();
    const double before = Frequency();
    Press("CONTROL", "NavFreq_Plus");
    ASSERT_EQ(SnapWriteFile("chosen.snp", folder.c_str()), 0);
    for (const bool isInside : { false, true }) {
        SCOPED_TRACE(isInside ? "loaded behind the inner jump" : "loaded before it");
        SnapRestoreFile("chosen.snp", folder.c_str());
        Press("CONTROL", "NavFreq_Minus");
        ASSERT_NEAR(Frequency(), before, 1e-4);
        Play(Segment("first", Jump("aside", keepsFlight))
            + Segment("aside", opensPanels + Say("away") + Jump("inner", keepsFlight) + Say("back"))
            + Segment("inner", Say("inside")));
        Frames(3);
        if (isInside) {
            ClickOk();
            Frames(3);
        }
        load("chosen.snp");
        Frames(3);
        EXPECT_NEAR(Frequency(), before + 0.05, 1e-4);
        for (int press = 0; press < 2 && !isInside; press++) {
            Press("TIMTLB", "TBFRPY"); // whose end brings it again, too
            Frames(3);
        }
        while (Said() != Texts { "back" }) {
            ClickOk();
            Frames(4);
        }
        EXPECT_NEAR(Frequency(), isInside ? before : before + 0.05, 1e-4);
        Press("TIMTLB", "TBEXIT");
        Frames(6);
        EXPECT_NEAR(Frequency(), isInside ? before : before + 0.05, 1e-4);
    }
}

TEST_F(Jumps, AFlightThatIsLoadedInAFreePlayGoesWithItAndTheOwnOneStillComesBack)
{
    Start();
    ASSERT_EQ(SnapWriteFile("chosen.snp", folder.c_str()), 0);
    Press("CONTROL", "NavFreq_Plus");
    const double before = Frequency();
    Play(Segment("first", Jump("aside", "IS_RETURN='1' IS_RESTORESNAPONRETURN='1'"))
        + Segment("aside", Event("<EVENT.FLIGHTACTION IS_FREEPLAY='1'/>") + Say("away")));
    Frames(3);
    Press("CONTROL", "NavFreq_Plus");
    Press("TIMTLB", "TBFRPY");
    Frames(3);
    {
        std::lock_guard lock(application.published.hostLock);
        application.published.snapshotRequests.push_back({ 1, true, "chosen.snp", folder });
    }
    Frames(3);
    EXPECT_NEAR(Frequency(), before - 0.05, 1e-4);
    Press("TIMTLB", "TBFRPY");
    Frames(6);
    EXPECT_NEAR(Frequency(), before + 0.05, 1e-4);
    Press("TIMTLB", "TBEXIT");
    Frames(6);
    EXPECT_NEAR(Frequency(), before, 1e-4);
}

TEST_F(Jumps, TheInstructorsFlightComesBackWhenTheLessonHasKeptItAndLoadedItsOwn)
{
    const std::string keepsFlight = "IS_RETURN='1' IS_RESTORESNAPONRETURN='1'";
    Start();
    ASSERT_EQ(SnapWriteFile("lessons.snp", lessons.c_str()), 0);
    const double before = Frequency();
    Press("CONTROL", "NavFreq_Plus");
    ASSERT_EQ(SnapWriteFile("chosen.snp", folder.c_str()), 0);
    Press("CONTROL", "NavFreq_Minus");
    Play(Segment("first", Jump("aside", keepsFlight))
        + Segment("aside", Say("away") + Jump("inner", keepsFlight))
        + Segment("inner", Event("<EVENT.SNAPSHOT FILENAME='lessons.snp'/>") + Say("inside")));
    Frames(3);
    {
        std::lock_guard lock(application.published.hostLock);
        application.published.snapshotRequests.push_back({ 1, true, "chosen.snp", folder });
    }
    Frames(3);
    ClickOk();
    Frames(6);
    ASSERT_EQ(Said(), Texts { "inside" });
    ASSERT_NEAR(Frequency(), before, 1e-4);
    Press("TIMTLB", "TBEXIT");
    Frames(6);
    EXPECT_NEAR(Frequency(), before + 0.05, 1e-4);
}

TEST_F(Jumps, ALessonThatIsLeftTakesItsBackgroundWithItUntilTheReturn)
{
    const std::string background(backgroundSegmentName);
    WriteLesson("other.xlp",
        Segment(background, Say("theirs", false, 300))
            + Segment("far", Say("away") + Event("<EVENT.RETURN/>")));
    Play(Segment(background, Say("ours", false, 400))
        + Segment("first",
            Jump("far", "FILENAME='other.xlp'") + Say("back") + Event("<EVENT.DISEN IS_BACKGROUND='1'/>")
                + Jump("empty", "IS_RETURN='1'") + Say("stopped") + Event("<EVENT.DISEN/>") + Say("again"))
        + Segment("empty", ""));
    for (const Texts& expected :
        { Texts { "theirs", "away" }, { "ours", "back" }, { "stopped" }, { "ours", "again" } }) {
        Frames(7);
        ASSERT_EQ(Said(), expected);
        ClickOk();
    }
}

TEST_F(Jumps, AnEndlessRoundKeepsTheFramesRunningAndCanStillLeave)
{
    WriteLesson("other.xlp", Segment("far", Say("far")));
    Play(Declare("n", "0") + Jump("first"));
    Frames(1100);
    engine.player->Jump({ .fileName = lessons + "/other.xlp", .segmentId = "far" });
    Frames(2);
    EXPECT_EQ(Said(), Texts { "far" });
    EXPECT_EQ(Boxes(), Texts {});

    Play(Jump("first", "IS_RETURN='1'") + Say("deep"));
    Frames(1000);
    EXPECT_EQ(Boxes(), Texts { "The jump is ignored: too many jumps are waiting for their return" });
    EXPECT_EQ(Said(), Texts { "deep" });
    Press("TIMTLB", "TBEXIT");
    EXPECT_FALSE(Published().running);
}

TEST_F(Jumps, WhatLeadsNowhereIsPassedOver)
{
    Play(Jump("first", "EVENTID='99'") + Jump("first", "FILENAME='missing.xlp'") + Event("<EVENT.RETURN/>")
        + Say("on"));
    Frames(3);
    const Texts boxes = Boxes();
    ASSERT_EQ(boxes.size(), 3);
    EXPECT_EQ(boxes[0], "The jump event ID was not found");
    EXPECT_EQ(boxes[2], "The Return event is ignored.\nThe current lesson will be continued");
    EXPECT_EQ(Said(), Texts { "on" });
}

// A lesson of the same name, here or in the editor, is no neighbour.
TEST_F(Jumps, ATargetIsTheNamedFileInItsOtherFormOrNone)
{
    std::filesystem::create_directories(lessons + "/one");
    std::filesystem::create_directories(lessons + "/two");
    Load(Segment("s", Say("two")));
    ASSERT_TRUE(YLPE_LessonSave(lessons + "/two/lesson.lpn", lesson));
    WriteLesson("one/lesson.xlp",
        Segment("s",
            Say("one") + Jump("s", "FILENAME='..\\three\\lesson.xlp'")
                + Jump("s", "FILENAME='..\\two\\lesson.xlp'")));
    Load("");
    Mailbox()->editedLesson = AbsoluteName(lessons, "one/lesson.xlp");
    PlayFile("one/lesson.xlp");
    ClickOk();
    Frames(3);
    const Texts boxes = Boxes();
    ASSERT_EQ(boxes.size(), 1);
    EXPECT_TRUE(boxes[0].ends_with("three\\lesson.xlp\nIt can't be opened")) << boxes[0];
    EXPECT_EQ(Said(), Texts { "two" });
}

TEST_F(Jumps, TheLessonMenuFollowsUnlessAnotherLessonWasOrderedOrTheEditorPlayed)
{
    WriteLesson("next.xlp", Say("menu"));
    WriteLesson("ordered.xlp", Say("ordered"));
    const std::string content
        = Event("<EVENT.LESSONMENU FILENAME='next.lpn'/>") + Say("lesson"); // as .xlp too
    Play(content);
    Frames();
    ClickOk();
    Frames(2);
    EXPECT_EQ(Said(), Texts { "menu" });

    Play(content);
    PlayFile("ordered.xlp");
    ClickOk();
    Frames(3);
    EXPECT_FALSE(Published().running);

    Mailbox()->play = PlayOrder { .file = lessons + "/played.xlp", .isFromEditor = true };
    Frames(3);
    ClickOk();
    Frames(3);
    EXPECT_FALSE(Published().running);
}

TEST_F(Jumps, LessonsThatNameThemselvesOrOneAnotherAsTheirMenusCanBeLeft)
{
    auto naming = [](const std::string& menu) {
        return Event("<EVENT.LESSONMENU FILENAME='" + menu + "'/>") + Say("lesson");
    };
    WriteLesson("next.xlp", naming("played.xlp"));
    const std::pair<const char*, Texts> cases[] = {
        { "played.xlp", { "menu.xlp" } },
        { "next.xlp", { "next.xlp", "menu.xlp" } },
    };
    for (const auto& [menu, follow] : cases) {
        Play(naming(menu));
        Frames();
        for (const std::string& next : follow) {
            Press("TIMTLB", "TBEXIT");
            EXPECT_TRUE(Played().lesson.fileName.ends_with(next)) << Played().lesson.fileName;
        }
    }
}

TEST_F(Jumps, TheKeyLeadsToACoursesOwnMenuEachTime)
{
    auto naming
        = [](const std::string& menu) { return Event("<EVENT.LESSONMENU FILENAME='" + menu + "'/>"); };
    WriteLesson("menu.xlp", Say("menu") + naming("next.xlp"));
    WriteLesson("next.xlp", naming("menu.xlp") + Say("course") + naming("ordered.xlp"));
    WriteLesson("ordered.xlp", naming("next.xlp") + Say("lesson"));
    PlayFile("next.xlp");
    for (int time = 0; time < 2; time++) {
        SCOPED_TRACE(time);
        Frames(4);
        EXPECT_EQ(Said(), Texts { "course" });
        ClickOk();
        Frames(4);
        EXPECT_EQ(Said(), Texts { "lesson" });
        for (const char* next : { "next.xlp", "menu.xlp" }) {
            Press("TIMTLB", "TBEXIT");
            EXPECT_TRUE(Played().lesson.fileName.ends_with(next)) << Played().lesson.fileName;
        }
        Frames(2);
        ClickOk();
    }
}

TEST_F(Jumps, TheEditedLessonPlaysAsItStandsAndFindsANameThatWasTypedWithoutAFolder)
{
    WriteLesson("other.xlp", Segment("far", Say("far")));
    Load(Say("saved"));
    lesson.segments[0].events[0]
        = { .kind = FindKind(YLPE_EventKind::jump), .data = YLPE_JumpEvData { "other.xlp", "far" } };
    ASSERT_TRUE(YLPE_LessonSave(WorkingCopyFile(), lesson, lesson.fileName));
    Mailbox()->editedLesson = lesson.fileName;
    Play(Jump("first", "FILENAME='edited.xlp'"));
    Frames(2);
    EXPECT_EQ(Said(), Texts { "far" });
}
