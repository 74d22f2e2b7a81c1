// The event that locks keys of a panel, so that the student can't press them, and unlocks them.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_PanelKeysEvData {
    struct Key {
        std::string name;
        bool isLocked = true;
    };

    std::string panel;
    std::vector<Key> keys; // the others stay as they are
};

extern const EventKind panelKeysKind;
