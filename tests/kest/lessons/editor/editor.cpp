// The editor on its own thread, beside the running player.
#include "kest/lessons/editor/editor.h"

#include "kest/VIWIN/treeview.h"
#include "kest/blocks/app.h"
#include "kest/lessons/events/flow/values.h"
#include "kest/lessons/events/keys/recordingdialog.h"
#include "kest/lessons/events/show/bitmap.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/jump.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/core/unsaved.h"
#include "tests/kest/lessons/classroom.h"

#include <openfile.h>

namespace fs = std::filesystem;

class Editor : public Classroom {
protected:
    using enum YLPE_EventKind;
    enum Id { nameField = 102, valueField = 104, addButton = 107, eventDescription = 177, fileName = 1152 };
    static constexpr int editButton = 101, testButton = 1102;

    void SetUp() override
    {
        Start();
        Layer::TypeKey(VK_F3);
        Frames();
        editor = FindWindowA("LPE_Editor", nullptr);
        ASSERT_TRUE(editor);
        tree.m_hWnd = GetWindow(editor, GW_CHILD);
    }

    void TearDown() override
    {
        if (!IsWindow(editor))
            return;
        while (Front() != editor)
            Answer(IDCANCEL);
        if (Do(fileExit) && IsWindow(editor))
            Answer(IDNO);
    }

    // The editor's innermost dialog, or the editor itself.
    HWND Front() const
    {
        HWND front = nullptr;
        auto take = [](HWND window, LPARAM found) {
            const bool isIt = IsWindowVisible(window) && IsWindowEnabled(window);
            if (isIt)
                *reinterpret_cast<HWND*>(found) = window;
            return BOOL(!isIt);
        };
        EnumThreadWindows(GetWindowThreadProcessId(editor, nullptr), take, LPARAM(&front));
        return front;
    }

    HWND Command(HWND window, int command) const
    {
        PostMessageA(window, WM_COMMAND, command, 0);
        Layer::WaitUntilIdle();
        return Front();
    }
    HWND Do(int command) const { return Command(editor, command); }
    HWND Answer(int button) const { return Command(Front(), button); }

    void Confirm(int field, const std::string& text) const
    {
        Fill(Front(), field, text);
        Answer(IDOK);
    }

    void Insert(YLPE_EventKind kind, const std::string& description) const
    {
        Do(insertKind + int(kind));
        Confirm(eventDescription, description);
    }

    // File dialogs open only where somebody is there to answer boxes.
    void Browse(HWND window, int command, const std::string& file) const
    {
        Layer::AnswerBoxes(0);
        Command(window, command);
        Layer::AnswerBoxes(IDOK);
        Confirm(fileName, file);
    }

    void Open(const std::string& content) { Browse(editor, fileOpen, WriteLesson("own.xlp", content)); }

    void Delete() const
    {
        Layer::AnswerBoxes(IDYES);
        Do(deleteItem);
        Layer::AnswerBoxes(IDOK);
        EXPECT_EQ(Boxes().size(), 1);
    }

    std::string Title() const
    {
        char title[300] = "";
        GetWindowTextA(editor, title, sizeof title);
        return std::string(title).substr(strlen("Lesson Plan Editor - "));
    }

    std::string TextOfLine(HTREEITEM item) const
    {
        char text[ITreeView::textSize] = "";
        tree.GetItemText(item, text);
        return text;
    }

    Texts Lines() const
    {
        Texts lines;
        for (HTREEITEM item = tree.GetRoot(); item; item = tree.GetNextVisible(item))
            lines.push_back(TextOfLine(item));
        return lines;
    }

    HTREEITEM Select(const std::string& outline) const
    {
        HTREEITEM item = tree.GetRoot();
        while (item && !TextOfLine(item).starts_with(outline + ' '))
            item = tree.GetNextVisible(item);
        EXPECT_TRUE(item && tree.SelectItem(item)) << outline;
        return item;
    }

    // The author sits at the editor while this thread waits for it.
    template <typename Wait> static auto While(const std::function<void()>& author, const Wait& wait)
    {
        auto run = [](LPVOID work) { return (*static_cast<const std::function<void()>*>(work))(), DWORD(0); };
        const HANDLE thread
            = CreateThread(nullptr, 0, run, const_cast<std::function<void()>*>(&author), 0, nullptr);
        const auto result = wait();
        WaitForSingleObject(thread, INFINITE);
        CloseHandle(thread);
        return result;
    }

    void EndTrainerWhile(const std::function<void()>& author)
    {
        While(author, [this] { return Stop(), true; });
    }

