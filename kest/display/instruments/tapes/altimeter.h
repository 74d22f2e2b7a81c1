// The altitude tape, its readout and its trend vector.
#pragma once

#include "kest/display/instruments/models/altimeterwidget.h"
#include "kest/display/instruments/tapes/tape.h"

extern Tape altitudeTape;
constexpr float altitudeLineX = Tape::width / 20;

void AltimeterTapeSetup();
void SetAltimeterRange(float visibleFeet, int labelStep, int divisions);

class AltimeterTape : public AltimeterWidget {
public:
    void Layout() override { }
    void Draw() override;

private:
    void DrawLabelsAndTicks(float altitude);
};

class AltimeterPointer : public AltimeterWidget {
public:
    void Layout() override;
    void Draw() override;

private:
    void DrawBackground();
    void DrawDrum(int rest, float altitude);
    void DrawLeadingDigits(int hundreds, int rest);
    void DrawOutOfRange();
    void DrawFrame();

    float digitsRight = 0; // where the drum begins
};

class AltimeterVector : public AltimeterWidget {
public:
    void Layout() override { }
    void Draw() override;
};
