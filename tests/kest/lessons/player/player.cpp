#include "kest/blocks/shwcontrol.h"
#include "kest/lessons/events/keys/keysequence.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/expression.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "tests/kest/lessons/classroom.h"
#include "tests/kest/panelclicks.h"
#include "tests/picturefiles.h"

using Player = Classroom;

static const std::string plus = "<KEYSTROKE PANEL='CONTROL' HOTSPOT='NavFreq_Plus'/>";

static double Frequency() { return SharedData.GSHWCONTROL->navFrequency; }

TEST_F(Player, TheTourLeadsThroughTheCockpit)
{
    Start("", "FILE_STARTUP_LSN=tour.xlp");
    for (int step = 0; step < 5; step++) {
        Frames(6);
        Picture("tour" + std::to_string(step));
        ClickOk();
    }
    Frames(3);
    for (int wrong = 0; wrong < 2; wrong++) {
        Layer::Click(900, 300);
        Frames(2);
    }
    Picture("tour5");
    EXPECT_EQ(Said().size(), 2);
    Layer::Click(180, 180);
    Frames(3);
    EXPECT_EQ(Played().studentScore, 1);
    ClickOk();
    Frames(2);
    ASSERT_TRUE(Published().running);
    EXPECT_TRUE(Played().lesson.fileName.ends_with("menu.xlp"));
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(Player, ASkipThatComesTooLateLeavesTheNextEventAlone)
{
    for (int frames = 0; frames < 3; frames++) { // the toolbar's click takes some to arrive
        Play(Say("one") + Event("<EVENT.ENDLESSON/>") + Say("behind the end"));
        Frames(3);
        ClickHotspot("TBSKIP");
        Frames(frames);
        ClickOk();
        Frames(5);
        EXPECT_EQ(Said(), Texts {}) << frames;
    }
}

// What fills the window is seen whole only while the lesson waits for its answer.
TEST_F(Player, NobodyIsShutInBehindAPictureOverTheToolbar)
{
    const std::string whole = "<SIZE WIDTH='1280' HEIGHT='960'/>",
                      text = Event("<EVENT.TEXT><TEXTSTRUCT><DESCRIPTION>text</DESCRIPTION>" + whole
                          + "</TEXTSTRUCT></EVENT.TEXT>"),
                      picture = Event("<EVENT.GRAPHICS FILENAME='whole.bmp'/>");
    const struct {
        std::string waits;
        bool needsToolbar;
    } cases[] = {
        { Event("<EVENT.TEXT IS_OK='1'><TEXTSTRUCT><DESCRIPTION>read this</DESCRIPTION>" + whole
              + "</TEXTSTRUCT></EVENT.TEXT>"),
            false },
        { Say("read this"), true },
        { Event("<EVENT.PAUSE VALUE='900000'/>"), true },
        { Event("<EVENT.PAUSE VALUE='-1'/>"), true },
        { Event("<EVENT.PAUSE IS_PROMPT='1'/>"), true },
        { Event("<EVENT.GRAPHICS FILENAME='whole.bmp' IS_WAIT='1'><GRAPHIC.EFFECT SHOWTYPE='1' "
                "SHOWSPEED='1'/></EVENT.GRAPHICS>"),
            true },
        { Event("<EVENT.VIDEO FILENAME='vor/approach.avi' IS_WAIT='1'>" + whole + "</EVENT.VIDEO>"), true },
        { Event("<EVENT.HOTSPOT>" + whole + "</EVENT.HOTSPOT>"), true },
        { Event("<EVENT.KEYSEQUENCE IS_INTERACTIVE='1'>" + plus + "</EVENT.KEYSEQUENCE>"), true },
        { Event("<EVENT.TRIGGER><DESCRIPTION>A</DESCRIPTION><TRIGGER.COMPONENTS><TRIGGER.COMPONENT "
                "SYMBOL='speedTarget' RELATION='1' "
                "VALUE='300'/></TRIGGER.COMPONENTS></EVENT.TRIGGER>"),
            true },
    };
    Write("whole.bmp", BmpFile(Rows(960, std::string(1280, 'g'))));
    for (const std::string& shown : { text, picture, text + picture + text }) {
        for (const auto& [waits, needsToolbar] : cases) {
            SCOPED_TRACE(shown + waits);
            Play(shown + waits);
            Frames(5);
            RECT key {};
            const HWND toolbar = IBISgetHotspotRectByName("TIMTLB", "TBEXIT", &key);
            EXPECT_EQ(WindowFromPoint({ key.left + 5, key.top + 5 }) == toolbar, needsToolbar);
            Press("TIMTLB", "TBEXIT");
            EXPECT_EQ(Published().running, !needsToolbar);
        }
    }
}

// It shows in the first text's window, which is older than the picture's.
TEST_F(Player, ATextThatFollowsAPictureStaysOnTopAfterFreePlay)
{
    Write("whole.bmp", BmpFile(Rows(960, std::string(1280, 'g'))));
    Play(Say("one", false) + Event("<EVENT.GRAPHICS FILENAME='whole.bmp'/>") + Say("two"));
    Frames(5);
    const HWND text = Played().lesson.segments[0].events[2].state.window;
    for (int key = 0; key < 2; key++) {
        Press("TIMTLB", "TBFRPY");
        Frames(6);
    }
    RECT place {};
    GetWindowRect(text, &place);
    EXPECT_EQ(WindowFromPoint({ place.left + 2, place.top + 2 }), text);
}

TEST_F(Player, ATextThatAsksStaysAboveTheToolbar)
{
    for (const char* size : { "WIDTH='1280' HEIGHT='40'", "WIDTH='1280' HEIGHT='90'" }) {
        Play(Event("<EVENT.TEXT><TEXTSTRUCT><DESCRIPTION>Click the tape</DESCRIPTION><SIZE "
                 + std::string(size) + "/></TEXTSTRUCT></EVENT.TEXT>")
            + Event("<EVENT.HOTSPOT><SIZE WIDTH='100' HEIGHT='300'/></EVENT.HOTSPOT>"));
        Frames(5);
        EXPECT_NE(WindowFromPoint({ 20, 10 }), IBISgetVisiblePanel("TIMTLB")->window) << size;
    }
}

TEST_F(Player, AHeadlineOverAPictureStaysAboveTheToolbar)
{
    const std::string headline = Event("<EVENT.TEXT><TEXTSTRUCT><DESCRIPTION>Headline</DESCRIPTION><SIZE "
                                       "WIDTH='1280' HEIGHT='40'/></TEXTSTRUCT></EVENT.TEXT>"),
                      pause = Event("<EVENT.PAUSE VALUE='900000'/>"),
                      whole = Event("<EVENT.GRAPHICS FILENAME='whole.bmp'/>"),
                      below = Event("<EVENT.GRAPHICS FILENAME='below.bmp'><LOCATION X='100' Y='200'/>"
                                    "</EVENT.GRAPHICS>");
    Write("whole.bmp", BmpFile(Rows(960, std::string(1280, 'g'))));
    Write("below.bmp", BmpFile(Rows(600, std::string(800, 'g'))));
    for (const std::string& lesson : { whole + headline + pause, headline + below + pause }) {
        Play(lesson);
        Frames(5);
        EXPECT_NE(WindowFromPoint({ 20, 10 }), IBISgetVisiblePanel("TIMTLB")->window) << lesson;
    }
}

TEST_F(Player, AFrameAroundTheToolbarsKeysStaysAboveThem)
{
    const std::string frame = "<LOCATION X='640' Y='0'/><SIZE WIDTH='640' HEIGHT='45'/>";
    Play(Event("<EVENT.AREA>" + frame + "</EVENT.AREA>")
        + Event("<EVENT.HOTSPOT>" + frame + "</EVENT.HOTSPOT>"));
    Frames(5);
    EXPECT_NE(WindowFromPoint({ 641, 20 }), IBISgetVisiblePanel("TIMTLB")->window);
    Press("TIMTLB", "TBEXIT");
    EXPECT_FALSE(Published().running);
}

TEST_F(Player, TheToolbarHoldsSkipsRepeatsAndHelps)
{
    Play(Event("<EVENT.HELP>" + Say("help", true, 300) + "</EVENT.HELP>") + Say("one") + Say("two")
        + Say("three"));
    Frames(2);
    Press("TIMTLB", "TBHELP");
    EXPECT_EQ(Said(), (Texts { "one", "help" }));
    ClickOk();
    Press("TIMTLB", "TBSKIP");
    EXPECT_EQ(Said(), Texts { "two" });
    Press("TIMTLB", "TBPAUS");
    Picture("paused");
    ClickOk();
    EXPECT_EQ(Said(), Texts {});
    Press("TIMTLB", "TBPAUS");
    EXPECT_EQ(Said(), Texts { "three" });
    for (const char* key : { "TBREPT", "TBRPLY" }) {
        Press("TIMTLB", key);
        Frames(2);
        EXPECT_EQ(Said(), Texts { "one" }) << key;
        ClickOk();
    }
    Press("TIMTLB", "TBEXIT");
    EXPECT_FALSE(Published().running);
    EXPECT_TRUE(IsWindow(host));
}

TEST_F(Player, ADoubleClickOnTheToolbarIsOneClick)
{
    auto doubleClick = [this](const char* key) {
        RECT rect {};
        IBISgetHotspotRectByName("TIMTLB", key, &rect);
        for (int press = 0; press < 2; press++) {
            Layer::Click((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2);
            Frames(2);
        }
    };
    Play(Event("<EVENT.PAUSE IS_PROMPT='1'/>") + Say("on"));
    Frames(3);
    doubleClick("TBPAUS");
    Frames(6);
    EXPECT_EQ(Said(), Texts { "on" });
    EXPECT_FALSE(Published().waitingForContinue);
    doubleClick("TBEXIT");
    Frames(6);
    EXPECT_FALSE(Published().running);
    doubleClick("TBEXIT"); // the menu
    Frames(6);
    EXPECT_TRUE(Published().running);
}

TEST_F(Player, FreePlayOpensThePanelsAndIsTakenBack)
{
    Play(Say("wait"));
    Press("CONTROL", "NavFreq_Plus");
    EXPECT_NEAR(Frequency(), 108, 1e-6);
    Press("TIMTLB", "TBFRPY");
    EXPECT_EQ(Said(), Texts {});
    Press("CONTROL", "NavFreq_Plus");
    EXPECT_NEAR(Frequency(), 108.05, 1e-6);
    Press("TIMTLB", "TBFRPY");
    Frames(3);
    EXPECT_NEAR(Frequency(), 108, 1e-6);
    ClickOk();
    EXPECT_FALSE(Published().running);
}

TEST_F(Player, ThePointerPressesThenTheStudentAndATriggerWaitsForTheResult)
{
    Play(Event("<EVENT.KEYSEQUENCE SPEED='200'>" + plus + plus + "</EVENT.KEYSEQUENCE>")
        + Event("<EVENT.KEYSEQUENCE IS_INTERACTIVE='1'><ATTEMPTS><ATTEMPT TYPE='1' "
                "ATTEMPT.TEXT='hint'/></ATTEMPTS>"
            + plus + "</EVENT.KEYSEQUENCE>")
        + Event("<EVENT.TRIGGER><DESCRIPTION>A</DESCRIPTION><TRIGGER.COMPONENTS><TRIGGER.COMPONENT "
                "SYMBOL='navFrequency' "
                "VALUE='108.15' TOLERANCE='0.01'/></TRIGGER.COMPONENTS></EVENT.TRIGGER>")
        + Say("tuned"));
    Frames(5);
    Picture("pointer");
    Frames(20);
    EXPECT_NEAR(Frequency(), 108.10, 1e-6);
    Press("CONTROL", "NavFreq_Minus");
    EXPECT_NEAR(Frequency(), 108.10, 1e-6);
    EXPECT_EQ(Said(), Texts { "hint" });
    Press("CONTROL", "NavFreq_Plus");
    Frames(4);
    EXPECT_EQ(Said(), Texts { "tuned" });
}

TEST_F(Player, PressesAreRecordedInTheDialog)
{
    YLPE_Event& event = Load(Event("<EVENT.KEYSEQUENCE/>")).segments[0].events[0];
    Push(Edit(event), 103);
    Frames();
    Press("CONTROL", "NavFreq_Plus");
    Push(Dialog("Recording"), IDOK);
    ASSERT_TRUE(EndEdit());
    const auto& keys = event.As<YLPE_KeySequence>().keystrokes;
    ASSERT_EQ(keys.size(), 2);
    EXPECT_EQ(keys[0].hotspot, "NavFreq_Plus");
    EXPECT_GT(keys[1].time, keys[0].time);
    ExpectSavedWhole();
}

TEST_F(Player, ALessonThatIsCutShortIsRefusedWhole)
{
    Start();
    ASSERT_TRUE(YLPE_LessonLoad(lessons + "/tour.xlp", lesson));
    ExpectSavedWhole();
    const std::string file = ReadWholeFile(lessons + "/saved.lpn").value();
    for (size_t length = 0; length < file.size(); length += 61)
        EXPECT_FALSE(YLPE_LessonLoad(Write("cut.lpn", file.substr(0, length)), lesson, loadQuietly))
            << length;
    EXPECT_EQ(lesson.segments.size(), 6);
}

TEST(Expressions, GiveTheirValueOrSayWhatIsWrong)
{
    const YLPE_Lesson lesson { .parameters = { { "n", "", 0, "4" }, { "s", "", 1, "ab" } } };
    const std::pair<const char*, const char*> cases[] = {
        { "1+n*2-6/-3", "11.000000" },
        { "1 | 0 & !1", "1.000000" },
        { "n-1 > 2 & s = \"ab\"", "1.000000" },
        { "s+\"c\"", "abc" },
        { "1/(n-4)", "Division by zero" },
        { "1 2", "Two operands stand in a row, without an operator between them" },
        { "s+1", "Text and numbers can't be mixed" },
        { "(1", "A bracket is still open" },
        { "x", "The name x is unknown" },
        { "", "An operand is missing" },
    };
    for (const auto& [text, expected] : cases) {
        Expression expression;
        std::string error = expression.Parse(text, lesson);
        error = error.empty() ? expression.Evaluate() : error;
        EXPECT_EQ(error.empty() ? expression.Value().AsText() : error, expected) << text;
    }
}

TEST_F(Player, AJumpRebuildsItsTargetAndAReturnFindsTheInterruptedEvent)
{
    WriteLesson("other.xlp",
        Segment("far",
            Say("shown", false, 300) + Say("asked", true, 400)
                + Event("<EVENT.TRIGGER><DESCRIPTION>0</DESCRIPTION></EVENT.TRIGGER>", "ID='9'")));
    Play(Segment("first", Say("one")) + Segment("aside", Say("advice", true, 200))
        + Segment("last", Say("never")));
    engine.player->Jump({ .segmentId = "aside", .isReturn = true });
    Frames(2);
    EXPECT_EQ(Said(), (Texts { "one", "advice" }));
    ClickOk();
    Frames(2);
    EXPECT_EQ(Said(), Texts { "one" });

    engine.player->Jump({ .segmentId = "nowhere" });
    Frames();
    EXPECT_EQ(Boxes(), Texts { "The jump segment label wasn't found" });
    engine.player->Jump({ .fileName = lessons + "/other.xlp", .segmentId = "far", .eventId = 9 });
    Frames(2);
    EXPECT_EQ(Said(), Texts { "shown" });
    engine.player->Return();
    Frames(2);
    EXPECT_EQ(Said(), Texts { "one" });
}
