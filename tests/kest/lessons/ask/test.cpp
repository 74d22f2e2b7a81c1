#include "kest/lessons/events/ask/test.h"
#include "kest/lessons/events/ask/reports.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"
#include "kest/lessons/player/recordfiles.h"
#include "tests/kest/lessons/ask/asking.h"

#include <cstring>

using TestEvent = Asking;

TEST_F(TestEvent, RecordsAndScoresEachAnswerAndTakesItsJump)
{
    Play(Segment("first",
             Question("same text", 2) + Question("no choice", 1, JumpTo("why")) + Question("closed", 1)
                 + Question("never shown", 0) + Question("wrong", 1, JumpTo("why")) + Say("end"))
        + Segment("why", Say("because")));
    Picture("test");
    Click(Windows().at(0), 134); // an answer's text marks it too
    ClickOk();
    ClickOk(); // the second click of an impatient student
    Frames(4);
    ClickOk();
    SendMessageA(Windows().at(0), WM_CLOSE, 0, 0);
    Frames(3);
    EXPECT_EQ(Boxes(), Texts { "No answer was defined" });
    Answer(3);
    EXPECT_EQ(Said(), Texts { "because" });
    ClickOk();
    Frames(2);
    EXPECT_EQ(Said(), Texts { "end" });

    EXPECT_EQ(TestRecord(),
        "Lesson: " + Played().lesson.fileName
            + "\r\n\r\n"
              "1.\r\nQuestion:\r\n\tsame text\r\nCorrect Answer:\r\n\tb\r\nCorrect\r\n\r\n"
              "2.\r\nQuestion:\r\n\tno choice\r\nCorrect Answer:\r\n\ta\r\nIncorrect\r\n\r\n"
              "3.\r\nQuestion:\r\n\tclosed\r\nCorrect Answer:\r\n\ta\r\nIncorrect\r\n\r\n"
              "4.\r\nQuestion:\r\n\twrong\r\nCorrect Answer:\r\n\ta\r\nIncorrect\r\n\r\n");
    EXPECT_EQ(Played().studentScore, 10);
    EXPECT_EQ(Played().maximumScore, 40) << "without the one that was never asked";
}

TEST_F(TestEvent, CountsOnceWhenTheHelpOverItLeavesItTwice)
{
    const std::string leave = Event("<EVENT.JUMP SEGMENTID='aside'/>");
    Play(Segment("asks", Event("<EVENT.HELP>" + leave + leave + "</EVENT.HELP>") + Question("one", 2))
        + Segment("aside", Say("away") + Event("<EVENT.RETURN/>")));
    const std::shared_ptr<PlayedLesson> played = engine.player->CurrentRun().played;
    Press("TIMTLB", "TBHELP");
    for (int time = 0; time < 2; time++) {
        Frames(3);
        ASSERT_EQ(Said(), Texts { "away" });
        EXPECT_EQ(played->maximumScore, 0) << "it is still to be answered";
        ClickOk();
    }
    Frames(3);
    Answer(2);
    EXPECT_EQ(played->maximumScore, 10);
}

TEST_F(TestEvent, CountsOnceWhenItsHelpLeadsToATheoryAndThatBackToIt)
{
    Play(Segment("asks",
             Event("<EVENT.HELP>" + Event("<EVENT.JUMP SEGMENTID='theory'/>") + "</EVENT.HELP>")
                 + Question("one", 2) + Say("end"))
        + Segment("theory", Say("theory") + Event("<EVENT.JUMP SEGMENTID='asks'/>")));
    Press("TIMTLB", "TBHELP");
    Frames(3);
    ASSERT_EQ(Said(), Texts { "theory" });
    EXPECT_EQ(Played().maximumScore, 0) << "until it is answered";
    ClickOk();
    Frames(3);
    for (int time = 0; time < 2; time++) {
        Answer(2);
        EXPECT_EQ(Said(), Texts { "end" });
        EXPECT_EQ(Played().studentScore, 10);
        EXPECT_EQ(Played().maximumScore, 10);
        Press("TIMTLB", "TBREPT");
        Frames(3);
    }
}

