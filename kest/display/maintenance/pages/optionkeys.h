// The keys of the installation options.
#pragma once

#include "kest/display/maintenance/pages/optionkey.h"

// Avionics
extern OptionKey nav1Key, nav2Key, adfKey, engineDauKey, apTypeKey, copilotPfdKey;

// Display Format/Units
extern OptionKey fuelUnitKey, baroUnitKey, trimAnnunciationKey, arsKey, horizonMarksKey, apAnnunciationKey,
    vSpeedsKey;

// An invisible key. A push of the right knob clears the pitch offset; while it is held, a turn sets it.
class PitchOffsetKey : public SoftKey {
public:
    void OnKey(int code, bool pressed, int steps) override;

private:
    void SetRect() override { }
    void SetImageRects() override { }
    void MeasureLabel() override { }
    void DrawFrame() override { }
    void DrawLabel() override { }
};

extern PitchOffsetKey pitchOffsetKey;
