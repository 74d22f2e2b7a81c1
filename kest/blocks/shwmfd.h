// What the link to the multi-function display publishes: the keys of its bezel and what came from its ports.
// Snapshots rely on these types.
#pragma once

#include "kest/components/values/status.h"

#include <array>

struct MfdLinkBlock {
    std::array<bool, 10> keys {}; // the left column from above, then the right one
    int32_t leftKnob = 0, rightKnob = 0;
    bool leftKnobPushed = false, rightKnobPushed = false;
    bool bright = false, dim = false;

    bool discreteA = false, discreteB = false;
    std::array<uint8_t, 1024> weatherCommands {}; // port COM4
    int32_t weatherCommandsLength = 0; // the weather receiver sets it to 0 when it takes them
    std::array<uint8_t, 512> com3Data {};
    int32_t com3Length = 0;
    StatusDouble arincValue;
    StatusInt arincFirst, arincSecond;
};
