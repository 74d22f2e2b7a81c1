// The event that darkens panels.
#pragma once

#include "kest/lessons/model/kind.h"

struct YLPE_DimPanelsEvData {
    std::vector<std::string> panels;
    bool isAll = false; // then the names don't count
    int32_t percentage = 0; // 0 is the usual brightness, 100 black
};

extern const EventKind dimPanelsKind;
