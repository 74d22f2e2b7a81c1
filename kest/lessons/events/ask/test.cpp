#include "kest/lessons/events/ask/test.h"

#include "kest/VIWIN/helpers.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/ask/records.h"
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/model/fields.h"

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
};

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
    }

private:
    enum Id { okButton = 101, questionText, firstRadio = 121, firstText = 131 };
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

    // The texts share the room that the window has; the question gets half as much again as an answer.
    void Arrange() const
    {
        constexpr int margin = 12, gap = 5;
        const RECT client = ClientRect(), button = FrameOf(okButton), radio = FrameOf(firstRadio);
        const int radioWidth = radio.right - radio.left, radioHeight = radio.bottom - radio.top;
        const int width = client.right - 2 * margin;
        const int bottom = client.bottom - (button.bottom - button.top) - margin;
        const int row = std::max((bottom - margin) * 2 / (2 * Test::answerCount + 3), radioHeight);
        int y = margin + row * 3 / 2;
        Move(questionText, margin, margin, width, y - margin - gap);
        for (int index = 0; index < Test::answerCount; index++, y += row) {
            Move(firstRadio + index, margin, y + padding.cy, radioWidth, radioHeight);
            Move(firstText + index, margin + radioWidth + padding.cx, y + padding.cy,
                width - radioWidth - 2 * padding.cx, row - gap - 2 * padding.cy);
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

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM) override
    {
        if (message == WM_SIZE)
            Arrange();
        if (message != WM_COMMAND)
            return {};
        const int id = LOWORD(wParam), index = id - firstText;
        if (index >= 0 && index < Test::answerCount)
            CheckRadioButton(window, firstRadio, firstRadio + Test::answerCount - 1, firstRadio + index);
        if (id == okButton) {
            event->state.Own<Choice>().answer = MarkedAnswer();
            DestroyWindow(window);
        }
        return 0;
    }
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
    if (YLPE_IsWindowShown(event.state.window))
        return true; // the question stands, and is waited for
    if (!HasRightAnswer(event.As<Test>()))
        return false;
    event.state.DropOwn();
    return HasOpened(OpenDisplayWindow(event, "LPE_TestTestEventDlgFrame", YLPE_TestEvWndProc));
}

// A window that is closed otherwise counts as OK without a choice.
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
    .isQuestion = Always,
};
