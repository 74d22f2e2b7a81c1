// The two dials of a piston engine. A twin's engines share them, each with a needle and a readout of its own.
#pragma once

#include "kest/display/instruments/engine/enginegauge.h"

#include <optional>

using NeedleAngle = std::optional<float>; // clockwise from the left; none for a needle that is not shown

// Keeps a readout still around a limit at which the engine is meant to run.
struct SnapBand {
    float Apply(float value) const { return value >= low && value <= high ? shown : value; }

    float low = FLT_MAX, high = FLT_MAX, shown = 0;
};

class ManifoldPressureDial : public EngineGauge {
public:
    void Layout() override;
    void Draw() override;

private:
    float ToAngle(float inches) const;
    NeedleAngle DrawNeedle(StatusValue9 pressure) const;
    void DrawReadout(StatusValue9 pressure, Corner end) const;

    struct Scale {
        const TextureImage* face = nullptr; // none: the engine has no such gauge
        float fullScale = 0, redAbove = FLT_MAX, yellowAbove = FLT_MAX;
        SnapBand band;
    } scale;
};

class RpmDial : public EngineGauge {
public:
    void Layout() override;
    void Draw() override;

    float RoundToStep(float rpm) const; // the model's step, once it is laid out

private:
    static float Smooth(float& smoothed, float rpm);
    static float ToAngle(float rpm);
    NeedleAngle DrawNeedle(StatusValue9 rpm, float& smoothed) const;
    void DrawReadout(StatusValue9 rpm, Corner end) const;

    struct Scale {
        const TextureImage* face = nullptr;
        float redline = 0;
        SnapBand band;
    } scale;
    float step = 1;
    float leftSmoothed = 0, rightSmoothed = 0;
};
