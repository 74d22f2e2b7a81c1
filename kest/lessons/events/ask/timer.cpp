#include "kest/lessons/events/ask/timer.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/textbox.h"
#include "kest/lessons/events/ask/records.h"

#include <algorithm>
#include <utility>

using Timer = YLPE_TimerEvData;

static void ListFields(LessonFields& fields, Timer& timer)
{
    fields.About("the Timer event structure");
    fields.Int("TYPE", timer.type, { Timer::countdown, Timer::countdown });
    fields.Flag("IS_FRAME", timer.isFrame, 4);
    fields.Flag("IS_TRANSPARENT", timer.isTransparent, 4);
    fields.Rect("", timer.rect);
    fields.Int("TIME", timer.time);
    fields.Font("TEXTSTRUCT/LOGFONT", timer.font);
    fields.Color("TEXTSTRUCT/COLOR", timer.before.text);
    fields.Color("TIMER.BACKGROUND/COLOR", timer.before.background);
    fields.Color("TEXTSTRUCT/COLOR2", timer.after.text);
    fields.Color("TIMER.BACKGROUND/COLOR2", timer.after.background);
    fields.Unused(42);
}

std::string ClockText(int64_t seconds)
{
    return Printed("%02d:%02d:%02d", int(seconds / 3600), int(seconds / 60 % 60), int(seconds % 60));
}

namespace {

struct Counting {
    DWORD counted = 0, lastTick = 0; // ms
};

}

int32_t SecondsCounted(YLPE_Event& event)
{
    auto& counting = event.state.Own<Counting>();
    counting.counted += LessonStep(counting.lastTick);
    return int32_t((counting.counted + 500) / 1000);
}

// On both sides together.
static SIZE SizingFrame() { return { 2 * GetSystemMetrics(SM_CXFRAME), 2 * GetSystemMetrics(SM_CYFRAME) }; }

static SIZE DialogFrame()
{
    return { 2 * GetSystemMetrics(SM_CXDLGFRAME), 2 * GetSystemMetrics(SM_CYDLGFRAME) };
}

namespace {

class ClockWindow : public DisplayWindow {
public:
    explicit ClockWindow(const Opening& opening)
        : DisplayWindow(opening)
    {
        writesPosition = false; // its size isn't the record's
    }

private:
    static constexpr UINT tickTimer = 1, tick = 100; // ms

    Timer& Record() { return event->As<Timer>(); }
    LessonRect& Rect() override { return Record().rect; }

    // With a frame the client area grows by the frame's width too, although the frame then lies around it.
    void Place() override
    {
        constexpr int characters = 8, margins = 10;
        LessonRect rect = Rect();
        SIZE added = role == WindowRole::position ? SizingFrame()
            : Record().isFrame                    ? DialogFrame()
                                                  : SIZE {};
        if (!rect.HasSize()) {
            const TEXTMETRICA metrics = MetricsOf(Record().font);
            rect = { rect.x, TopInEditor(rect), characters * metrics.tmAveCharWidth + margins,
                metrics.tmHeight + margins };
            added = SizingFrame();
        }
        YLPE_PlaceWindow(window, { rect.x, rect.y, rect.width + added.cx, rect.height + added.cy }, false);
    }

    void Opened() override
    {
        isPlaced = true;
        if (role == WindowRole::position)
            return StorePosition();
        SetTimer(window, tickTimer, tick, nullptr);
        event->state.Own<Counting>() = { .lastTick = GetTickCount() };
    }

    void Closing() override { KillTimer(window, tickTimer); }

    void StorePosition()
    {
        LessonRect now = YLPE_GetWindowRectInSim(window);
        now.width = std::max<int>(now.width - SizingFrame().cx, 1);
        now.height = std::max<int>(now.height - SizingFrame().cy, 1);
        if (std::exchange(Rect(), now) == now)
            return;
        SendMessageA(engine.eventDialog, refreshMessage, 0, 0);
        InvalidateRect(window, nullptr, FALSE);
    }

