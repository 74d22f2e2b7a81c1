#include "kest/display/instruments/models/minimums.h"

#include "kest/display/instruments/models/knobgrid.h"
#include "kest/display/instruments/tasks/readers.h"

#include <algorithm>

Minimums minimums;

constexpr double upperLimit = 2500; // ft
constexpr int stepSizes[] = { 100, 10, 1 };

bool Minimums::Store(double feet)
{
    value = int(std::clamp(feet, 0.0, upperLimit));
    return feet >= 0 && feet <= upperLimit;
}

bool Minimums::Adjust(float steps) { return Store(StepOnGrid(value, GetStep(), steps)); }

int Minimums::GetStep() const { return stepSizes[stepIndex]; }
void Minimums::NextStep() { stepIndex = (stepIndex + 1) % std::size(stepSizes); }

static bool IsAutopilotEngaged()
{
    try {
        return attitudeReaders.kfc.TestRollDiscrete(kfcAutopilotEngaged);
    } catch (Bel::Client::Exception&) {
        return false;
    }
}

void Minimums::SetAlerting(bool alert) { alerting = alert && !IsAutopilotEngaged(); }
