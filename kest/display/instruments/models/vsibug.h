// The vertical speed that the autopilot is to hold.
#pragma once

#include "kest/display/draw/widget.h"

#include <atomic>

// The root of all that stands in the area of the vertical speed indicator.
class VsiWidget : public Widget { };

class VsiBug : public VsiWidget {
public:
    void Layout() override { invalid = false; }
    void Draw() override; // also checks whether it can be shown, and lowers the rate during a capture

    int GetValue() const { return value; } // ft/min
    void Set(); // to the present vertical speed
    void SetTo(float rate);
    void Restore(int rate); // also while the maintenance pages show
    void Adjust(float steps) { SetTo(value + 50 * steps); }
    void SetDefault(float sign);
    void Clear() { value = 0; }

    float GetCaptureRate() const; // the steepest way to the altitude bug; throws without a valid altitude

private:
    bool Update();
    bool Lose(); // always false
    double FlattenedForCapture(double rate) const;
    void Store(double rate);

    // Other rate groups read these, and the host restores the value.
    std::atomic<int> value = 0;
    std::atomic<bool> invalid = false;

    bool shownOnce = false;
    int updatesToKeep = 0; // with valid air data, before their loss can clear a restored value
};

extern VsiBug vsiBug;
