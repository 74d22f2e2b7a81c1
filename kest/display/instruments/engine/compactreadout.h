#pragma once

#include "kest/display/common/maths.h"
#include "kest/display/instruments/engine/dials.h"

// The engine in four numbers at the lower right of the compass card, for the make that has no dials.
class CompactEngineReadout : public EngineGauge {
public:
    void Layout() override;
    void Draw() override;
    virtual void ApplyModelLimits();

private:
    void DrawRow(int row, Color colour, const char* value);
    void DrawRpm(double rpm);
    void DrawManifoldPressure(double inches);
    void DrawFuelFlow(double flow);
    void DrawOilPressure(double pressure);

    GraphicsContext context;
    BorderedBox frame { context };
    Sprite legend;
    int rpmLimit = 0;
    RpmDial tachometer; // never drawn: only rounds to the model's step
    float fuelFlowLimit = 0;
    SmoothingFilter fuelFlow { 0.0609 };
};
