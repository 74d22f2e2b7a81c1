// The virtual screen as options.dat describes it: monitors, or a grid of equal screens.
#pragma once

#include "kest/layout/selector/selectorrect.h"

#include <vector>

class COptions;

struct SelectorSettings {
    bool enabled = false;
    int selectorWidth = 0; // of a grid's window
    int columns = 0, rows = 0;
    int virtualScreenWidth = 0, virtualScreenHeight = 0;
    std::vector<SelectorRect> monitorRects; // without any it is a grid
    COLORREF backgroundColour = 0;
};

// A screen that is given without a size has that of the layouts' design.
SelectorSettings ReadSelectorSettings(const COptions& options, SIZE design);
