#pragma once

#include "kest/display/devices/alphabetafilter.h"
#include "kest/display/draw/widget.h"

// A band along the top of the card that grows with the rate of turn, and the marks of the standard rate.
class TurnRate : public Widget {
public:
    void Layout() override;
    void Draw() override;

private:
    double Filter(double rate);
    void DrawBand(float rate) const;
    void DrawMarks() const;

    bool enlarged = false;
    float scale = 0; // degrees of arc for a degree a second
    float chordSlope = 0; // of the line from the band's start to its full scale
    float innerRadius = 0, outerRadius = 0;
    Edges leftMarks, rightMarks;
    AlphaBetaFilter filter { 0.75 };
};