    static HWND Await(const char* caption)
    {
        while (!IsWindowVisible(Dialog(caption)))
            Layer::WaitUntilIdle();
        return Dialog(caption);
    }

    HWND editor = nullptr;
    ITreeView tree;
};

TEST_F(Editor, EachKindsDialogHasItsTemplate)
{
    for (const EventKind* kind : EventKinds()) {
        const char* name = kind->dialog.name;
        EXPECT_TRUE(!name || FindResourceA(SharedData.GAPP->instance, name, RT_DIALOG)) << kind->name;
    }
}

TEST_F(Editor, EventsAndSegmentsAreInsertedMovedAndDeletedInTheirPlaces)
{
    Insert(return_, "a");
    Insert(endLesson, "b");
    Do(insertKind + int(snapshot));
    Picture("editor-snapshot");
    Answer(IDCANCEL);
    Do(moveUp);
    Do(moveUp);
    EXPECT_EQ(Lines(), (Texts { "1  Segment1", "1.1  End Lesson[2]{b}", "1.2  Return[1]{a}" }));

    Do(insertKind + int(help));
    EXPECT_EQ(Boxes().size(), 1) << "a help stands only first";
    Select("1");
    Insert(help, "h");
    Insert(return_, "inside");
    Select("1.2");
    Do(moveUp);
    Select("1.1.1");
    Delete();
    Select("1");
    Insert(return_, "c");
    EXPECT_EQ(Lines(),
        (Texts { "1  Segment1", "1.1  Help[3]{h}", "1.2  Return[5]{c}", "1.3  End Lesson[2]{b}",
            "1.4  Return[1]{a}" }));

    Do(insertSegment);
    Picture("editor-segment");
    Confirm(nameField, "Segment1");
    EXPECT_EQ(Boxes(), Texts { "Another segment has this name" });
    Confirm(nameField, "early");
    Do(moveUp);
    Select("2");
    Layer::AnswerBoxes(IDNO);
    Do(deleteItem);
    EXPECT_EQ(Boxes(), Texts { "Delete the segment Segment1 with all its events?" });
    EXPECT_EQ(Lines().size(), 6);
    Delete();
    EXPECT_EQ(Lines(), Texts { "1  early" });
    Delete();
    Do(insertKind + int(return_));
    EXPECT_EQ(Boxes(), Texts { "Insert a segment first" });
}

TEST_F(Editor, AnEventMovesOnIntoTheNextSegmentWithTheJumpsToIt)
{
    const std::string jumps
        = Event("<EVENT.JUMP SEGMENTID='a' EVENTID='9'/>") + Event("<EVENT.JUMP SEGMENTID='a'/>");
    Open(Segment("a", jumps + "<EVENT ID='9'><EVENT.RETURN/></EVENT>")
        + Segment("b", Event("<EVENT.HELP>" + Event("<EVENT.RETURN/>") + "</EVENT.HELP>") + jumps));
    const Texts before = Lines();
    Select("1.3");
    Do(moveDown);
    EXPECT_EQ(TextOfLine(tree.GetSelection()), "2.2  Return[9]") << "behind the help";
    Do(fileSave);
    ASSERT_TRUE(YLPE_LessonLoad(lessons + "/own.xlp", lesson));
    for (const YLPE_Event& jump : { lesson.segments[0].events[0], lesson.segments[1].events[2] })
        EXPECT_EQ(jump.As<YLPE_JumpEvData>().segmentId, "b") << "to the event";
    EXPECT_EQ(lesson.segments[0].events[1].As<YLPE_JumpEvData>().segmentId, "a") << "to the segment";
    Do(moveUp);
    EXPECT_EQ(Lines(), before);
    Do(moveDown);
    Select("2.1.1");
    Do(moveUp);
    EXPECT_EQ(TextOfLine(tree.GetSelection()), "2.1.1  Return[13]") << "what a help shows stays in it";
}

TEST_F(Editor, TheViewOfALongLessonStaysWhereItIs)
{
    std::string events;
    for (int count = 0; count < 100; count++)
        events += Event("<EVENT.RETURN/>");
    Open(Segment("closed", events) + Segment("open", events));
    tree.Expand(tree.GetRoot(), TVE_COLLAPSE);
    tree.SelectFirstVisible(Select("2.40"));
    RECT line {};
    tree.GetItemRect(Select("2.45"), &line, TRUE);
    MapWindowPoints(tree.m_hWnd, nullptr, reinterpret_cast<POINT*>(&line), 2);
    Layer::Click(line.left + 5, line.top + 5);
    Layer::Click(line.left + 5, line.top + 5);
    Confirm(eventDescription, "double click");
    EXPECT_EQ(TextOfLine(tree.GetSelection()), "2.45  Return[145]{double click}");
    EXPECT_EQ(TextOfLine(tree.GetFirstVisible()), "2.40  Return[140]");
    EXPECT_EQ(Lines().size(), 102);

    Layer::TypeKey(VK_RETURN);
    EXPECT_EQ(TextOf(Front(), eventDescription), "double click");
}

