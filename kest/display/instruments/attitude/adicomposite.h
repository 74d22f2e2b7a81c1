#pragma once

#include "kest/display/instruments/attitude/adiwidget.h"

// The aircraft's symbol and the flight director's command bars.
class AdiComposite : public AdiWidget {
public:
    void Layout() override { }
    void Draw() override;

private:
    void SetFlightDirectorLag();
    void DrawFlightDirector();
    void DrawCommandBars();
    void DrawAircraftSymbol();

    double pitchCommand = 0, rollCommand = 0; // filtered, and never reset
    double lag = 1.5; // s
};
