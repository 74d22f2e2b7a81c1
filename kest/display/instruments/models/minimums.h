// The decision height, for aircraft with a radio altimeter.
#pragma once

#include "kest/display/instruments/models/altimeterwidget.h"

#include <atomic>

class Minimums : public AltimeterWidget {
public:
    void Layout() override { }
    void Draw() override { } // the bug key and the radio altitude's cell show it

    int GetValue() const { return value; } // ft
    void SetValue(int feet) { Store(feet); }
    bool Adjust(float steps); // false at a limit

    int GetStep() const;
    void NextStep();

    bool IsAlerting() const { return alerting; }
    void SetAlerting(bool alert);

private:
    bool Store(double feet);

    std::atomic<int> value = 0;
    std::atomic<bool> alerting = false;
    int stepIndex = 0;
};

extern Minimums minimums;