TEST_F(TestEvent, WaitsWithTheLesson)
{
    Play(Question("one", 2) + Say("end"));
    const HWND window = Windows().at(0);
    Press("TIMTLB", "TBPAUS");
    Answer(2);
    EXPECT_EQ(Windows(), std::vector { window });
    EXPECT_FALSE(IsDlgButtonChecked(window, 122));
    Press("TIMTLB", "TBPAUS");
    Answer(2);
    EXPECT_EQ(Said(), Texts { "end" });
    EXPECT_EQ(Played().studentScore, 10);
}

// Each text has the room that it needs, also where the cockpit is smaller or larger than the lesson's.
TEST_F(TestEvent, ShowsLongTextsWhole)
{
    const std::string longText = "An answer that is so long that it takes two lines of the window";
    for (const char* size :
        { "WIDTH='1280' HEIGHT='960'", "WIDTH='1600' HEIGHT='1200'", "WIDTH='1024' HEIGHT='768'" }) {
        std::string question = Question(longText + ", as its question does too", 2);
        question.replace(question.find("<QUESTION>"), 0, "<SIZE WIDTH='300' HEIGHT='250'/>");
        question.replace(question.find(">b<") + 1, 1, longText);
        question.replace(question.rfind(">b<") + 1, 1, longText);
        Write("long.xlp", "<LESSON " + std::string(size) + ">" + Segment("s", question) + "</LESSON>");
        PlayFile("long.xlp");
        Frames(2);
        Picture("test-long-" + std::string(size, 7, 4));
        const HWND window = Windows().at(0);
        for (const int id : { 102, 132, 134 }) {
            const HWND item = GetDlgItem(window, id);
            const HDC dc = GetDC(item);
            SelectObject(dc, HFONT(SendMessageA(item, WM_GETFONT, 0, 0)));
            RECT needed = { 0, 0, ClientSize(item).cx, 0 };
            DrawTextA(dc, TextOf(window, id).c_str(), -1, &needed, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX);
            ReleaseDC(item, dc);
            EXPECT_GE(ClientSize(item).cy, needed.bottom) << size << ", " << id;
        }
    }
}

TEST_F(TestEvent, ARightAnswerThatCannotBeRecordedDoesNotScore)
{
    Play(Question("no file", 1) + Question("no room", 1) + Say("end"));
    const std::string path = NativePath(Played().testRecordFile);
    std::filesystem::create_directory(path);
    Answer(1);
    EXPECT_EQ(Boxes(), Texts {});

    std::filesystem::remove(path);
    std::filesystem::create_symlink("/dev/full", path);
    Answer(1);
    std::filesystem::remove(path);
    EXPECT_EQ(Boxes(), Texts { "Unable to write the Test Record file" });
    EXPECT_EQ(Said(), Texts { "end" });
    EXPECT_EQ(Played().studentScore, 0);
}

