// The localizer's scale under the aircraft's symbol, and the glideslope's at the right of the pitch ladder.
#pragma once

#include "kest/display/blocks/hsi.h"
#include "kest/display/common/aftermath.h"
#include "kest/display/instruments/attitude/adiwidget.h"
#include "kest/display/instruments/attitude/deviationpointer.h"

#include <atomic>

// A scale is crossed only when the very signal that it was showing is lost.
class DeviationScale : public AdiWidget {
public:
    void Layout() override;

    // Which scales have shown their signal: another flight may bring what it has received.
    static inline std::atomic<uint8_t> shown = 0;

protected:
    explicit DeviationScale(uint8_t bit)
        : bit(bit)
    {
    }
    bool HasShown() const { return shown & bit; }
    void NoteShown();
    void WatchFrequency();
    static float FrequencyOf(int source); // 0 for one that is no VHF receiver

    const DeviationPointer* pointer = nullptr;
    float labelWidth = 0, labelHeight = 0;

private:
    const uint8_t bit; // in the above
    bool isRetuned = false; // in this cycle, in which the deviation is still that of the old frequency
    float savedFrequency = 0;
    int savedSource = 0;
    Aftermath newFlight { 2000 };
};

class ADIDevIndicator : public DeviationScale {
public:
    ADIDevIndicator()
        : DeviationScale(1)
    {
    }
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
    ADIVertDevIndicator()
        : DeviationScale(2)
    {
    }
    void Draw() override;

private:
    void DrawScale();
    void DrawPointer(float deviation);
    void DrawSourceLabel();
};
