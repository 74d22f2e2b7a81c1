// Two kinds with one record, YLPE_Trigger. The trigger waits until its expression is true; the monitor lets
// the lesson go on, watches its expression for the rest of the segment, and jumps when it is true.
#pragma once

#include "kest/lessons/engine/condition.h"
#include "kest/lessons/model/kind.h"

// What a monitor keeps while it stands.
struct Watch {
    Condition condition;
    bool goesOn = false;
};

extern const EventKind triggerKind, monitorKind;
extern const DLGPROC YLPE_TriggerEvDlgProc, YLPE_MonitorEvDlgProc;