TEST_F(TestEvent, IsWrittenTestedAndPlacedInItsDialog)
{
    YLPE_Event& event = Load(Question("old", 0, JumpTo("first"))).segments[0].events[0];
    const HWND dialog = Edit(event);
    Picture("test-dialog");
    Push(dialog, EventDialog::testButton);
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), (Texts { "No answer was defined", "No answer was defined" }));
    Fill(dialog, 102, std::string(1100, 'q'));
    Fill(dialog, 134, "two\r\nlines");
    Push(dialog, 124);

    Push(dialog, 143);
    Push(dialog, 141);
    Push(Dialog("Jump Event"), IDCANCEL);
    EXPECT_FALSE(IsDlgButtonChecked(dialog, 141));
    Push(dialog, 152);
    Fill(Dialog("Jump Event"), 104, "first");
    Push(Dialog("Jump Event"), IDOK);
    EXPECT_TRUE(IsDlgButtonChecked(dialog, 142));

    Push(dialog, EventDialog::testButton);
    EXPECT_FALSE(IsWindowVisible(dialog));
    EXPECT_EQ(TextOf(dialog, EventDialog::testButton), "Test");
    EXPECT_EQ(TextOf(Tested(), 134), "two\r\nlines");
    Click(Tested(), 101);
    EXPECT_TRUE(IsWindowVisible(dialog));

    Push(dialog, EventDialog::editButton);
    Drag({ 150, 92 }, { 350, 142 });
    Picture("test-position");
    const SIZE size = ClientSize(Tested());
    Click(Tested(), 101);
    ASSERT_TRUE(EndEdit()) << "the fifth answer may stay empty";

    const auto& test = event.As<YLPE_TestEvData>();
    EXPECT_EQ(test.question.size(), 1023);
    EXPECT_EQ(test.rightAnswer, 4);
    EXPECT_EQ(test.rect, (LessonRect { 300, 150, size.cx, size.cy }));
    EXPECT_TRUE(!test.answers[0].jump && test.answers[1].jump && !test.answers[2].jump);
    ExpectSavedWhole();
}

TEST_F(TestEvent, AFileWithAWrongAnswerNumberOrJumpIsRefused)
{
    Load(Question("?", 1, JumpTo("first")));
    ExpectSavedWhole();
    const std::string file = ReadWholeFile(lessons + "/saved.lpn").value();
    const size_t answer = file.find(std::string("b\0\0\0\0\1", 6)) + 5, offsets = answer + 17;
    int32_t third = 0;
    memcpy(&third, &file[offsets + 8], 4);
    ASSERT_EQ(third, offsets + 20);

    auto expectRefused = [&](size_t at, auto value, const std::string& complaint) {
        std::string damaged = file;
        memcpy(&damaged[at], &value, sizeof value);
        EXPECT_FALSE(YLPE_LessonLoad(Write("damaged.lpn", damaged), lesson));
        EXPECT_NE(Boxes().at(0).find("Error reading " + complaint), std::string::npos) << at;
    };
    expectRefused(answer, char(6), "the Test right answer");
    expectRefused(offsets + 8, int32_t(file.size() + 1), "the Test jump");
    expectRefused(offsets + 8, int32_t(answer), "the Test jump");
    expectRefused(offsets + 12, third, "the Test jump");
    for (const std::string& event :
        { Question("?", 1, Say("no jump")), Event("<EVENT.STUDENTREPORT TYPE='2'/>") })
        EXPECT_FALSE(YLPE_LessonLoad(WriteLesson("damaged.xlp", event), lesson, loadQuietly)) << event;
}

using Reports = Asking;

