#include "kest/display/devices/autopilot/fuelmonitor.h"

#include "kest/display/setup/optioncodes.h"
#include "kest/generic/include/toint32.h"

#include <utility>

constexpr double lowTotal = 100, heavyDifference = 25;
constexpr int flashingEndsBelow = 30;

// Only these two models have limits of imbalance. On the others the line always is on or flashes.
FuelMonitor::FuelMonitor(int32_t model)
{
    if (model == Model::mirage) {
        steady.threshold = 1500;
        steadyDifference = 10;
        flashingDifference = 1000;
    } else if (model == Model::meridian) {
        steady.threshold = 125;
        steadyDifference = 25;
        flashingDifference = 40;
    }
}

FuelWarnings FuelMonitor::Update(StatusValue9 left, StatusValue9 right, bool watchesHeavySide)
{
    if (left.status != StatusValid || right.status != StatusValid) {
        for (PersistenceCounter* counter : { &totalLow, &leftHeavy, &rightHeavy, &steady })
            counter->Reset();
        flasher.Clear();
        return {};
    }

    double leftOverRight = left.value - right.value;
    return {
        .low = totalLow.Update(left.value + right.value <= lowTotal),
        .imbalance = UpdateImbalance(leftOverRight),
        .leftHeavy
        = watchesHeavySide && leftHeavy.Update(leftOverRight >= heavyDifference, leftOverRight <= 0),
        .rightHeavy
        = watchesHeavySide && rightHeavy.Update(-leftOverRight >= heavyDifference, leftOverRight >= 0),
    };
}

bool FuelMonitor::UpdateImbalance(double leftOverRight)
{
    int difference = ToInt32(std::abs(leftOverRight));
    bool leftIsHeavier = leftOverRight > 0;
    bool changedSides = std::exchange(leftWasHeavier, leftIsHeavier) != leftIsHeavier;

    flasher.Update(difference > flashingDifference, difference < flashingEndsBelow || changedSides);
    if (flasher.latched)
        return flasher.output;
    return steady.Update(difference >= steadyDifference, difference == 0 || changedSides);
}
