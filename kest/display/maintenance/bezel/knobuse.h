#pragma once

// The line keys whose values the knobs change. 0 leaves a knob with the key that has it.
struct KnobUse {
    int left = 0, right = 0;
};
