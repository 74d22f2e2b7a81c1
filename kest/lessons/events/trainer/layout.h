// The event that shows a layout of the panels.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_LayoutEvData {
    std::string name;
    std::string fileName; // with its layouts; empty for the trainer's own
};

extern const EventKind layoutKind;
