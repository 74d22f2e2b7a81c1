#pragma once

#include "kest/display/common/aftermath.h"
#include "kest/display/draw/widget.h"

// The wind: what is left of the motion over the ground when that through the air is taken away.
class Wind : public Widget {
public:
    void Layout() override { }
    void Draw() override;

private:
    void Measure();
    bool DrawEstimate() const; // false in a calm, and beyond belief

    double north = 0, east = 0; // smoothed; knots, the way the air moves
    Aftermath newFlight { 2000 }, newWind { 10000 }; // ms; a new wind turns the track slowly
    bool isNew = false; // the next measurement counts whole
};