// Some dialogs refuse an empty record, some kinds need an earlier event. What is taken has to last.
TEST_F(Editor, EveryKindIsInsertedAndComesBackFromBothFormats)
{
    size_t inserted = 0;
    for (const EventKind* kind : EventKinds()) {
        const size_t before = Lines().size();
        for (int tries = 0; (tries == 0 ? Do(insertKind + int(kind->code)) : Front()) != editor; tries++)
            Answer(tries < 3 ? IDOK : IDCANCEL);
        inserted += Lines().size() - before;
        for (const std::string& box : Boxes())
            EXPECT_FALSE(box.starts_with("Can't save")) << kind->name << ": " << box;
    }
    EXPECT_GE(inserted, 30);
    Picture("editor-kinds");
    const Texts lines = Lines();
    for (const std::string name : { "all.lpn", "all.xlp" }) {
        Browse(editor, fileSaveAs, name);
        Do(fileNew);
        EXPECT_EQ(Lines().size(), 1);
        Browse(editor, fileOpen, name);
        EXPECT_EQ(Title(), name);
        EXPECT_EQ(Lines(), lines);
    }
    EXPECT_EQ(Boxes(), Texts {});
}

TEST_F(Editor, ChangesAreGivenUpOnlyWhenTheAuthorSaysSo)
{
    Open(Say("one"));
    Insert(return_, "precious");
    const Texts lines = Lines();
    auto expectKept = [&](const char* step) {
        EXPECT_EQ(Front(), editor) << step;
        EXPECT_EQ(Title(), "own.xlp *") << step;
        EXPECT_EQ(Lines(), lines) << step;
    };
    for (const int command : { fileNew, fileOpen, fileExit }) {
        Do(command);
        Picture("editor-question");
        Answer(IDCANCEL);
        expectKept("cancelled");
    }

    Do(fileOpen);
    Browse(Front(), IDNO, Write("damaged.xlp", "<LESSON><SEGMENT><EVENT/></SEGMENT></LESSON>"));
    EXPECT_NE(Boxes().at(0).find("damaged.xlp\nError reading the event type"), std::string::npos);
    expectKept("a damaged file");

    const std::string file = lessons + "/own.xlp";
    fs::permissions(file, fs::perms::owner_read);
    Do(fileExit);
    Answer(IDYES);
    EXPECT_TRUE(Boxes().at(0).starts_with("Can't save the file"));
    expectKept("a failed save");

    fs::permissions(file, fs::perms::owner_all);
    Do(fileExit);
    Answer(IDYES);
    EXPECT_FALSE(IsWindow(editor));
    EXPECT_NE(ReadWholeFile(file)->find("precious"), std::string::npos);
}

TEST_F(Editor, TheWorkingCopyOutlastsANewLesson)
{
    Insert(return_, "precious");
    Do(fileNew);
    Answer(IDNO);
    Browse(editor, fileOpen, WorkingCopyFile());
    EXPECT_EQ(Lines().back(), "1.1  Return[1]{precious}");
}

TEST_F(Editor, TheTrainersEndAsksAlsoInTheMiddleOfATest)
{
    Open(Say("one"));
    Insert(return_, "precious");
    Select("1.2");
    Push(Do(editItem), testButton);
    ASSERT_EQ(Front(), nullptr) << "the dialog hides while its test runs";
    EndTrainerWhile([] {
        const HWND question = Await("Lesson Plan Editor");
        EXPECT_FALSE(IsWindowEnabled(CockpitWindow())) << "a click on it would cover the question";
        PostMessageA(question, WM_COMMAND, IDYES, 0);
    });
    EXPECT_NE(ReadWholeFile(lessons + "/own.xlp")->find("precious"), std::string::npos);
}

