// What the weather receiver publishes: one frame's bytes for the multi-function display.
#pragma once

#include <array>
#include <cstdint>

struct XmRadioBlock {
    int32_t count = 0;
    std::array<uint8_t, 1024> data {}; // as large as snapshots keep it
};
