#pragma once

#include "kest/display/draw/widget.h"

// The root of all that stands in the altimeter's area.
class AltimeterWidget : public Widget {
protected:
    static constexpr float highest = 35000, lowest = -1000; // ft
};
