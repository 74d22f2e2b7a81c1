#include "kest/lessons/events/trainer/monitor.h"

#include "kest/lessons/engine/engine.h"
#include "kest/lessons/events/flow/jump.h"
#include "kest/lessons/model/fields.h"

static YLPE_EventData NewRecord() { return YLPE_Trigger(); }

static void TriggerFields(LessonFields& fields, YLPE_Event& event)
{
    ConditionFields(fields, event.As<YLPE_Trigger>());
}

static void MonitorFields(LessonFields& fields, YLPE_Event& event)
{
    YLPE_Trigger& monitor = event.As<YLPE_Trigger>();
    ConditionFields(fields, monitor);
    fields.About("the Monitor event structure");
    fields.Flag("IS_MAINTAIN", monitor.isMaintained);
    fields.Flag("IS_CHECKONCE", monitor.isCheckedOnce);
    if (int32_t zero = 0; fields.form == LessonFields::xlp && !fields.isReading) {
        fields.Int("IS_ACTIVE", zero); // else HasMoreThanLesson is true of older files, which have both
        fields.Int("TIME", zero);
    }
    fields.Nested(monitor.jump, YLPE_EventKind::jump);
}

static bool BeginWatch(YLPE_Event& event)
{
    Watch& watch = event.state.Own<Watch>();
    return watch.goesOn = watch.condition.Begin(event.As<YLPE_Trigger>());
}

static void GoOnWatching(YLPE_Event& event)
{
    auto& [condition, goesOn] = event.state.Own<Watch>();
    if (!goesOn)
        return;
    const YLPE_Trigger& monitor = event.As<YLPE_Trigger>();
    const Condition::Result result = condition.Evaluate();
    if (monitor.isCheckedOnce || result == Condition::faulty)
        goesOn = false;
    if (result != Condition::holds)
        return;
    condition.RestartTime();
    if (!monitor.jump)
        return;
    if (condition.IsTimeLimit())
        engine.player->LoseQuestion();
    goesOn &= monitor.isMaintained;
    TakeNestedJump(monitor.jump);
}

const EventKind triggerKind = {
    .code = YLPE_EventKind::trigger,
    .name = "Trigger",
    .element = "EVENT.TRIGGER",
    .record = { NewRecord, TriggerFields },
    .dialog = { "LPE_InsertTriggerDlg", YLPE_TriggerEvDlgProc },
    .start = [](YLPE_Event& event) { return event.state.Own<Condition>().Begin(event.As<YLPE_Trigger>()); },
    .isDone = [](YLPE_Event& event) { return event.state.Own<Condition>().Evaluate() != Condition::notYet; },
    .isRemovable = false,
};

const EventKind monitorKind = {
    .code = YLPE_EventKind::monitor,
    .name = "Monitor",
    .element = "EVENT.MONITOR",
    .record = { NewRecord, MonitorFields },
    .dialog = { "LPE_InsertMonitorDlg", YLPE_MonitorEvDlgProc },
    .start = BeginWatch,
    .everyFrame = GoOnWatching,
};
