// The localizer's scale under the aircraft's symbol, and the glideslope's at the right of the pitch ladder.
#pragma once

#include "kest/display/blocks/hsi.h"
#include "kest/display/instruments/attitude/adiwidget.h"
#include "kest/display/instruments/attitude/deviationpointer.h"

#include <atomic>

// A scale is crossed only when the very signal that it was showing is lost.
class DeviationScale : public AdiWidget {
public:
    void Layout() override;

    // From any thread: the aircraft is suddenly on another flight, which hasn't lost what the last one
    // received.
    static void ForgetSignal() { flights++; }

protected:
    void WatchFrequency();
    static float FrequencyOf(int source); // 0 for one that is no VHF receiver

    const DeviationPointer* pointer = nullptr;
    float labelWidth = 0, labelHeight = 0;
    bool shownValid = false;
    bool isRetuned = false; // in this cycle, in which the deviation is still that of the old frequency

private:
    static inline std::atomic<int> flights = 0;

    float savedFrequency = 0;
    int savedSource = 0;
    int savedFlight = 0;
    int drawsToSettle = 0; // until all receivers tell of another flight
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
