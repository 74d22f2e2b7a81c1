#include "kest/lessons/events/ask/test.h"

#include "kest/VIWIN/helpers.h"
#include "kest/lessons/engine/dialog.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/ask/records.h"
#include "kest/lessons/events/flow/jump.h"

#include <algorithm>
#include <cmath>
#include <memory>

using Test = YLPE_TestEvData;

static void TextFields(
    LessonFields& fields, const char* path, std::string& text, const char* itsLength, const char* itself)
{
    if (fields.form == LessonFields::xlp) {
        fields.About(itself);
        fields.String(path, text, Test::longestText);
        return;
    }
    fields.About(itsLength);
    const size_t length = fields.Count(nullptr, text.size(), Test::longestText);
    fields.About(itself);
    fields.Bytes(text, length);
    fields.FailUnless(text.find('\0') == text.npos);
}

// Five offsets in the file, 0 for none, and behind them the jumps in their order: no other offset is sound.
static void JumpsBehindOffsets(LessonFields& fields, Test& test)
{
    const size_t table = fields.Position();
    int32_t offsets[Test::answerCount] = {};
    for (int32_t& offset : offsets)
        fields.Int(nullptr, offset);
    for (int index = 0; index < Test::answerCount; index++) {
        std::optional<YLPE_Event>& jump = test.answers[index].jump;
        if (fields.isReading && offsets[index] != 0) {
            fields.FailUnless(size_t(offsets[index]) == fields.Position());
            jump.emplace();
        }
        if (!jump || fields.Failed())
            continue;
        fields.Patch(table + index * sizeof(int32_t), int32_t(fields.Position()));
        fields.Event(*jump);
        fields.FailUnless(jump->kind && jump->kind->code == YLPE_EventKind::jump);
    }
}

static void ListFields(LessonFields& fields, Test& test)
{
    TextFields(
        fields, "QUESTION", test.question, "the Test question string length", "the Test question string");
    fields.Array("TEST.ANSWERS/TEST.ANSWER", test.answers, [&](Test::Answer& answer) {
        TextFields(
            fields, "DESCRIPTION", answer.text, "the Test answer string length", "the Test answer string");
        if (fields.form == LessonFields::xlp) {
            fields.About("the Test jump");
            fields.Nested(answer.jump, YLPE_EventKind::jump);
        }
    });
    fields.About("the Test right answer");
    fields.Byte("ANSWER", test.rightAnswer, { 0, Test::answerCount });
    fields.About("the Test x-coord");
    fields.X("LOCATION/X", test.rect.x);
    fields.About("the Test y-coord");
    fields.Y("LOCATION/Y", test.rect.y);
    fields.About("the Test dx");
    fields.X("SIZE/WIDTH", test.rect.width);
    fields.About("the Test dy");
    fields.Y("SIZE/HEIGHT", test.rect.height);
    fields.About("the Test jump");
    if (fields.form == LessonFields::lpn)
        JumpsBehindOffsets(fields, test);
}

namespace {

struct Choice {
    int answer = 0; // from 1; 0 for none
    bool isHeld = false; // the lesson waits, and so does the question
};

constexpr int rowCount = Test::answerCount + 1; // the question's is the first
using Rows = std::array<int, rowCount>;

// The heights of the rows: the question gets 1.5 times that of an answer. What a text needs beyond that comes
// from the rows that have too much.
Rows ShareRoom(int room, int lowestRow, const Rows& needed)
{
    const int row = std::max(room * 2 / (2 * Test::answerCount + 3), lowestRow);
    Rows rows;
    rows.fill(row);
    rows[0] = row * 3 / 2;
    int missing = 0, spare = 0;
    for (int index = 0; index < rowCount; index++) {
        missing += std::max(needed[index] - rows[index], 0);
        spare += std::max(rows[index] - needed[index], 0);
    }
    const int moved = std::min(missing, spare);
    for (int index = 0; moved > 0 && index < rowCount; index++) {
        const int lack = needed[index] - rows[index];
        rows[index] += lack * moved / (lack > 0 ? missing : spare);
    }
    return rows;
}

class TestWindow : public DisplayWindow {
public:
    explicit TestWindow(const Opening& opening)
        : DisplayWindow(opening)
    {
        closingMessage = 0;
        erasesBackground = true;
        const Test& test = event->As<Test>();
        SetDlgItemTextA(window, questionText, test.question.c_str());
        for (int index = 0; index < Test::answerCount; index++)
            SetDlgItemTextA(window, firstText + index, test.answers[index].text.c_str());
        ScaleItems();
    }

private:
    enum Id { questionText = 102, firstRadio = 121, firstText = 131 };
    static constexpr SIZE padding = { 6, 2 }; // between an answer and its box