    void YLPE_TimerEvDraw(int32_t elapsed, bool isForced)
    {
        const Timer& timer = Record();
        const int64_t left = int64_t(timer.time) - elapsed;
        const std::string text = ClockText(std::abs(left));
        if (std::exchange(lastText, text) == text && !isForced)
            return;
        if (timer.isTransparent)
            RenewBeneath(window);

        const Timer::Colors& colors = left > 0 ? timer.before : timer.after;
        const RECT client = ClientRect();
        InvalidateRect(window, nullptr, FALSE);
        PAINTSTRUCT paint;
        const HDC dc = BeginPaint(window, &paint);
        if (!timer.isTransparent) {
            const HGDIOBJ previous = SelectObject(dc, CreateSolidBrush(colors.background));
            Rectangle(dc, 0, 0, client.right, client.bottom);
            DeleteObject(SelectObject(dc, previous));
        }
        YLPE_DrawTextBox(dc, client, text, colors.text, timer.font, alignLeft);
        EndPaint(window, &paint);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM, LPARAM) override
    {
        switch (message) {
        case WM_TIMER:
            YLPE_TimerEvDraw(SecondsCounted(*event), false);
            return 0;
        case WM_PAINT: // the target time, until the next tick
            YLPE_TimerEvDraw(0, true);
            return 0;
        case WM_WINDOWPOSCHANGED:
            if (role == WindowRole::position && isPlaced)
                StorePosition();
            break;
        }
        return {};
    }

    std::string lastText;
    bool isPlaced = false;
};

constexpr DLGPROC YLPE_TimerEvWndProc = DisplayWindow::Procedure<ClockWindow>;

// The start values of a new timer. Only the editor's thread uses them.
Timer lastUsed = { .before = { .background = RGB(255, 255, 255) },
    .after = { .text = RGB(255, 0, 0), .background = RGB(255, 255, 255) } };

class TimerDialog : public EventDialogOf<Timer> {
public:
    TimerDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        static constexpr const char* types[] = { "Countdown Timer" };
        BindChoice(typeList, record.type, types);
        BindCheck(frameBox, record.isFrame);
        BindNumber(hoursField, hours);
        BindNumber(minutesField, minutes);
        BindNumber(secondsField, seconds);
        BindFont(fontButton, record.font, record.before.text);
        BindColor(textBeforeButton, textBeforeSwatch, record.before.text);
        BindColor(backgroundBeforeButton, backgroundBeforeSwatch, record.before.background);
        BindColor(textAfterButton, textAfterSwatch, record.after.text);
        BindColor(backgroundAfterButton, backgroundAfterSwatch, record.after.background);
        BindRect(record.rect);
    }

private:
    enum Id {
        typeList = 102,
        frameBox,
        hoursField,
        minutesField,
        secondsField,
        fontButton = 130,
        textBeforeButton,
        backgroundBeforeButton,
        textAfterButton,
        backgroundAfterButton,
        textBeforeSwatch = 1001,
        backgroundBeforeSwatch,
        backgroundAfterSwatch,
        textAfterSwatch,
    };

    void Complete() override
    {
        const int64_t time = hours * int64_t(3600) + minutes * int64_t(60) + seconds;
        record.time = int32_t(std::clamp<int64_t>(time, INT32_MIN, INT32_MAX));
    }

    void EditPosition() override { OpenPositionWindow(working, positionWindow, YLPE_TimerEvWndProc); }

    bool Validate() override
    {
        lastUsed = { .isFrame = record.isFrame,
            .rect = triedRect,
            .font = record.font,
            .before = record.before,
            .after = record.after };
        return true;
    }

    int32_t hours = record.time / 3600, minutes = record.time / 60 % 60, seconds = record.time % 60;
};

}

constexpr DLGPROC YLPE_TimerEvDlgProc = LessonDialog::Procedure<TimerDialog>;

bool YLPE_TimerEvStart(YLPE_Event& event)
{
    if (YLPE_IsWindowShown(event.state.window))
        return false;
    if (OpenDisplayWindow(event, event.As<Timer>().isFrame ? framedWindow : plainWindow, YLPE_TimerEvWndProc))
        return true;
    YLPE_ErrorBox("Cannot create Timer Event window");
    return false;
}

static void TakeLastUsed(YLPE_Event& event)
{
    event.As<Timer>() = lastUsed;
    event.As<Timer>().rect = InView(lastUsed.rect);
}

static void RecordTimeTaken(YLPE_Event& event)
{
    if (event.state.window)
        YLPE_TimerEvRecord(engine.player->CurrentRun().played->timerRecordFile, event);
}

const EventKind timerKind = {
    .code = YLPE_EventKind::timer,
    .name = "Timer",
    .element = "EVENT.TIMER",
    .record = recordOf<Timer>,
    .prepare = TakeLastUsed,
    .dialog = { "LPE_InsertTimerDlg", YLPE_TimerEvDlgProc },
    .start = YLPE_TimerEvStart,
    .stopTest = StopWindowTest,
    .remove = RecordTimeTaken,
};
