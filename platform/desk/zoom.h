// Converts from the program's desktop out to the machine's, which shows it enlarged or reduced, and back in.
// The program's begins at the main monitor's corner, which need not be the corner of the machine's.
#pragma once

#include <algorithm>
#include <cmath>
#include <windef.h>

namespace Layer {

inline bool IsSame(POINT one, POINT other) { return one.x == other.x && one.y == other.y; }

struct Zoom {
    double scale = 1; // the machine's pixels for one of the program's
    POINT origin = {}; // of the program's desktop on the machine's

    int Out(int length) const { return int(std::lround(length * scale)); }
    POINT Out(POINT place) const { return { origin.x + Out(place.x), origin.y + Out(place.y) }; }
    SIZE Out(SIZE size) const { return { std::max(Out(size.cx), 1), std::max(Out(size.cy), 1) }; }

    // The program's nearest place
    POINT In(POINT place) const
    {
        return { int(std::lround((place.x - origin.x) / scale)),
            int(std::lround((place.y - origin.y) / scale)) };
    }

    // Either desktop may have several places for one of the other's, so both directions count.
    bool IsShownAt(POINT place, POINT onMachine) const
    {
        return IsSame(Out(place), onMachine) || IsSame(In(onMachine), place);
    }

    // Within a window: the machine's pixels that show any of the rectangle, also those mixed at its edges
    RECT Around(const RECT& rect) const
    {
        if (scale == 1)
            return rect;
        auto low = [this](int at) { return int(std::floor((at - 1) * scale)); };
        auto high = [this](int at) { return int(std::ceil((at + 1) * scale)); };
        return { low(rect.left), low(rect.top), high(rect.right), high(rect.bottom) };
    }

    // The program's pixel that is seen in one of the machine's
    POINT PixelAt(POINT place) const
    {
        return { int(std::floor((place.x - origin.x + 0.5) / scale)),
            int(std::floor((place.y - origin.y + 0.5) / scale)) };
    }

    // The program's pixels that lie whole within a rectangle of the machine's desktop
    RECT Within(const RECT& rect) const
    {
        return { -Floor(origin.x - rect.left), -Floor(origin.y - rect.top), Floor(rect.right - origin.x),
            Floor(rect.bottom - origin.y) };
    }

private:
    // A scale that makes something fit exactly may be a hair too large.
    int Floor(int length) const { return int(std::floor(length / scale + 1e-6)); }
};

}
