// The localizer's scale under the aircraft's symbol, and the glideslope's at the right of the pitch ladder.
#pragma once

#include "kest/display/blocks/hsi.h"
#include "kest/display/common/aftermath.h"
#include "kest/display/instruments/attitude/adiwidget.h"
#include "kest/display/instruments/attitude/deviationpointer.h"

// A scale is crossed only when the very signal that it was showing is lost.
class DeviationScale : public AdiWidget {
public:
    void Layout() override;

protected:
    void WatchFrequency();
    static float FrequencyOf(int source); // 0 for one that is no VHF receiver

    const DeviationPointer* pointer = nullptr;
    float labelWidth = 0, labelHeight = 0;
    bool hasShown = false; // the signal
    bool isRetuned = false; // the deviation may still be that of the old frequency or flight

private:
    float savedFrequency = 0;
    int savedSource = 0;
    Aftermath newFlight { 2000 };
};

class ADIDevIndicator : public DeviationScale {
public:
    void Draw() override;

private:
    void DrawScale();
    void DrawPointer(float deviation);
    void DrawSourceLabel(int kind);
    void DrawBackCourseLabel();

    bool backCourse = false;
    int savedKind = DevLocalizer;
};

class ADIVertDevIndicator : public DeviationScale {
public:
    void Draw() override;

private:
    void DrawScale();
    void DrawPointer(float deviation);
    void DrawSourceLabel();
};