TEST_F(Reports, ShowTheScoreEachTimeAndAreSaved)
{
    const std::string report = Event("<EVENT.STUDENTREPORT/>");
    Play(report + Event("<EVENT.STUDENTREPORT TYPE='1'/>") + Event("<EVENT.REPORT/>", "SCORE='20'")
        + Question("one", 1) + Question("two", 1) + report + report + Say("end"));
    Frames(3);
    EXPECT_FALSE(Dialog("Student Report")) << "nothing has been recorded yet";
    Answer(1);
    Answer(2);
    Frames(3);
    HWND window = Dialog("Student Report");
    Picture("report");
    RECT frame {};
    ASSERT_TRUE(GetWindowRect(window, &frame));
    EXPECT_EQ((LessonRect { frame.left, frame.top, frame.right, frame.bottom }),
        (LessonRect { 256, 192, 256 + 768, 192 + 576 }));
    const std::string score = "STUDENT SCORE = 30 (75%)\r\nMAX SCORE = 40\r\n";
    EXPECT_TRUE(TextOf(window, reportText).ends_with("Incorrect\r\n\r\n" + score));
    EXPECT_EQ(GetMenuItemID(GetMenu(window), 1), leaveReport);

    SendMessageA(window, WM_COMMAND, leaveReport, 0);
    Frames(2);
    window = Dialog("Student Report");
    EXPECT_TRUE(TextOf(window, reportText).ends_with(score + score));

    // The file dialog holds this thread, so a timer of its own answers it.
    const std::string copy = folder + "/drives/c/trainer/copy.txt";
    std::filesystem::create_directories(FolderOf(copy));
    ReplaceWholeFile(copy, "old");
    SetTimer(nullptr, 0, 50, [](HWND, UINT, UINT_PTR timer, DWORD) {
        KillTimer(nullptr, timer);
        SetWindowTextA(GetFocus(), "copy");
        PostMessageA(GetActiveWindow(), WM_COMMAND, IDOK, 0);
        Layer::AnswerBoxes(IDYES);
    });
    Layer::AnswerBoxes(0);
    SendMessageA(window, WM_COMMAND, saveReport, 0);
    EXPECT_EQ(ReadWholeFile(copy), TestRecord());

    SendMessageA(window, WM_CLOSE, 0, 0);
    Frames(2);
    EXPECT_EQ(Said(), Texts { "end" });
}

TEST_F(Reports, ShowOverWhatIsOpenAndGiveWayToAPauseAndTheHelp)
{
    const std::string help = Event("<EVENT.HELP>" + Say("help", true, 300) + "</EVENT.HELP>");
    for (const char* panel : { "TITABS", "TISNAP", "GROUNDRESET" }) {
        SCOPED_TRACE(panel);
        Play(help + Question("one", 1) + Event("<EVENT.PANEL NAME='" + std::string(panel) + "'/>")
            + Event("<EVENT.STUDENTREPORT/>"));
        Answer(1);
        Frames(5);
        EXPECT_TRUE(IsWindowVisible(Dialog("Student Report")));
        for (const char* key : { "TBPAUS", "TBHELP" }) {
            Press("TIMTLB", key);
            EXPECT_FALSE(IsWindowVisible(Dialog("Student Report")));
            if (Said().empty())
                Press("TIMTLB", "TBPAUS");
            else
                ClickOk();
            Frames(2);
            EXPECT_TRUE(IsWindowVisible(Dialog("Student Report")));
        }
        Press("TIMTLB", "TBEXIT");
    }
}

// A monitor leads from the second question to the report, and a Return event back to it.
TEST_F(Reports, CountAQuestionThatTheTimeLimitTakesAway)
{
    const std::string limit = Event("<EVENT.MONITOR><DESCRIPTION>A</DESCRIPTION><TRIGGER.COMPONENTS>"
                                    "<TRIGGER.COMPONENT VALUE='3'/></TRIGGER.COMPONENTS>"
        + Event("<EVENT.JUMP SEGMENTID='over'/>") + "</EVENT.MONITOR>");
    Play(Segment("first", limit + Question("one", 1) + Question("two", 1) + Question("three", 1) + Say("end"))
        + Segment("over", Event("<EVENT.STUDENTREPORT/>") + Event("<EVENT.RETURN/>")));
    Frames(2);
    Answer(1);
    Frames(40);
    const HWND report = Dialog("Student Report");
    EXPECT_TRUE(TextOf(report, reportText).ends_with("= 10 (50%)\r\nMAX SCORE = 20\r\n"));
    SendMessageA(report, WM_COMMAND, leaveReport, 0);
    Frames(4);
    Answer(1);
    Answer(2);
    EXPECT_EQ(Said(), Texts { "end" });
    EXPECT_EQ(Played().studentScore, 20);
    EXPECT_EQ(Played().maximumScore, 30);
}

