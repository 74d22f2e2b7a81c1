#include "kest/lessons/events/media/flash.h"

#include "kest/generic/include/text.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventchooser.h"
#include "kest/lessons/engine/events.h"
#include "kest/lessons/events/flow/bindings.h"
#include "kest/lessons/files/lessonfile.h"

#include <cstring>
#include <utility>

using Flash = YLPE_FlashEvData;
using FlashControl = YLPE_FlashControlEvData;

static void CueFields(LessonFields& fields, MovieCue& cue)
{
    fields.About("the Flash label");
    fields.Text("DESCRIPTION", cue.label);
    fields.About("the Flash iNumberOfSetVariables");
    const size_t inputs = fields.Count("EVENT.LMSSETVALUES/NUMBER", cue.inputs.size(), mostBindings);
    fields.About("the Flash iNumberOfGetVariables");
    const size_t outputs = fields.Count("EVENT.LMSGETVALUES/NUMBER", cue.outputs.size(), mostBindings);
    fields.About("the Flash lpSetVariables");
    InputFields(fields, cue.inputs, inputs);
    fields.About("the Flash lpGetVariables");
    OutputFields(fields, cue.outputs, outputs);
}

static void ListFields(LessonFields& fields, Flash& flash)
{
    fields.About("the Flash file name");
    fields.FileName("FILENAME", flash.fileName);
    fields.About("the Flash window");
    fields.Unused(4);
    fields.About("the Flash wait flag");
    fields.Flag("IS_WAIT", flash.isWait);
    fields.About("the Flash frame flag");
    fields.Flag("IS_FRAME", flash.isFrame);
    fields.About("the Flash X");
    fields.X("LOCATION/X", flash.rect.x);
    fields.About("the Flash Y");
    fields.Y("LOCATION/Y", flash.rect.y);
    fields.About("the Flash DX");
    fields.X("SIZE/WIDTH", flash.rect.width);
    fields.About("the Flash DY");
    fields.Y("SIZE/HEIGHT", flash.rect.height);
    fields.About("the Flash transparent flag");
    fields.Flag("IS_TRANSPARENT", flash.isTransparent);
    fields.About("the Flash move loop flag");
    fields.Flag("IS_LOOP", flash.isLoop);
    fields.About("the Flash bScaleToFit flag");
    fields.Flag("IS_SCALETOFIT", flash.bScaleToFit);
    if (bool isPaused = false; fields.form == LessonFields::xlp && !fields.isReading)
        fields.Flag("IS_PAUSE", isPaused); // else HasMoreThanLesson is true of older files, which have it
    CueFields(fields, flash);
}

static void ListFields(LessonFields& fields, FlashControl& control)
{
    fields.About("the Flash iFlashEventID");
    fields.Int("ID", control.iFlashEventID);
    CueFields(fields, control);
}

static bool areMoviesPaused; // only the player's thread and its windows ask

static void YLPE_FlashEvPause() { areMoviesPaused = true; }
static void YLPE_FlashEvResume() { areMoviesPaused = false; }
static bool YLPE_FlashEvIsPaused() { return areMoviesPaused; }

AnimplayPlayer* YLPE_FlashEvOpenMovie(const Flash& record, HWND window, const LessonRect& place)
{
    if (record.fileName.empty())
        return nullptr;
    return animplay.Display(window, LocalLessonFile(MediaFile(record.fileName)).c_str(), record.isTransparent,
        place.x, place.y, place.width, place.height);
}

void YLPE_FlashEvCloseMovie(AnimplayPlayer*& player) { animplay.Close(std::exchange(player, nullptr)); }

void PlayFromLabel(AnimplayPlayer* player, const std::string& label)
{
    animplay.GotoLabel(player, "/", label.c_str());
    animplay.Continue(player);
}

namespace {

class FlashWindow : public DisplayWindow {
public:
    using DisplayWindow::DisplayWindow;

    // During a freeze the timer pauses the movie again.
    void Jump(const std::string& label)
    {
        SetPaused(false);
        PlayFromLabel(player, label);
    }

    AnimplayPlayer* player = nullptr;

private:
    static constexpr UINT_PTR freezeTimer = 100;
    static constexpr UINT freezePeriod = 100; // ms

    LessonRect& Rect() override { return record.rect; }

    void Opened() override
    {
        const RECT client = ClientRect();
        player = YLPE_FlashEvOpenMovie(record, window, { 0, 0, client.right, client.bottom });
        if (record.isLoop)
            animplay.SetLoop(player, 1);
        animplay.SetScaleMode(player, record.bScaleToFit ? animplayFit : animplayOwnSize);
        if (!record.label.empty())
            PlayFromLabel(player, record.label);
        erasesBackground = role == WindowRole::position;
        if (role == WindowRole::test)
            SetCapture(window);
        if (role == WindowRole::lesson)
            SetTimer(window, freezeTimer, freezePeriod, nullptr);
    }

