#include "kest/display/instruments/models/altimeterbug.h"

#include "kest/display/instruments/models/knobgrid.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/display/instruments/tasks/altitudetask.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>
#include <cmath>

AltimeterBug altimeterBug;

constexpr int stepSizes[] = { 1000, 100, 10 }; // ft
constexpr double arrivedWithin = 11, strayedBeyond = 200; // ft

bool AltimeterBug::Store(double feet)
{
    if (std::isnan(feet))
        return false;
    value = int(std::clamp<double>(feet, lowest, highest));
    return feet >= lowest && feet <= highest;
}

int AltimeterBug::GetStep() const { return stepSizes[stepIndex]; }
void AltimeterBug::NextStep() { stepIndex = (stepIndex + 1) % std::size(stepSizes); }

bool AltimeterBug::Adjust(float steps)
{
    return Store(lowest + StepOnGrid(value - int(lowest), GetStep(), steps));
}

bool AltimeterBug::SetToNearest10ft() { return SetToNearest(10, "in AltimeterBug::SetToNearest10ft"); }
bool AltimeterBug::SetToNearest100ft() { return SetToNearest(100, "in AltimeterBug::SetToNearest100ft"); }

// A half goes down, and below sea level everything goes toward zero.
bool AltimeterBug::SetToNearest(int grid, const char* context)
{
    try {
        double altitude = altitudeReaders.Altitude();
        double below = std::trunc(altitude / grid) * grid;
        Store(std::trunc(altitude - below) > grid / 2 ? below + grid : below);
        return true;
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext(context);
        return false;
    }
}

AltimeterBug::Mode AltimeterBug::AutopilotMode()
{
    const FlightDirectorClient& autopilot = altitudeReaders.flightDirector;
    if (autopilot.TestAnnBits9And6())
        return Mode::rateToAltitude;
    if (autopilot.TestAnnBit9Only())
        return Mode::rate;
    return autopilot.TestAnnBit6Only() ? Mode::altitude : Mode::none;
}

void AltimeterBug::UpdateVerticalState()
{
    if (holdOff > 0) {
        holdOff--;
        return;
    }
    try {
        double distance = value - double(altitudeReaders.Altitude());
        if (systemSetup.HasVsiBug()) {
            Advance(AutopilotMode(), distance);
            knownValue = value;
        } else {
            LeadAlone(distance);
        }
        previousDistance = distance;
    } catch (Bel::Client::BadADC&) {
        // The autopilot still holds its altitude, and the next one, if it is already selected, is kept.
        const bool holds = state == holdingAltitude || state == strayed || state == restored;
        state = holds && systemSetup.HasVsiBug() ? restored : idle;
    } catch (Bel::Client::Exception&) {
        state = idle;
    }
}

void AltimeterBug::Advance(Mode mode, double distance)
{
    int before = state;
    if (mode == Mode::none)
        state = idle;
    if (mode == Mode::rate)
        state = holdingRate;

    switch (before) {
    case capturing:
        if (HasHeldForASecond(mode))
            HoldPresentAltitude();
        if (std::abs(distance) < arrivedWithin || distance * previousDistance <= 0)
            state = arrived;
        break;
    case arrived:
        if (HasHeldForASecond(mode)) {
            state = holdingAltitude;
            vsiBug.Clear();
        }
        break;
    case holdingAltitude:
        if (mode == Mode::rateToAltitude)
            BeginCapture(distance);
        if (std::abs(distance) >= strayedBeyond && std::abs(previousDistance) < strayedBeyond)
            state = strayed;
        break;
    case strayed:
        if (mode == Mode::rateToAltitude)
            BeginCapture(distance);
        break;
    case restored: {
        const bool hasJustArrived
            = mode == Mode::altitude && std::abs(distance) < arrivedWithin && vsiBug.GetValue() != 0;
        state = hasJustArrived ? arrived : StateOf(mode);
        if (state == holdingAltitude && std::abs(distance) >= strayedBeyond)
            state = strayed; // the next altitude was already selected
        break;
    }
    default:
        if (mode == Mode::rateToAltitude)
            BeginCapture(distance);
        if (mode == Mode::altitude)
            HoldPresentAltitude();
    }
}

AltimeterBug::VerticalState AltimeterBug::StateOf(Mode mode)
{
    switch (mode) {
    case Mode::rate:
        return holdingRate;
    case Mode::altitude:
        return holdingAltitude;
    case Mode::rateToAltitude:
        return capturing;
    default:
        return idle;
    }
}

// A VSI bug that does not lead to the altitude is turned toward it.
void AltimeterBug::BeginCapture(double distance)
{
    state = capturing;
    if (vsiBug.GetValue() == 0 || vsiBug.GetValue() * distance < 0)
        vsiBug.SetDefault(float(distance));
}

// Without a key for the vertical speed, a newly selected altitude also sets the default rate. The autopilot
// doesn't tell its mode then, and takes no other rate in the first two seconds of a hold.
void AltimeterBug::LeadAlone(double distance)
{
    constexpr int settlingTime = 2500; // ms
    if (state == restored)
        knownValue = value;
    if (state != capturing && state != arrived && state != holdingAltitude) {
        // It takes over: from a snapshot, from another autopilot or after a time without air data.
        previousDistance = distance;
        state = idle;
        if (vsiBug.GetValue() != 0)
            BeginCapture(distance);
    }
    const bool hasArrived = std::abs(distance) < arrivedWithin || distance * previousDistance <= 0;
    if (state == arrived && ++captureCount < settlingTime / std::max<int>(altitudeTask.GetPeriod(), 1))
        return;
    captureCount = 0;
    if (state == arrived)
        state = holdingAltitude;
    if (knownValue != value) {
        knownValue = value;
        vsiBug.Layout(); // makes the bug valid again, as its Draw does where it is shown
        BeginCapture(distance);
    } else if (state == capturing && hasArrived) {
        state = arrived;
        vsiBug.Clear();
    }
}

void AltimeterBug::HoldPresentAltitude()
{
    state = holdingAltitude;
    SetToNearest10ft();
    vsiBug.Clear();
}

bool AltimeterBug::HasHeldForASecond(Mode mode)
{
    if (mode == Mode::altitude && captureCount < 1000 / std::max<int>(altitudeTask.GetPeriod(), 1)) {
        captureCount++;
        return false;
    }
    captureCount = 0;
    return mode == Mode::altitude;
}
