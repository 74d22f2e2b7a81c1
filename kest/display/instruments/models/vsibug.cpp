#include "kest/display/instruments/models/vsibug.h"

#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/instruments/tasks/vsitask.h"

#include <algorithm>
#include <cmath>

VsiBug vsiBug;

constexpr double steepest = 1600, grid = 50; // ft/min

static bool IsCapturing() { return altimeterBug.GetVerticalState() == AltimeterBug::capturing; }

void VsiBug::Store(double rate) { value = int(std::clamp(rate, -steepest, steepest)); }

void VsiBug::Set()
{
    try {
        vsiReaders.Altitude();
        Store(std::round(std::trunc(vsiReaders.VerticalSpeed()) / grid) * grid);
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in VsiBug::Set");
    }
}

void VsiBug::SetTo(float rate)
{
    if (invalid || std::isnan(rate))
        return;
    try {
        double wanted = FlattenedForCapture(std::trunc(rate));
        bool leadsAway = IsCapturing() && wanted * (altimeterBug.GetValue() - vsiReaders.Altitude()) < 0;
        Store(leadsAway ? 0 : wanted);
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in VsiBug::Set");
    }
}

void VsiBug::Restore(int rate)
{
    constexpr int oneSecond = 20;
    Store(rate);
    updatesToKeep = oneSecond;
}

// After a failure the altitude bug asks for the default before this bug has noticed the air data's return.
void VsiBug::SetDefault(float sign)
{
    if (!invalid || vsiTask.IsVerticalSpeedValid())
        value = sign > 0 ? 500 : -500;
}

float VsiBug::GetCaptureRate() const
{
    double distance = altimeterBug.GetValue() - std::trunc(vsiReaders.Altitude());
    if (distance == 0)
        return 0;
    double rate = std::clamp(std::abs(distance) + 200, 300.0, steepest);
    return float(std::copysign(std::floor(rate / grid + 0.5) * grid, distance));
}

double VsiBug::FlattenedForCapture(double rate) const
{
    if (!IsCapturing())
        return rate;
    double captureRate = GetCaptureRate();
    return std::abs(captureRate) < std::abs(rate) ? captureRate : rate;
}

// When the maintenance pages have closed, the air data come and go for a moment. A restored value stays.
bool VsiBug::Lose()
{
    if (shownOnce && updatesToKeep == 0)
        value = 0;
    invalid = true;
    return false;
}

// False when no bug can be shown. A value that was restored before the first air data came is kept.
bool VsiBug::Update()
{
    if (!vsiTask.IsVerticalSpeedValid())
        return Lose();
    shownOnce = true;
    try {
        vsiReaders.Altitude();
        if (IsCapturing())
            Store(FlattenedForCapture(value));
        invalid = false;
        updatesToKeep = std::max(updatesToKeep - 1, 0);
        return true;
    } catch (Bel::Client::Exception&) {
        return Lose();
    }
}