TEST_F(Reports, CountNoQuestionThatTheRightDeedLeavesBehind)
{
    auto watch = [](const std::string& expression) {
        return Event("<EVENT.MONITOR><DESCRIPTION>" + expression
            + "</DESCRIPTION><TRIGGER.COMPONENTS><TRIGGER.COMPONENT VALUE='3'/></TRIGGER.COMPONENTS>"
            + Event("<EVENT.JUMP SEGMENTID='on'/>") + "</EVENT.MONITOR>");
    };
    struct {
        std::string expression;
        int maximum;
    } const cases[] = { { "done", 10 }, { "done | A", 10 }, { "A", 20 }, { "A & !done", 20 } };
    for (const auto& [expression, maximum] : cases) {
        SCOPED_TRACE(expression);
        Play("<PARAMETER NAME='done' VALUE='0'/>"
            + Segment("first", Question("one", 1) + watch(expression) + Question("two", 1))
            + Segment("on", Say("end")));
        Answer(1);
        Frames(2);
        if (maximum == 10)
            Played().lesson.parameters.at(0).value = "1";
        Frames(40);
        EXPECT_EQ(Said(), Texts { "end" });
        EXPECT_EQ(Played().studentScore, 10);
        EXPECT_EQ(Played().maximumScore, maximum);
        ClickOk();
        Frames(2);
    }
}

TEST_F(Reports, CountAPartAnewThatIsPlayedAgain)
{
    auto set = [](const std::string& name, const std::string& value) {
        return Event("<EVENT.SETVALUE NAME='" + name + "' VALUE='" + value + "'/>");
    };
    Play("<PARAMETER NAME='points' VALUE='0'/><PARAMETER NAME='base' VALUE='0'/>"
        + Segment(std::string(backgroundSegmentName), set("base", "7"))
        + Segment("first", Question("one", 1) + set("points", "points + 10"))
        + Segment("second", Question("two", 1) + set("points", "points + base") + Say("end")));
    Frames(3);
    Answer(2);
    Press("TIMTLB", "TBREPT"); // the second part: the first keeps its points
    Frames(2);
    for (int round = 0; round < 3; round++) {
        Answer(1);
        Frames(3);
        EXPECT_EQ(Said(), Texts { "end" });
        EXPECT_EQ(Parameter("points"), "17.000000");
        EXPECT_EQ(Played().studentScore, 10);
        EXPECT_EQ(Played().maximumScore, 20);
        Press("TIMTLB", "TBREPT");
        Frames(2);
    }
    const std::string answers = ReadWholeFile(Played().testRecordFile).value();
    EXPECT_NE(answers.find("\n4.\r\n"), answers.npos) << "each answer has a number of its own";
}

TEST_F(Reports, HaveOnlyTheScoreOfWhatWasDoneByHand)
{
    Play(Event("<EVENT.HOTSPOT><LOCATION X='500' Y='300'/><SIZE WIDTH='50' HEIGHT='50'/></EVENT.HOTSPOT>",
             "SCORE='4'")
        + Event("<EVENT.STUDENTREPORT/>") + Say("end"));
    Frames(2);
    Layer::Click(520, 320);
    Frames(4);
    EXPECT_EQ(TextOf(Dialog("Student Report"), reportText),
        "Lesson: " + Played().lesson.fileName + "\r\n\r\nSTUDENT SCORE = 4 (100%)\r\nMAX SCORE = 4\r\n");
}

