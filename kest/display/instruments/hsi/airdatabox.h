#pragma once

#include "kest/display/draw/widget.h"

// True airspeed, ground speed and air temperature, at the lower left of the compass card.
class AirDataBox : public Widget {
public:
    void Layout() override;
    void Draw() override;

private:
    GraphicsContext context;
    BorderedBox frame { context };
    Sprite legend;
    bool compact = false; // without the temperature
};