    void Closing() override
    {
        KillTimer(window, freezeTimer);
        DeleteObject(background);
        YLPE_FlashEvCloseMovie(player);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_TIMER && wParam == freezeTimer) {
            SetPaused(YLPE_FlashEvIsPaused());
        } else if (message == WM_SIZE) {
            animplay.Resize(player, 0, 0, LOWORD(lParam), HIWORD(lParam));
        } else if (message == WM_ERASEBKGND && record.isTransparent && role != WindowRole::position) {
            KeepBackground();
            Paint(HDC(wParam)); // the movie player sends this before each frame
        }
        return {};
    }

    void SetPaused(bool pauses)
    {
        if (std::exchange(isPaused, pauses) == pauses)
            return;
        if (pauses)
            animplay.Pause(player);
        else
            animplay.Continue(player);
    }

    // What the window finds in its place, before anything is drawn there.
    void KeepBackground()
    {
        if (background)
            return;
        const RECT client = ClientRect();
        const HDC dc = GetDC(window), memory = CreateCompatibleDC(dc);
        background = CreateCompatibleBitmap(dc, client.right, client.bottom);
        SelectObject(memory, background);
        BitBlt(memory, 0, 0, client.right, client.bottom, dc, 0, 0, SRCCOPY);
        DeleteDC(memory);
        ReleaseDC(window, dc);
    }

    void Paint(HDC dc) override
    {
        if (!background)
            return;
        const RECT client = ClientRect();
        const HDC memory = CreateCompatibleDC(dc);
        SelectObject(memory, background);
        BitBlt(dc, 0, 0, client.right, client.bottom, memory, 0, 0, SRCCOPY);
        DeleteDC(memory);
    }

    Flash& record = event->As<Flash>();
    HBITMAP background = nullptr;
    bool isPaused = false;
};

}

constexpr DLGPROC YLPE_FlashEvWndProc = DisplayWindow::Procedure<FlashWindow>;

// The window of a Flash load event; null without the event or its window.
static FlashWindow* WindowOf(const YLPE_Event* load)
{
    return load ? static_cast<FlashWindow*>(DisplayWindow::Of(load->state.window)) : nullptr;
}

static AnimplayPlayer* PlayerOf(const YLPE_Event* load)
{
    return WindowOf(load) ? WindowOf(load)->player : nullptr;
}

static void GiveInputs(AnimplayPlayer* player, const MovieCue& cue)
{
    for (const auto& [name, expression] : cue.inputs) {
        if (std::string value; player && YLPE_ExprEvaluate(expression, nullptr, &value).empty())
            animplay.SetVariable(player, name.c_str(), value.c_str());
    }
}

// The value stays as it is when the movie has no such variable.
static void TakeOutput(AnimplayPlayer* player, const std::string& name, std::string& value)
{
    char text[animplayValueSize];
    SetText(text, value);
    animplay.GetVariable(player, name.c_str(), text);
    value.assign(text, strnlen(text, longestName));
}

static std::string* ParameterValue(YLPE_LpnRun& run, const std::string& name)
{
    YLPE_Lesson& lesson = run.played->lesson;
    const int index = YLPE_ParamFind(lesson, name);
    return index < 0 ? nullptr : &lesson.parameters[index].value;
}

bool YLPE_FlashEvStart(YLPE_Event& event)
{
    return StartPlayerWindow(event, event.As<Flash>(), YLPE_FlashEvWndProc);
}

void YLPE_FlashEvEditPosition(YLPE_Event& event)
{
    EditPlayerPosition(event, event.As<Flash>(), YLPE_FlashEvWndProc);
}

constexpr auto YLPE_FlashEvStop = StopPlayerWindow;

static bool YLPE_FlashEvIsComplete(const YLPE_Event& event)
{
    return !PlayerOf(&event) || !animplay.Complete || animplay.Complete(PlayerOf(&event));
}

static void YLPE_FlashEvApplySetVariables(YLPE_Event& event)
{
    GiveInputs(PlayerOf(&event), event.As<Flash>());
}

static void YLPE_FlashEvApplyGetVariables(YLPE_LpnRun& run, YLPE_Event& event)
{
    AnimplayPlayer* const player = PlayerOf(&event);
    for (const auto& [name, parameter] : event.As<Flash>().outputs) {
        if (std::string* value = player ? ParameterValue(run, parameter) : nullptr)
            TakeOutput(player, name, *value);
    }
}

