// Watches the two tanks for the annunciator lines. Its times are cycles of 40 ms.
#pragma once

#include "kest/display/blocks/status.h"
#include "kest/display/common/maths.h"

struct FuelWarnings {
    bool low = false, imbalance = false, leftHeavy = false, rightHeavy = false;
};

class FuelMonitor {
public:
    explicit FuelMonitor(int32_t model = 0);

    FuelWarnings Update(StatusValue9 left, StatusValue9 right, bool watchesHeavySide);

private:
    bool UpdateImbalance(double leftOverRight);

    PersistenceCounter totalLow { 250 }, leftHeavy { 125 }, rightHeavy { 125 }, steady;
    BlinkCounter flasher { .period = 50, .onTime = 25, .threshold = 1500 };
    int steadyDifference = 0, flashingDifference = 0;
    bool leftWasHeavier = false;
};
