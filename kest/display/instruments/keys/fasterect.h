// When the attitude sensor has lost its way in flight, the pilot flies level and has it erect itself again.
#pragma once

#include "kest/display/maintenance/bezel/softkey.h"

// From the sensor's request until its countdown has run out. Asks the navigation display's clients.
bool IsFastErectPending();

class FastErectKey : public TwoLineKey {
public:
    void OnKey(int code, bool pressed, int steps) override;

private:
    void SetRect() override { SetBezelPosition('D'); }
    void MeasureLabel() override { SetLines("FAST", "ERECT"); }
};

extern FastErectKey fastErectKey;
