#pragma once

#include "kest/display/common/bezelcodes.h"

// The line keys whose values the knobs change, at first the upper one on each side.
struct KnobUse {
    int left = BezelCode::lineKeys[0], right = BezelCode::lineKeys[4];
    int altitudeStep = 0; // of the altitude bug: 0, 1 or 2 for 1000, 100 or 10 ft
};
