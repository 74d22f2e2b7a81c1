// The vertical speed indicator: an arc around the origin of vsiContext, which lies beyond the screen's edge.
#pragma once

#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/models/vsibug.h"

#include <array>

constexpr float vsiHalfChord = vsiArea.Height() / 2 * 0.8f;
constexpr float vsiSagitta = vsiArea.Width() * 0.3f;
constexpr float vsiRadius = (vsiHalfChord * vsiHalfChord + vsiSagitta * vsiSagitta) / (2 * vsiSagitta);

extern GraphicsContext vsiContext;

void VsiSetup();
void SetVsiRange(float fullScale, float knee); // ft/min; the knee is at three quarters of each half
float VsiScaleAngle(float rate); // degrees, positive for a climb
void DrawVsiFailCross();

class VsiScale : public VsiWidget {
public:
    void Layout() override; // for the present range
    void Draw() override;

private:
    struct Line {
        int width;
        float x0, y0, x1, y1;
    };
    struct Label {
        float x, y;
        int hundreds;
    };

    void AddTick(float angle, float outside, float inside);
    void AddLabel(float rate);

    std::array<Line, 50> lines {};
    std::array<Label, 8> labels {};
    int lineCount = 0, labelCount = 0;
    int halfLineHeight = 0;
};

class VsiPointer : public VsiWidget {
public:
    void Layout() override { }
    void Draw() override;
};

// Shown only while the needle is off the scale.
class VsiReadout : public VsiWidget {
public:
    void Layout() override { }
    void Draw() override;
};
