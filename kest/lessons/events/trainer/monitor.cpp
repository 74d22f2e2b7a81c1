#include "kest/lessons/events/trainer/monitor.h"

#include "kest/lessons/engine/condition.h"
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
        fields.Int("IS_ACTIVE", zero);
        fields.Int("TIME", zero);
    }
    fields.Nested(monitor.jump, YLPE_EventKind::jump);
}

static bool Begin(YLPE_Event& event)
{
    return event.state.isActive = event.state.Own<Condition>().Begin(event.As<YLPE_Trigger>());
}

static void Watch(YLPE_Event& event)
{
    if (!event.state.isActive)
        return;
    const YLPE_Trigger& monitor = event.As<YLPE_Trigger>();
    Condition& condition = event.state.Own<Condition>();
    const Condition::Result result = condition.Evaluate();
    if (monitor.isCheckedOnce || result == Condition::faulty)
        event.state.isActive = false;
    if (result != Condition::holds)
        return;
    condition.RestartTime();
    if (!monitor.jump)
        return;
    event.state.isActive &= monitor.isMaintained;
    TakeNestedJump(monitor.jump);
}

const EventKind triggerKind = {
    .code = YLPE_EventKind::trigger,
    .name = "Trigger",
    .element = "EVENT.TRIGGER",
    .record = { NewRecord, TriggerFields },
    .dialog = { "LPE_InsertTriggerDlg", YLPE_TriggerEvDlgProc },
    .start = Begin,
    .isDone = [](YLPE_Event& event) { return event.state.Own<Condition>().Evaluate() != Condition::notYet; },
    .isRemovable = false,
};

const EventKind monitorKind = {
    .code = YLPE_EventKind::monitor,
    .name = "Monitor",
    .element = "EVENT.MONITOR",
    .record = { NewRecord, MonitorFields },
    .dialog = { "LPE_InsertMonitorDlg", YLPE_MonitorEvDlgProc },
    .start = Begin,
    .everyFrame = Watch,
};