TEST_F(Editor, WhatTheTrainersEndCantSaveIsOfferedAtTheNextStart)
{
    Open(Say("one"));
    const std::string file = lessons + "/own.xlp";
    fs::permissions(file, fs::perms::owner_read);
    Select("1.1");
    Fill(Do(editItem), eventDescription, "precious");
    auto save = [] { PostMessageA(Await("Lesson Plan Editor"), WM_COMMAND, IDYES, 0); };
    SetFileAttributesA(WorkingCopyFile().c_str(), FILE_ATTRIBUTE_READONLY);
    EXPECT_FALSE(While(save, MayLessonEditorClose)) << "there would be nothing to offer";
    EXPECT_EQ(Boxes().size(), 1u);
    SetFileAttributesA(WorkingCopyFile().c_str(), FILE_ATTRIBUTE_NORMAL);
    EXPECT_TRUE(While(save, MayLessonEditorClose));
    Stop();
    EXPECT_TRUE(Boxes().at(0).starts_with("Can't save the file"));
    EXPECT_TRUE(IsSameFile(UnsavedFile(WorkingCopyFile()), file));
    ASSERT_TRUE(YLPE_LessonLoad(WorkingCopyFile(), lesson));
    EXPECT_EQ(lesson.segments[0].events[0].description, "precious");
}

TEST_F(Editor, TheTrainersEndKeepsWhatStandsInOpenDialogs)
{
    constexpr int jumpButton = 130, segmentField = 104;
    Open(Say("one"));
    Select("1.1");
    Command(Do(insertKind + int(monitor)), jumpButton);
    Fill(Front(), segmentField, "far away");
    EndTrainerWhile([] { PostMessageA(Await("Lesson Plan Editor"), WM_COMMAND, IDYES, 0); });
    const std::string saved = *ReadWholeFile(lessons + "/own.xlp");
    EXPECT_NE(saved.find("far away"), std::string::npos) << saved;
}

TEST_F(Editor, WhoeverClosesTheTrainerMayStillStay)
{
    Open(Say("one"));
    EXPECT_FALSE(HasUnsavedLesson());
    EXPECT_TRUE(MayLessonEditorClose());
    Insert(return_, "precious");
    Select("1.2");
    const struct {
        int button;
        bool isEditing, mayClose;
    } cases[] = {
        { IDCANCEL, false, false }, { IDCANCEL, true, false },
        { IDYES, true, true }, // what stands in the dialog is saved with the rest, when that goes
    };
    for (const auto& [button, isEditing, mayClose] : cases) {
        if (isEditing && Front() == editor)
            Fill(Do(editItem), eventDescription, "typed");
        EXPECT_TRUE(HasUnsavedLesson());
        auto answer = [&] { PostMessageA(Await("Lesson Plan Editor"), WM_COMMAND, button, 0); };
        EXPECT_EQ(While(answer, MayLessonEditorClose), mayClose);
        EXPECT_EQ(Front() == editor, !isEditing);
    }
    Stop();
    const std::string saved = *ReadWholeFile(lessons + "/own.xlp");
    EXPECT_NE(saved.find("precious"), std::string::npos);
    EXPECT_NE(saved.find("typed"), std::string::npos);
}

// While the author may still stay, and with the keys that are being recorded.
TEST_F(Editor, ANewLessonGetsItsNameBeforeTheTrainerEnds)
{
    Push(Do(insertKind + int(keySequence)), RecordingDialog::newButton);
    Mailbox()->recorded = { { "CONTROL", "Speed_Plus", 4, 1, 1, {}, 1, 1 } };
    Layer::AnswerBoxes(0);
    for (const int button : { IDCANCEL, IDOK }) {
        auto answer = [&] {
            PostMessageA(Await("Lesson Plan Editor"), WM_COMMAND, IDYES, 0);
            const HWND browser = Await("Save As");
            Fill(browser, fileName, lessons + "/new.xlp");
            PostMessageA(browser, WM_COMMAND, button, 0);
        };
        EXPECT_EQ(While(answer, MayLessonEditorClose), button == IDOK);
        EXPECT_TRUE(IsWindowVisible(Dialog("Recording")));
    }
    Layer::AnswerBoxes(IDOK);
    Stop();
    EXPECT_NE(ReadWholeFile(lessons + "/new.xlp")->find("Speed_Plus"), std::string::npos);
}

TEST_F(Editor, AQuestionBlocksTheWindowThatItComesFrom)
{
    Open(Say("one") + Say("two"));
    Select("1.1");
    Layer::AnswerBoxes(0);
    const HWND question = Do(deleteItem);
    EXPECT_EQ(GetWindow(question, GW_OWNER), editor);
    EXPECT_FALSE(IsWindowEnabled(editor));
    Answer(IDYES);
    EXPECT_TRUE(IsWindowEnabled(editor));
    Layer::AnswerBoxes(IDOK);
    EXPECT_EQ(Lines(), (Texts { "1  first", "1.1  Text[2] - two" }));
}