    LessonRect& Rect() override { return event->As<Test>().rect; }

    void Place() override
    {
        LessonRect rect = Rect();
        if (!rect.HasSize()) {
            const LessonRect own = YLPE_GetWindowRectInSim(window);
            rect = { rect.x, TopInEditor(rect), own.width, own.height };
        }
        YLPE_PlaceWindow(window, rect, false);
        Arrange();
    }

    RECT FrameOf(int id) const
    {
        RECT frame {};
        GetWindowRect(GetDlgItem(window, id), &frame);
        return frame;
    }

    void Move(int id, int x, int y, int width, int height) const
    {
        MoveWindow(GetDlgItem(window, id), x, y, width, height, FALSE);
    }

    int Scaled(int length) const { return int(std::lround(length * CurrentScale().x)); }

    // Scales all controls and their font with the lesson.
    void ScaleItems()
    {
        LOGFONTA lettering {};
        const HFONT usual = HFONT(SendMessageA(window, WM_GETFONT, 0, 0));
        if (CurrentScale().x == 1 || !GetObjectA(usual, sizeof lettering, &lettering))
            return;
        lettering.lfHeight = Scaled(lettering.lfHeight);
        letters.reset(CreateFontIndirectA(&lettering));
        for (HWND item = GetWindow(window, GW_CHILD); item; item = GetWindow(item, GW_HWNDNEXT)) {
            const RECT frame = FrameOf(GetDlgCtrlID(item));
            const int width = frame.right - frame.left; // a button's circle never gets smaller
            Move(GetDlgCtrlID(item), 0, 0, std::max(Scaled(width), width), Scaled(frame.bottom - frame.top));
            SendMessageA(item, WM_SETFONT, WPARAM(letters.get()), FALSE);
        }
    }

    int TextHeight(int id, int width) const
    {
        const HDC dc = GetDC(window);
        const HGDIOBJ previous = SelectObject(dc, HFONT(SendDlgItemMessageA(window, id, WM_GETFONT, 0, 0)));
        RECT rect = { 0, 0, width, 0 };
        DrawTextA(dc, FieldText(window, id).c_str(), -1, &rect,
            DT_CALCRECT | DT_WORDBREAK | DT_EXPANDTABS | DT_NOPREFIX);
        SelectObject(dc, previous);
        ReleaseDC(window, dc);
        return rect.bottom;
    }

