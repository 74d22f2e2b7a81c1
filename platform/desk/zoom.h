// The program's desktop shows enlarged or reduced on the machine's. Both begin at 0,0.
#pragma once

#include <algorithm>
#include <cmath>
#include <windef.h>

namespace Layer {

inline bool IsSame(POINT one, POINT other) { return one.x == other.x && one.y == other.y; }

struct Zoom {
    double scale = 1; // the machine's pixels for one of the program's

    int Out(int length) const { return int(std::lround(length * scale)); }
    POINT Out(POINT place) const { return { Out(place.x), Out(place.y) }; }
    SIZE Out(SIZE size) const { return { std::max(Out(size.cx), 1), std::max(Out(size.cy), 1) }; }

    // The nearest place
    POINT In(POINT place) const
    {
        return { int(std::lround(place.x / scale)), int(std::lround(place.y / scale)) };
    }

    // One desktop may have several places for one of the other's.
    bool IsShownAt(POINT place, POINT onMachine) const
    {
        return IsSame(Out(place), onMachine) || IsSame(In(onMachine), place);
    }

    // All that has to do with this much, to the last mixed pixel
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
        return { int(std::floor((place.x + 0.5) / scale)), int(std::floor((place.y + 0.5) / scale)) };
    }

    // Only pixels that are seen whole
    SIZE Within(SIZE size) const { return { Floor(size.cx), Floor(size.cy) }; }
    RECT Within(const RECT& rect) const
    {
        return { -Floor(-rect.left), -Floor(-rect.top), Floor(rect.right), Floor(rect.bottom) };
    }

private:
    // A scale that makes something fit exactly may be a hair too large.
    int Floor(int length) const { return int(std::floor(length / scale + 1e-6)); }
};

}