TEST_F(Editor, ASaveLosesNothingThatOthersHaveWritten)
{
    const std::string file = lessons + "/own.xlp";
    Open(Segment("s", "<!-- why -->" + Say("one")));
    for (const int boxes : { 1, 0 }) { // saved once, the file has only what the editor knows
        Insert(return_, "mine");
        Do(fileSave);
        EXPECT_EQ(Boxes().size(), boxes);
    }
    EXPECT_NE(ReadWholeFile(file + ".bak")->find("why"), std::string::npos);

    const std::string theirs = ReadWholeFile(file)->replace(0, 0, "\n");
    Write("own.xlp", theirs);
    Insert(return_, "mine too");
    for (const int answer : { IDNO, IDYES }) {
        Layer::AnswerBoxes(answer);
        Do(fileSave);
        EXPECT_EQ(Boxes(), Texts { "The file has been changed since it was opened. Overwrite it?" });
        EXPECT_EQ(*ReadWholeFile(file) == theirs, answer == IDNO);
        EXPECT_EQ(Title(), answer == IDNO ? "own.xlp *" : "own.xlp");
    }
    Layer::AnswerBoxes(IDOK);
}

TEST_F(Editor, ACopyInAnotherFolderFindsWhatItNamesAndJumpsWithinItself)
{
    WriteLesson("other.xlp", Segment("far", ""));
    Write("picture.bmp", "BM");
    Open(Event("<EVENT.JUMP FILENAME='own.xlp' SEGMENTID='s'/>") + Event("<EVENT.JUMP SEGMENTID='far'/>")
        + Event("<EVENT.BITMAP/>") + Event("<EVENT.JUMP FILENAME='own.lpn' SEGMENTID='s'/>"));
    for (const auto& [line, file] : { std::pair("1.2", "other.lpn"), { "1.3", "picture.bmp" } }) {
        Select(line);
        Do(editItem);
        Confirm(102, file);
    }
    fs::create_directory(folder + "/copies");
    Browse(editor, fileSaveAs, folder + "/copies/copy.xlp");
    ASSERT_TRUE(YLPE_LessonLoad(folder + "/copies/copy.xlp", lesson));
    const EventList& events = lesson.segments[0].events;
    for (const int own : { 0, 3 })
        EXPECT_EQ(events[own].As<YLPE_JumpEvData>().fileName, "");
    EXPECT_TRUE(Exists(FormThatExists(events[1].As<YLPE_JumpEvData>().fileName)));
    EXPECT_TRUE(IsSameFile(events[2].As<YLPE_BitmapEvData>().fileName, lessons + "/picture.bmp"));

    Browse(editor, fileSaveAs, "beside.lpn");
    EXPECT_TRUE(fs::exists(folder + "/copies/beside.lpn"));
}

TEST_F(Editor, JumpsGoAlongWithARenamedSegment)
{
    const std::string jump = Event("<EVENT.JUMP SEGMENTID='old'/>");
    Open(Segment("old",
        jump + Event("<EVENT.MONITOR>" + jump + "</EVENT.MONITOR>")
            + Event("<EVENT.JUMP SEGMENTID='old' FILENAME='other.xlp'/>")
            + Event("<EVENT.JUMP SEGMENTID='old' FILENAME='own.xlp'/>")));
    Select("1");
    Do(editItem);
    Confirm(nameField, "new");
    Do(fileSave);
    const std::string saved = *ReadWholeFile(lessons + "/own.xlp");
    auto count = [&](const char* text) {
        int found = 0;
        for (size_t at = 0; (at = saved.find(text, at)) != saved.npos; at++)
            found++;
        return found;
    };
    EXPECT_EQ(count("SEGMENTID=\"new\""), 3) << saved;
    EXPECT_EQ(count("SEGMENTID=\"old\""), 1) << "another lesson's";
}

TEST_F(Editor, F3BringsBackADialogThatHidesForItsWindow)
{
    Open(Say("one"));
    Select("1.1");
    const HWND dialog = Do(editItem);
    for (const int button : { editButton, testButton }) {
        Push(dialog, button);
        ASSERT_FALSE(IsWindowVisible(dialog));
        SetFocus(sharedEngine.simulatorWindow);
        Layer::TypeKey(VK_F3);
        Frames();
        EXPECT_EQ(GetForegroundWindow(), dialog);
        EXPECT_TRUE(IsWindowVisible(dialog));
    }
    EXPECT_EQ(Answer(IDOK), editor);
}

