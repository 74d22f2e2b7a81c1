// What the altitude and the airspeed tape have in common: their frame, their scale and the trend vector.
#pragma once

#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/shapes.h"

class TapeTextStyle {
public:
    float GetLargeSize() const { return 20; }
    float GetMediumSize() const { return 18; }
    float GetSmallSize() const { return 16; }
    Color GetColour() const { return Color::White; }
};

// In pixels from the lower left corner of the tape's area.
struct Tape {
    static constexpr float width = altimeterArea.Width(), height = altimeterArea.Height();
    static constexpr float top = height * 8 / 9, bottom = height / 9; // of the visible scale
    static constexpr float centre = height / 2; // where the present value stands
    static constexpr Edges scaleArea { 0, width, bottom, top };

    // The readout: a narrow box for the leading digits and a taller window for the drum.
    static constexpr float windowHalf = height * 11 / 60 / 2, narrowHalf = 0.4f * windowHalf;
    static constexpr float drumPitch = 2 * windowHalf / 3;

    float range; // from the scale's bottom to its top
    int labelStep;
    int divisions; // of a label's step
    GraphicsContext context;
    TapeTextStyle style;

    void Prepare(const Edges& area);
    void SetScale(float newRange, int newLabelStep, int newDivisions);
    float Y(float value, float present) const { return centre + (value - present) * (top - bottom) / range; }
    int LabelToward0(float value) const { return int(value) - int(value) % labelStep; }

    // The scale's line and its ticks, from the label at y up to the next one.
    void DrawTickGroup(float y, float lineX, float labelTickEnd, float shortTickEnd);
    void DrawTrendVector(float present, float expected, float x, const Cell& bar);
};

static_assert(airspeedArea.Width() == Tape::width && airspeedArea.Height() == Tape::height);
