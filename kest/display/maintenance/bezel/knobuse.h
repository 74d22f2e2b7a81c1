#pragma once

// The line keys whose values the knobs change. A knob without one stays with the key that has it.
struct KnobUse {
    int left = 0, right = 0;
};