TEST_F(Editor, HasTheKeyboardAgainBehindADialogThatHasHiddenIt)
{
    Open(Event("<EVENT.KEYSEQUENCE/>") + Event("<EVENT.WINKEYSEQUENCE/>"));
    for (const char* line : { "1.1", "1.2" }) {
        for (const int button : { IDOK, IDCANCEL }) {
            Select(line);
            Do(editItem);
            ASSERT_FALSE(IsWindowVisible(editor));
            Answer(button);
            EXPECT_EQ(GetForegroundWindow(), editor) << line;
        }
    }
}

TEST_F(Editor, WhatUsesAParameterGoesAlongWithItsName)
{
    auto uses = [](const std::string& name) {
        const std::string page = "<RTEXT.PAGES><RTEXT.PAGE><DESCRIPTION>{\\rtf1 $" + name
            + "$}</DESCRIPTION></RTEXT.PAGE></RTEXT.PAGES>";
        return "<PARAMETER NAME='" + name + "' VALUE='1'/><PARAMETER NAME='x' VALUE='2'/>"
            + Say("fly $" + name + "$ for 5$ or $$" + name + "$, not old, $x$old$x$")
            + Event("<EVENT.RTEXT>" + page + "</EVENT.RTEXT>")
            + Event("<EVENT.SETVALUE NAME='" + name + "' VALUE='" + name + "+older+(\"old\"=" + name + ")'/>")
            + Event("<EVENT.PARAMETERVALUE NAME='" + name + "'/>")
            + Event("<EVENT.MONITOR><TRIGGER.COMPONENTS><TRIGGER.COMPONENT VALUE='old' PARAMETER='" + name
                + "'/></TRIGGER.COMPONENTS><DESCRIPTION>A&amp;" + name + "</DESCRIPTION>"
                + Event("<EVENT.JUMP><EVENT.LMSSETVALUES NUMBER='1'><EVENT.LMSSETVALUE NAME='old' VALUE='"
                    + name
                    + "'/></EVENT.LMSSETVALUES><EVENT.LMSGETVALUES NUMBER='1'><EVENT.LMSGETVALUE NAME='old' "
                      "PARAMETER='"
                    + name + "'/></EVENT.LMSGETVALUES></EVENT.JUMP>")
                + "</EVENT.MONITOR>");
    };
    Open(uses("new"));
    Browse(editor, fileSaveAs, lessons + "/expected.xlp");
    Open(uses("old"));
    Choose(Do(lessonParameters), addButton - 1, 0);
    Push(Front(), addButton + 1);
    Confirm(nameField, "new");
    Answer(IDOK);
    Do(fileSave);
    EXPECT_EQ(ReadWholeFile(lessons + "/own.xlp"), ReadWholeFile(lessons + "/expected.xlp"));
}

TEST_F(Editor, AParameterIsRenamedFromADialogThatUsesIt)
{
    constexpr int parametersButton = 105, expressionField = 106, parameterList = 106, editParameter = 108;
    Open("<PARAMETER NAME='a'/>" + Event("<EVENT.SETVALUE NAME='a' VALUE='a+1'/>"));
    Select("1.1");
    Push(Do(editItem), parametersButton);
    Choose(Front(), parameterList, 0);
    Push(Front(), editParameter);
    Confirm(nameField, "c");
    Answer(IDOK);
    Answer(IDOK);
    EXPECT_EQ(Boxes(), Texts { "The name a is unknown" });
    Fill(Front(), expressionField, "c+1");
    Answer(IDOK);
    Do(fileSave);
    ASSERT_TRUE(YLPE_LessonLoad(lessons + "/own.xlp", lesson));
    const auto& [name, value] = lesson.segments[0].events[0].As<YLPE_SetValueEvData>();
    EXPECT_EQ(name + ' ' + value, "c c+1");
}

TEST_F(Editor, OnlyWhatDiffersCountsAsAChange)
{
    Open("<PARAMETER NAME='a'/>" + Event("<EVENT.SETVALUE NAME='a' VALUE='1'/>") + Say("text"));
    for (const int command : { int(editItem), int(lessonParameters), int(lessonProperties) }) {
        for (const char* line : { "1", "1.1", "1.2" }) {
            Select(line);
            Do(command);
            ASSERT_NE(Front(), editor);
            Answer(IDOK);
            EXPECT_EQ(Title(), "own.xlp") << command << ' ' << line;
        }
    }
    Select("1.2");
    Do(editItem);
    Confirm(eventDescription, "new");
    EXPECT_EQ(Title(), "own.xlp *");
}