// A test gives the movie no inputs.
template <auto start, auto applySetVariables> static bool StartWithInputs(YLPE_Event& event)
{
    const bool hasStarted = start(event);
    if (hasStarted && engine.player)
        applySetVariables(event);
    return hasStarted;
}

const EventKind flashKind = {
    .code = YLPE_EventKind::flash,
    .name = "Flash Load",
    .element = "EVENT.FLASH",
    .record = recordOf<Flash>,
    .dialog = { "LPE_InsertFlashDlg", YLPE_FlashEvDlgProc },
    .start = StartWithInputs<YLPE_FlashEvStart, YLPE_FlashEvApplySetVariables>,
    .stopTest = YLPE_FlashEvStop,
    .isDone = [](YLPE_Event& event) { return !event.As<Flash>().isWait || YLPE_FlashEvIsComplete(event); },
    .everyFrame
    = [](YLPE_Event& event) { YLPE_FlashEvApplyGetVariables(engine.player->CurrentRun(), event); },
    .open = OpenAnimplay,
    .close = CloseAnimplay,
    .freeze = [](bool isFrozen) { isFrozen ? YLPE_FlashEvPause() : YLPE_FlashEvResume(); },
    .lessonEnded = YLPE_FlashEvResume,
};

YLPE_Event* ControlledEvent(YLPE_Event& control)
{
    YLPE_Event* found = YLPE_MediaEvFindPrevById(control, control.As<FlashControl>().iFlashEventID);
    return found && found->Is<Flash>() ? found : nullptr;
}

static YLPE_Event* YLPE_FlashControlEvSelectFlash(YLPE_Event& anchor, HWND editor)
{
    return ChooseEarlierEvent(anchor, YLPE_EventKind::flash, editor);
}

static bool ChooseMovie(YLPE_Event& control, HWND editor)
{
    const YLPE_Event* load = YLPE_FlashControlEvSelectFlash(control, editor);
    if (load)
        control.As<FlashControl>().iFlashEventID = load->id;
    else if (std::ranges::none_of(EarlierEvents(control), &YLPE_Event::Is<Flash>))
        YLPE_ErrorBox("Error: no Flash Load event was found in the segment");
    return load;
}

// A movie that the control event has to start itself doesn't get the inputs of the load event.
static bool YLPE_FlashControlEvStart(YLPE_Event& event)
{
    YLPE_Event* load = ControlledEvent(event);
    if (!load)
        return false;
    if (!PlayerOf(load) && YLPE_FlashEvStart(*load)) {
        load->state.isStarted = engine.player != nullptr;
        load->state.startTime = LessonClock();
    }
    if (FlashWindow* window = WindowOf(load))
        window->Jump(event.As<FlashControl>().label);
    else
        EndEventTest();
    return true;
}

static bool YLPE_FlashControlEvStop(YLPE_Event& event)
{
    event.state.isStopping = true;
    YLPE_Event* load = ControlledEvent(event);
    if (!load)
        YLPE_ErrorBox("The Flash event has not been found");
    return !load || YLPE_FlashEvStop(*load);
}

static void YLPE_FlashControlEvApplySetVariables(YLPE_Event& event)
{
    GiveInputs(PlayerOf(ControlledEvent(event)), event.As<FlashControl>());
}

// Outputs go only to names that the run has as LMS parameters.
static void YLPE_FlashControlEvApplyGetVariables(YLPE_LpnRun& run, YLPE_Event& event)
{
    AnimplayPlayer* const player = PlayerOf(ControlledEvent(event));
    for (const auto& [name, parameter] : event.As<FlashControl>().outputs) {
        const auto kept = run.lmsValues.find(parameter);
        if (!player || kept == run.lmsValues.end())
            continue;
        TakeOutput(player, name, kept->second);
        if (std::string* value = ParameterValue(run, parameter))
            *value = kept->second;
    }
}

const EventKind flashControlKind = {
    .code = YLPE_EventKind::flashControl,
    .name = "Flash Control",
    .element = "EVENT.FLASHCONTROL",
    .record = recordOf<FlashControl>,
    .mayInsert = ChooseMovie,
    .dialog = { "LPE_InsertFlashControlDlg", YLPE_FlashControlEvDlgProc },
    .start = StartWithInputs<YLPE_FlashControlEvStart, YLPE_FlashControlEvApplySetVariables>,
    .stopTest = YLPE_FlashControlEvStop,
    .everyFrame
    = [](YLPE_Event& event) { YLPE_FlashControlEvApplyGetVariables(engine.player->CurrentRun(), event); },
    .remove = [](YLPE_Event& event) { YLPE_FlashControlEvStop(event); },
};
