#pragma once

#include "kest/display/draw/widget.h"

#include <atomic>

// The wind: what is left of the motion over the ground when that through the air is taken away.
class Wind : public Widget {
public:
    void Layout() override { }
    void Draw() override;

    // From any thread: the aircraft is suddenly on another flight, where the wind so far means nothing.
    static void MeasureAnew() { isAnotherFlight = true; }

private:
    void Measure();
    bool DrawEstimate() const; // false in a calm, and beyond belief

    static inline std::atomic<bool> isAnotherFlight = false;

    double north = 0, east = 0; // smoothed; knots, the way the air moves
    int drawsToFirst = 0; // measurement of another flight, which counts whole
};