    void Arrange() const
    {
        const int margin = Scaled(12), gap = Scaled(5);
        const RECT client = ClientRect(), button = FrameOf(okButton), radio = FrameOf(firstRadio);
        const int radioWidth = radio.right - radio.left, radioHeight = radio.bottom - radio.top;
        const int width = client.right - 2 * margin, answerWidth = width - radioWidth - 2 * padding.cx;
        const int bottom = client.bottom - (button.bottom - button.top) - margin;
        Rows needed = { TextHeight(questionText, width) + gap };
        for (int index = 0; index < Test::answerCount; index++) {
            const int text = TextHeight(firstText + index, answerWidth) + 2 * padding.cy;
            needed[index + 1] = std::max(text, radioHeight) + gap;
        }
        const Rows rows = ShareRoom(bottom - margin, radioHeight, needed);
        int y = margin + rows[0];
        Move(questionText, margin, margin, width, rows[0] - gap);
        for (int index = 0; index < Test::answerCount; index++) {
            const int row = rows[index + 1];
            Move(firstRadio + index, margin, y + padding.cy, radioWidth, radioHeight);
            Move(firstText + index, margin + radioWidth + padding.cx, y + padding.cy, answerWidth,
                row - gap - 2 * padding.cy);
            y += row;
        }
        YLPE_PlaceOkButton(window, true);
        RedrawWindow(window, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    }

    void Paint(HDC dc) override
    {
        for (int index = 0; index < Test::answerCount; index++) {
            RECT box = FrameOf(firstText + index);
            ScreenToClientRect(window, &box);
            InflateRect(&box, padding.cx, padding.cy);
            DrawEdge(dc, &box, BDR_SUNKENOUTER, BF_RECT);
        }
    }

    int MarkedAnswer() const
    {
        for (int index = 0; index < Test::answerCount; index++) {
            if (IsDlgButtonChecked(window, firstRadio + index))
                return index + 1;
        }
        return 0;
    }

    void Mark(int answer)
    {
        for (int index = 0; index < Test::answerCount; index++)
            CheckDlgButton(window, firstRadio + index, index + 1 == answer);
        marked = answer;
    }

    // A click on OK right after opening is the second of a double click on the question before.
    bool IsMeantForEarlierQuestion() const
    {
        return role == WindowRole::lesson && MarkedAnswer() == 0
            && GetTickCount() - openedAt < GetDoubleClickTime();
    }

    const DWORD openedAt = GetTickCount();

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM) override
    {
        if (message == WM_SIZE)
            Arrange();
        if (message != WM_COMMAND)
            return {};
        Choice& choice = event->state.Own<Choice>();
        const int id = LOWORD(wParam), index = id - firstText;
        if (choice.isHeld)
            Mark(marked); // the buttons change by themselves
        else
            Mark(index >= 0 && index < Test::answerCount ? index + 1 : MarkedAnswer());
        if (id == okButton && !choice.isHeld && !IsMeantForEarlierQuestion()) {
            choice.answer = marked;
            DestroyWindow(window);
        }
        return 0;
    }

    int marked = 0; // from 1
    std::unique_ptr<std::remove_pointer_t<HFONT>, decltype(&DeleteObject)> letters { nullptr, DeleteObject };
};

}

const DLGPROC YLPE_TestEvWndProc = DisplayWindow::Procedure<TestWindow>;

bool HasRightAnswer(const Test& test)
{
    if (test.rightAnswer == 0)
        YLPE_ErrorBox("No answer was defined");
    return test.rightAnswer != 0;
}

bool YLPE_TestEvStart(YLPE_Event& event)
{
    if (YLPE_IsWindowShown(event.state.window)) {
        event.state.Own<Choice>().isHeld = false;
        return true; // the question stands, and is waited for
    }
    if (!HasRightAnswer(event.As<Test>()))
        return false;
    event.state.DropOwn();
    return HasOpened(OpenDisplayWindow(event, "LPE_TestTestEventDlgFrame", YLPE_TestEvWndProc));
}

// A window that is closed by anything but OK counts as OK without a choice.
static bool IsAnswered(YLPE_Event& event)
{
    if (event.state.window)
        return false;
    const Test& test = event.As<Test>();
    AnsweredQuestion answered { .question = test.question,
        .correct = test.answers[test.rightAnswer - 1].text };
    if (const int choice = event.state.Own<Choice>().answer) {
        const auto& [text, jump] = test.answers[choice - 1];
        answered.chosen = text;
        TakeNestedJump(jump);
    }
    RecordAnswer(event, answered);
    return true;
}

const EventKind testKind = {
    .code = YLPE_EventKind::test,
    .name = "Multiple Choice Test",
    .element = "EVENT.TEST",
    .record = recordOf<Test>,
    .dialog = { "LPE_InsertTestDlg", YLPE_TestEvDlgProc },
    .start = YLPE_TestEvStart,
    .stopTest = StopWindowTest,
    .isDone = IsAnswered,
    .hold = [](YLPE_Event& event, bool isHeld) { event.state.Own<Choice>().isHeld = isHeld; },
    .isQuestion = Always,
};
