#pragma once

#include "kest/display/draw/cells.h"

// A line from the centre of the card to the direction in which the aircraft moves over the ground.
class GroundTrack : public ColouredImageShape {
public:
    GroundTrack()
        : ColouredImageShape(cells::groundTrack.image, Color::White)
    {
    }
    void Layout() override;
    void Draw() override;

private:
    void DrawAt(double track);
};
