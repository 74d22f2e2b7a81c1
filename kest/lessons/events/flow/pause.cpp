#include "kest/lessons/events/flow/pause.h"

#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/eventlist.h"

#include <algorithm>

constexpr struct {
    int32_t length; // ms
    const char* name;
} units[] = { { 1000, "sec" }, { 60'000, "min" }, { 1, "ms" } }; // by TimeUnit

static int32_t WholeUnits(const YLPE_PauseEvData& pause)
{
    return pause.value / units[pause.timeUnit].length;
}

static void ListFields(LessonFields& fields, YLPE_PauseEvData& pause)
{
    fields.About("the Pause event structure");
    fields.Int("VALUE", pause.value);
    fields.Byte("TIMEUNIT", pause.timeUnit, { 0, std::size(units) - 1 });
    fields.Flag("IS_PROMPT", pause.isPrompt);
    fields.Flag("IS_WAITFORCOMPLETION", pause.waitsForCompletion);
    fields.Int("EVENTID", pause.eventId);
    fields.Flag("IS_WAITSINCESTARTED", pause.waitsSinceStart);
}

// In a lesson.

namespace {

struct Waiting {
    bool hasPrompted = false;
};

}

static bool StartPause(YLPE_Event& event)
{
    YLPE_ClockReset();
    event.state.Own<Waiting>() = {};
    engine.player->SetStatus("Pause");
    return true;
}

static bool HasWaited(YLPE_Event& event)
{
    const auto& pause = event.As<YLPE_PauseEvData>();
    if (pause.IsIndefinite())
        return false;
    if (!pause.waitsForCompletion && !pause.waitsSinceStart)
        return YLPE_ClockElapsed() >= pause.value;
    YLPE_Event* target = YLPE_EventFindPrevById(event, pause.eventId);
    if (!target)
        return true;
    if (!pause.waitsForCompletion)
        return LessonClock() - target->state.startTime >= pause.value;
    return !target->state.isStarted || !target->kind->hasAppeared
        || target->kind->hasAppeared(*target, event);
}

static bool IsPauseOver(YLPE_Event& event)
{
    bool& hasPrompted = event.state.Own<Waiting>().hasPrompted;
    if (hasPrompted)
        return !engine.player->IsAskingToContinue();
    if (!HasWaited(event))
        return false;
    if (!event.As<YLPE_PauseEvData>().isPrompt)
        return true;
    hasPrompted = true;
    engine.player->AskToContinue();
    engine.player->SetStatus("Select the Continue icon to proceed");
    return false;
}

// In the editor.

static std::string WaitText(const YLPE_Event& event)
{
    const auto& pause = event.As<YLPE_PauseEvData>();
    const std::string duration = Printed("%d %s", WholeUnits(pause), units[pause.timeUnit].name);
    if (!pause.waitsForCompletion && !pause.waitsSinceStart)
        return "Wait " + duration;
    const YLPE_Event* target = YLPE_EventFindPrevById(event, pause.eventId);
    if (!target)
        return "";
    if (pause.waitsForCompletion)
        return Printed("Wait for %s_%d to complete", target->kind->name, target->id);
    return Printed("Wait %s from start of %s_%d", duration.c_str(), target->kind->name, target->id);
}

std::string YLPE_PauseEvText(const YLPE_Event& event)
{
    const auto& pause = event.As<YLPE_PauseEvData>();
    const std::string text = pause.IsIndefinite()
        ? "Indefinite"
        : WaitText(event) + (pause.isPrompt ? " / PromptToContinue" : "");
    return Printed("%s[%d] - %s - %s", event.kind->name, event.id, text.c_str(), event.description.c_str());
}

namespace {

enum Id {
    valueField = 102,
    secondsButton,
    minutesButton,
    millisecondsButton,
    indefiniteBox,
    promptBox,
    completionBox = 120,
    sinceStartBox,
    eventButton,
    eventLabel,
};

constexpr DLGPROC YLPE_PauseSelEventDlgProc = LessonDialog::Procedure<EventChooser, EventChoice>;

class PauseDialog : public EventDialogOf<YLPE_PauseEvData> {
public:
    PauseDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        constexpr size_t mostDigits = 10;
        OfferText(valueField, std::to_string(WholeUnits(record)), mostDigits);
        BindRadios({ secondsButton, minutesButton, millisecondsButton }, record.timeUnit);
        BindButton(indefiniteBox, [this] { record.value = record.IsIndefinite() ? 0 : -1; });
        BindCheck(promptBox, record.isPrompt);
        BindCheck(completionBox, record.waitsForCompletion);
        BindCheck(sinceStartBox, record.waitsSinceStart);
        BindButton(eventButton, [this] { ChooseTarget(); });
    }

private:
    std::span<YLPE_Event> Candidates() const { return EventsBehindHelp(*working.place.segment); }

    void Update() override
    {
        const bool ends = !record.IsIndefinite();
        const bool hasTarget = record.waitsForCompletion || record.waitsSinceStart;
        Check(indefiniteBox, !ends);
        Enable({ valueField, secondsButton, minutesButton, millisecondsButton, sinceStartBox },
            ends && !record.waitsForCompletion);
        Enable({ promptBox }, ends);
        Enable({ completionBox }, ends && !record.waitsSinceStart);
        Enable({ eventButton }, hasTarget);

        const std::span<YLPE_Event> events = Candidates();
        const auto target = std::ranges::find(events, record.eventId, &YLPE_Event::id);
        SetText(eventLabel, hasTarget && target != events.end() ? YLPE_EventIdLabel(*target) : "No event");
    }

    void ChooseTarget()
    {
        if (Candidates().empty())
            return;
        const YLPE_Event* chosen = ChooseEvent("LPE_INSERTPAUSE_SELEVENT_DLG", YLPE_PauseSelEventDlgProc,
            dialog, { .events = EventsOf(Candidates()), .selectedId = record.eventId });
        if (chosen)
            record.eventId = chosen->id;
    }

    void Complete() override { YLPE_PauseEvReadDialog(dialog, record); }
};

constexpr DLGPROC YLPE_PauseEvDlgProc = LessonDialog::Procedure<PauseDialog>;

}

void YLPE_PauseEvReadDialog(HWND dialog, YLPE_PauseEvData& pause)
{
    pause.isPrompt = IsDlgButtonChecked(dialog, promptBox);
    const int64_t shown = LeadingNumber<int64_t>(FieldText(dialog, valueField));
    const bool isIndefinite = IsDlgButtonChecked(dialog, indefiniteBox);
    const bool isTyped = SendDlgItemMessageA(dialog, valueField, EM_GETMODIFY, 0, 0);
    if (!isTyped && !isIndefinite && !pause.IsIndefinite() && shown == WholeUnits(pause))
        return; // the field has no room for the rest of a second
    const int64_t length = shown * units[pause.timeUnit].length;
    pause.value = isIndefinite ? -1 : int32_t(std::clamp<int64_t>(length, INT32_MIN, INT32_MAX));
}

const EventKind pauseKind = {
    .code = YLPE_EventKind::pause,
    .name = "Pause",
    .element = "EVENT.PAUSE",
    .record = recordOf<YLPE_PauseEvData>,
    .dialog = { "LPE_InsertPauseDlg", YLPE_PauseEvDlgProc },
    .line = YLPE_PauseEvText,
    .start = StartPause,
    .isDone = IsPauseOver,
    .isRemovable = false,
    .refusesSkip = [](const YLPE_Event& event) { return event.As<YLPE_PauseEvData>().IsIndefinite(); },
};