TEST_F(Reports, TheRecordsOutlastTheLessonHoweverManyThereAre)
{
    namespace fs = std::filesystem;
    const RecordNumber anotherStudents; // in a trainer with the same home
    Play(Question("kept", 1));
    const fs::path record = NativePath(Played().testRecordFile);
    EXPECT_NE(Played().testRecordFile, anotherStudents.FileName(testRecord));
    Answer(1);
    EXPECT_FALSE(Published().running);
    EXPECT_NE(ReadWholeFile(record).value_or("").find("kept"), std::string::npos);

    for (int number = 0; number < 1000; number++) {
        const std::string name = "$" + std::string(number % 2 ? "l" : "t") + "report$.";
        ReplaceWholeFile(record.parent_path() / (name + std::to_string(1000 + number).substr(1)), "taken");
    }
    Play(Question("late", 1));
    Answer(1);
    EXPECT_NE(
        ReadWholeFile(record.parent_path() / "$lreport$.1000").value_or("").find("late"), std::string::npos);
    for (const char* kept : { "$treport$.000", "$lreport$.617", "$lreport$.999" })
        EXPECT_EQ(ReadWholeFile(record.parent_path() / kept), "taken");
}

TEST_F(Reports, ALessonAndTheOneThatItCallsHaveTheirOwnAlsoWhereTheDiskKnowsNoLocks)
{
    namespace fs = std::filesystem;
    const fs::path folder = fs::path(NativePath(RecordNumber().FileName(testRecord))).parent_path();
    for (const char* claim : { "$creport$.000", "$creport$.001" })
        fs::create_directory(folder / claim); // which can't be locked either
    const RecordNumber caller;
    const std::string called = RecordNumber().FileName(testRecord);
    EXPECT_NE(called, caller.FileName(testRecord));
    EXPECT_EQ(RecordNumber().FileName(testRecord), called) << "it is free again";

    fs::remove(folder / "$creport$.001");
    fs::create_symlink("/dev/null", folder / "$creport$.001"); // what another student has made there
    EXPECT_TRUE(RecordNumber().FileName(testRecord).ends_with(".002"));
    fs::remove(folder / "$creport$.001");
}

TEST_F(Reports, TheLessonMayEndBehindTheFileDialog)
{
    Play(Question("one", 1) + Event("<EVENT.STUDENTREPORT/>"));
    Answer(1);
    SetTimer(nullptr, 0, 50, [](HWND, UINT, UINT_PTR timer, DWORD) {
        KillTimer(nullptr, timer);
        engine.player->EndLesson(); // in the next frame
    });
    Layer::AnswerBoxes(0);
    SendMessageA(Dialog("Student Report"), WM_COMMAND, saveReport, 0);
    EXPECT_FALSE(Dialog("Save As"));
    EXPECT_FALSE(engine.lesson);
}

TEST_F(Reports, AreWrittenInTheirDialogs)
{
    EventList& events = Load(Event("<EVENT.STUDENTREPORT/>")
        + Event("<EVENT.REPORT><DESCRIPTION>old</DESCRIPTION></EVENT.REPORT>"))
                            .segments[0]
                            .events;
    Choose(Edit(events[0]), 102, 1);
    Picture("student-report-dialog");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(events[0].As<YLPE_StudentReportEvData>().type, 1);

    const HWND dialog = Edit(events[1]);
    Picture("cmi-report-dialog");
    Fill(dialog, 104, "forgotten");
    Push(dialog, 102);
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(dialog, 104)));
    Push(dialog, 103);
    EXPECT_EQ(TextOf(dialog, 104), "old");
    Fill(dialog, 104, "new");
    ASSERT_TRUE(EndEdit());
    auto report = [&] { return events[1].As<YLPE_ReportEvData>(); };
    EXPECT_TRUE(!report().isAicc && report().line == "new");
    Push(Edit(events[1]), 102);
    ASSERT_TRUE(EndEdit());
    EXPECT_TRUE(report().isAicc && report().line == "new");
    Edit(events[1]);
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(report().line, "new") << "an untouched dialog changes nothing";

    const HWND last = Edit(events[1]);
    Push(last, 103);
    Fill(last, 104, "typed before the format was changed");
    Push(last, 102);
    ASSERT_TRUE(EndEdit());
    EXPECT_TRUE(report().isAicc && report().line.starts_with("typed"));
    ExpectSavedWhole();
}
