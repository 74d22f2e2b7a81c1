#pragma once

#include "kest/display/instruments/attitude/adiwidget.h"

// The roll scale, which turns with the horizon, and under it the fixed pointer with the slip brick.
class ADIRollPointer : public AdiWidget {
public:
    void Layout() override { dial.ResetTransform(); }
    void Draw() override;

private:
    void DrawPointer();
    void DrawSlipIndicator();
    void DrawRollScale(float roll);

    GraphicsContext dial { &attitudeContext };
};
