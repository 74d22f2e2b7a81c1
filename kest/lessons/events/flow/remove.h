// The event that takes an earlier one of its list away.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_RemoveEvData {
    int32_t eventId = -1;
    bool isHelp = false; // the dialog offers the events of the segment's help
};

extern const EventKind removeKind;

bool YLPE_RemoveEvListText(const YLPE_Event& event, std::string& text); // false for what can't be removed
YLPE_Event* YLPE_RemoveEvFindTarget(YLPE_Event& remove); // null when no earlier event has the id
