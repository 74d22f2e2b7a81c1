#include "kest/lessons/events/trainer/outside.h"
#include "kest/components/print.h"
#include "kest/main/core/lmsbridge.h"
#include "tests/kest/lessons/flow/flow.h"

#include <openfile.h>

class Outside : public Flow {
protected:
    Outside()
    {
        Layer::HearDebugOutput([this](const std::string& line) { debugged += line; });
        Write("note args", "#!/bin/sh\nprintf '%s|' \"$@\" > \"$0.txt\"\n");
        std::filesystem::permissions(lessons + "/note args", std::filesystem::perms::owner_all);
    }
    ~Outside() override { Layer::HearDebugOutput({}); }

    std::string Noted() const { return ReadWholeFile(lessons + "/note args.txt").value_or("nothing"); }

    std::string debugged;
};

static Flow::Texts received;

static LRESULT Scribble(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_APP + 77)
        return DefWindowProcA(window, message, wParam, lParam);
    char* text = reinterpret_cast<char*>(lParam);
    received.push_back(std::to_string(INT_PTR(wParam)) + text);
    return text[0] = 'X';
}

static const std::string broadcast = "<EVENT.WINMESSAGE MESSAGE='32845' WPARAM='-2' LPARAM='text'/>";

TEST_F(Outside, AProgramGetsItsArgumentsWithoutAShellAndIsWaitedFor)
{
    Play(Event("<EVENT.RUNEXE FILENAME='note args' COMMANDLINE='a \"b c\" $HOME;ls'/>")
        + Event("<EVENT.RUNEXE FILENAME='missing.exe'/>") + Event("<EVENT.RUNEXE/>") + Say("on"));
    EXPECT_EQ(Noted(), "a|b c|$HOME;ls|");
    Frames(3);
    EXPECT_NE(debugged.find("missing.exe"), debugged.npos);
    EXPECT_EQ(Said(), Texts { "on" });
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(Outside, WithoutAProgramADocumentOpensAndTheLessonOrTheTrainerEnds)
{
    Write("notes.txt", "");
    Play(Event("<EVENT.RUNEXE TYPE='2' COMMANDLINE='notes.txt'/>") + Say("never"));
    EXPECT_TRUE(Published().running);
    Frames();
    EXPECT_NE(debugged.find("lessons\\notes.txt\n"), debugged.npos) << debugged;
    EXPECT_FALSE(Published().running);

    const std::string last = Event("<EVENT.RUNEXE TYPE='3'/>");
    const HWND dialog = Edit(Load(last).segments[0].events[0]);
    constexpr int test = 1102;
    Push(dialog, test);
    ASSERT_TRUE(IsWindow(dialog)) << "a test ends nothing";
    EndEdit();
    Play(last);
    MSG message;
    EXPECT_TRUE(PeekMessageA(&message, nullptr, WM_QUIT, WM_QUIT, PM_REMOVE));
}

TEST_F(Outside, AReceiverOfTheBroadcastCannotWriteIntoTheLesson)
{
    Start();
    received.clear();
    SetWindowLongA(host, GWL_WNDPROC, LONG_PTR(Scribble));
    Play(Event(broadcast) + Jump("first"));
    Frames(2);
    EXPECT_EQ(received, (Texts { "-2text", "-2text" }));
}

static LRESULT NoteParameter(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_COMMAND && message != lmsMessage)
        return DefWindowProcA(window, message, wParam, lParam);
    received.push_back(std::to_string(wParam));
    return 0;
}

// Which reads a record behind each call for the learning system, where the event has a text.
TEST_F(Outside, TheHostHearsCommandsButOnlyTheTrainersOwnCalls)
{
    Start();
    received.clear();
    SetWindowLongA(host, GWL_WNDPROC, LONG_PTR(NoteParameter));
    SetLmsHostWindow(host);
    Play(Event(Printed("<EVENT.WINMESSAGE MESSAGE='%d' WPARAM='7' LPARAM='x'/>", lmsMessage))
        + Event(Printed("<EVENT.WINMESSAGE MESSAGE='%d' WPARAM='8' LPARAM='x'/>", WM_COMMAND)) + Say("on"));
    Frames(2);
    EXPECT_EQ(received, (Texts { "0", "8" })) << "the lesson's beginning, then the command";
    EXPECT_EQ(Said(), Texts { "on" });
}

TEST_F(Outside, ABroadcastThatOnlyTheSystemCanMakeReachesNoWindow)
{
    for (const int message : { WM_CREATE, WM_NCCREATE, WM_NCCALCSIZE, WM_INITDIALOG, WM_USER + 4 })
        Play(Event("<EVENT.WINMESSAGE MESSAGE='" + std::to_string(message) + "' WPARAM='1' LPARAM='x'/>")
            + Say("on"));
    Frames(2);
    EXPECT_EQ(Said(), Texts { "on" });
}

TEST_F(Outside, ALessonFromTheWebAsksFirstWithNoAsTheDefault)
{
    Start();
    SetWindowLongA(host, GWL_WNDPROC, LONG_PTR(Scribble));
    for (const int answer : { IDNO, IDYES }) {
        received.clear();
        debugged.clear();
        Play(Pause("") + Event("<EVENT.RUNEXE FILENAME='note args' COMMANDLINE='a'/>")
            + Event("<EVENT.RUNEXE TYPE='1' COMMANDLINE='C:\\notes.txt'/>") + Event(broadcast) + Say("end"));
        engine.lesson->fileName = "https://pupil:secret@school.example/played.xlp";
        Layer::AnswerBoxes(answer);
        Frames(3);
        const std::vector<Layer::ShownBox> boxes = Layer::TakeShownBoxes();
        ASSERT_EQ(boxes.size(), 3);
        for (size_t index = 0; const char* named : { "note args a", "C:\\notes.txt", "32845" }) {
            const Layer::ShownBox& box = boxes[index++];
            EXPECT_NE(box.text.find(named), box.text.npos) << box.text;
            EXPECT_EQ(box.text.find("secret"), box.text.npos);
            EXPECT_TRUE(box.type & MB_DEFBUTTON2);
        }
        EXPECT_EQ(Noted(), answer == IDYES ? "a|" : "nothing");
        EXPECT_EQ(debugged.find("notes.txt") != debugged.npos, answer == IDYES);
        EXPECT_EQ(received.size(), answer == IDYES);
    }
}

TEST_F(Outside, WhatTheStudentHasRefusedIsNotAskedAgainInThatLesson)
{
    std::string wishes;
    for (const std::string arguments : { "a", "b", "c", "d" })
        wishes += Event("<EVENT.RUNEXE FILENAME='note args' COMMANDLINE='" + arguments + "'/>");
    const std::pair<std::string, size_t> cases[] = {
        { Event("<EVENT.RUNEXE FILENAME='note args' COMMANDLINE='a'/>"), 1 },
        { wishes, 3 }, // then it has heard No often enough
    };
    Start();
    for (const auto& [events, questions] : cases) {
        for (int time = 0; time < 2; time++) { // the next lesson may ask again
            Play(Pause("") + events + Jump("first"));
            engine.lesson->fileName = "https://school.example/played.xlp";
            Layer::AnswerBoxes(IDNO);
            Frames(20);
            EXPECT_EQ(Boxes().size(), questions);
        }
    }
    EXPECT_EQ(Noted(), "nothing");
}