TEST_F(Editor, ParametersAndPropertiesTakeOnlyWhatCanBeUsed)
{
    Open("<PARAMETER NAME='student' VALUE='Ada' TYPE='1'/>" + Say("$student$ at $speed$"));
    Push(Do(lessonParameters), addButton);
    Fill(Front(), valueField, "90");
    Picture("editor-parameters");
    Confirm(nameField, "student");
    EXPECT_EQ(Boxes(), Texts { "A parameter needs a name that no other one has" });
    Confirm(nameField, "speed");
    Answer(IDOK);
    Push(Do(lessonParameters), addButton);
    Confirm(nameField, "dropped");
    Answer(IDCANCEL);

    Do(lessonProperties);
    Picture("editor-properties");
    Confirm(nameField, "http://example.org/navdb");
    EXPECT_EQ(Boxes(), Texts { "There is no such folder" });
    Confirm(nameField, "..\\data\\navdb");
    Do(fileSave);
    ASSERT_TRUE(YLPE_LessonLoad(lessons + "/own.xlp", lesson));
    EXPECT_EQ(lesson.parameters,
        (std::vector<YLPE_LessonParam> { { "student", "", 1, "Ada" }, { "speed", "", 0, "90" } }));
    EXPECT_TRUE(IsSameFile(lesson.databaseFolder, folder + "/data/navdb"));
}

TEST_F(Editor, RecentFilesStandInTheMenuUntilTheyAreGone)
{
    auto recent = [this] {
        Texts texts;
        for (int command = recentFile; command < insertKind; command++) {
            char text[300] = "";
            if (GetMenuStringA(GetMenu(editor), command, text, sizeof text, MF_BYCOMMAND) > 0)
                texts.push_back(NameOf(text));
        }
        return texts;
    };
    EXPECT_EQ(recent(), Texts {});
    Open(Say("one"));
    Browse(editor, fileSaveAs, "this & that.lpn");
    Browse(editor, fileOpen, lessons + "/OWN.xlp");
    EXPECT_EQ(recent(), (Texts { "OWN.xlp", "this && that.lpn" }));

    Do(fileExit);
    SetFocus(sharedEngine.simulatorWindow);
    Layer::TypeKey(VK_F3);
    Frames();
    editor = FindWindowA("LPE_Editor", nullptr);
    tree.m_hWnd = GetWindow(editor, GW_CHILD);
    Insert(return_, "precious");
    Do(recentFile + 1);
    Answer(IDCANCEL);
    EXPECT_EQ(Title(), "noname.lpn *");
    Do(recentFile + 1);
    Answer(IDNO);
    EXPECT_EQ(Title(), "this & that.lpn");
    EXPECT_EQ(recent(), (Texts { "this && that.lpn", "OWN.xlp" }));

    fs::remove(lessons + "/own.xlp");
    Do(recentFile + 1);
    EXPECT_NE(Boxes().at(0).find("is no longer there"), std::string::npos);
    EXPECT_EQ(Title(), "this & that.lpn");
    EXPECT_EQ(recent(), Texts { "this && that.lpn" });
}

TEST_F(Editor, SnapshotsAreCheckedEventByEvent)
{
    constexpr int resultList = 102;
    ASSERT_EQ(SnapWriteFile("sound.snp", lessons.c_str()), 0);
    const std::string whole = *ReadWholeFile(lessons + "/sound.snp");
    Write("damaged.snp", whole.substr(0, whole.size() / 2));
    auto restore = [](const std::string& file) { return Event("<EVENT.SNAPSHOT FILENAME='" + file + "'/>"); };
    Open(Event("<EVENT.HELP>" + restore("sound.snp") + "</EVENT.HELP>") + restore("damaged.snp")
        + restore("missing.snp") + restore("") + restore("sound.snp"));
    Do(lessonSnapshots);
    Frames(6);
    Picture("editor-snapshots");
    EXPECT_EQ(LinesOf(Front(), resultList),
        (Texts { "1.1.1  Snapshot[2]: sound.snp - in order",
            "1.2  Snapshot[3]: damaged.snp - damaged, or made with other navigation data",
            "1.3  Snapshot[4]: missing.snp - the file is missing", "1.4  Snapshot[5]: no file is named",
            "1.5  Snapshot[6]: sound.snp - in order" }));
    Answer(IDOK);
    Do(fileNew);
    EXPECT_EQ(LinesOf(Do(lessonSnapshots), resultList), Texts { "This lesson has no snapshots." });
    Answer(IDOK);
}

