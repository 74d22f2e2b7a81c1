// The set variables event: it writes values into those variables of the catalogue that are marked settable.
#pragma once

#include "kest/lessons/model/kind.h"
#include "kest/lessons/model/trigger.h"

struct YLPE_SetVarsEvData {
    std::vector<YLPE_TrigComp> components; // of each only the variable and the value count
};

extern const EventKind setVariablesKind;
