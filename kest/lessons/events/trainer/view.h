// The event that scrolls the cockpit, where it is larger than its window.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_ViewEvData {
    enum Target { place, panel }; // lesson files hold the numbers

    int32_t target = place;
    POINT point {}; // comes to the middle, as far as the cockpit reaches
    std::string panelName;
};

extern const EventKind viewKind;