// A program of the test's own stands for the one that takes the pages.
TEST_F(Editor, TheLessonIsPrintedOrSavedWhereNoPrinterTakesIt)
{
    const std::string path = getenv("PATH"), printer = folder + "/lp", taken = folder + "/taken.pdf";
    setenv("PATH", (folder + ":" + path).c_str(), true);
    auto makePrinter = [&](const std::string& script) {
        ReplaceWholeFile(printer, "#!/bin/sh\n" + script);
        fs::permissions(printer, fs::perms::owner_all);
    };
    auto hasTwoPages = [](const std::string& file) {
        return ReadWholeFile(file).value_or("").find("/Count 2\n") != std::string::npos;
    };
    std::string events;
    for (int count = 0; count < 50; count++)
        events += Event("<EVENT.RETURN/>");
    Open(events);
    makePrinter("[ \"$1 $2 $3\" = '-t own.xlp --' ] && cp \"$4\" " + taken);
    Do(filePrint);
    EXPECT_EQ(Boxes(), Texts {});
    EXPECT_TRUE(hasTwoPages(taken));

    makePrinter("exit 1");
    Layer::AnswerBoxes(0);
    Do(filePrint);
    Browse(Front(), IDYES, "saved.pdf");
    EXPECT_TRUE(hasTwoPages(lessons + "/saved.pdf"));
    setenv("PATH", path.c_str(), true);
}

TEST_F(Editor, PlayBeginsAtTheSelectedSegmentWithWhatIsNotSavedYet)
{
    Open(Segment("first", Say("one")) + Segment("second", Say("gone") + Say("two")));
    Select("2.1");
    Delete();
    Do(lessonPlay);
    Frames(3);
    EXPECT_EQ(Said(), Texts { "two" });
    EXPECT_TRUE(IsSameFile(Played().lesson.fileName, lessons + "/own.xlp"));
    Do(moveUp);
    EXPECT_EQ(Boxes(), Texts { "The lesson can't be edited while one is playing. Stop that first." });

    Do(lessonStop);
    Do(lessonPlay);
    Frames(3);
    EXPECT_EQ(Said(), Texts { "two" });
    EXPECT_EQ(GetForegroundWindow(), host);
    SetFocus(sharedEngine.simulatorWindow); // this host passes no keys on
    Layer::TypeKey(VK_ESCAPE);
    Frames();
    EXPECT_FALSE(Published().running);
    EXPECT_EQ(GetForegroundWindow(), editor);
}

TEST_F(Editor, AMonitorsJumpThatOutlastsCancelCountsAsAChange)
{
    constexpr int jumpButton = 130, segmentField = 104;
    Open(Event("<EVENT.MONITOR>" + Event("<EVENT.JUMP SEGMENTID='first'/>") + "</EVENT.MONITOR>"));
    Select("1.1");
    Command(Do(editItem), jumpButton);
    Confirm(segmentField, "elsewhere");
    Answer(IDCANCEL);
    EXPECT_EQ(Title(), "own.xlp *");
}

TEST_F(Editor, FramesRunWhileTheAuthorEditsTestsAndPlays)
{
    Browse(editor, fileOpen, lessons + "/tuning.xlp");
    auto meanwhile = [&](HWND window, int command) {
        PostMessageA(window, WM_COMMAND, command, 0);
        for (int frame = 0; frame < 3; frame++)
            SendMessageA(sharedEngine.simulatorWindow, WM_TIMER, 0, 0);
        Layer::WaitUntilIdle();
    };
    int tests = 0;
    for (const std::string& line : Lines()) {
        Select(line.substr(0, line.find(' ')));
        meanwhile(editor, editItem);
        const HWND dialog = Front();
        if (GetDlgItem(dialog, testButton)) {
            tests++;
            meanwhile(dialog, testButton);
            if (TextOf(dialog, testButton) == "Stop")
                meanwhile(dialog, testButton);
            Frames(2);
        }
        meanwhile(dialog, IDOK);
        ASSERT_EQ(Front(), editor) << line;
        meanwhile(editor, lessonPlay);
        Frames(2);
        meanwhile(editor, fileSave);
        meanwhile(editor, lessonStop);
        Frames();
    }
    EXPECT_GT(tests, 5);
    EXPECT_EQ(Boxes().size(), 1) << "the starter lesson's comments";
}

TEST_F(Editor, ALessonsWindowsMessageWorksNeitherEditor)
{
    constexpr int layoutEditorsExit = 40004;
    auto command = [](int number) {
        return Event("<EVENT.WINMESSAGE MESSAGE='273' WPARAM='" + std::to_string(number) + "'/>");
    };
    SetFocus(sharedEngine.simulatorWindow);
    Layer::TypeKey(VK_F11);
    Frames(5);
    Play(command(lessonStop) + command(layoutEditorsExit) + Say("on"));
    Frames(5);
    EXPECT_EQ(Said(), Texts { "on" });
    EXPECT_TRUE(IsWindowVisible(FindWindowA("LAYOUTED", nullptr)));
}
