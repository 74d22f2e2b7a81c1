#include "kest/links/pfd/cshwpfd.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/lpn.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/snap.h"
#include "kest/blocks/snvahrs.h"
#include "kest/components/nav/angles.h"
#include "kest/components/warning.h"
#include "kest/display/common/aftermath.h"
#include "kest/display/instruments/tapes/airspeed.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/savefailure.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/createfolder.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/snaprecords.h"

#include <algorithm>
#include <cmath>
#include <utility>

CSHWPFD::CSHWPFD(const char* name, CIO_PFD& channel, TaskApplication& software)
    : CSnapModule(name)
    , channel(channel)
    , host(software)
{
}

void CSHWPFD::PreRun()
{
    const bool wasRestored = std::exchange(isRestored, false);
    const bool isOtherFlight = wasRestored && !SharedData.GSNAP->IsSameFlight();
    if (isOtherFlight || SharedData.GLPN->leavesMaintenance)
        setupTask.ReturnToFlight(); // its maintenance pages belong to no snapshot and to no lesson
    if (const std::string& file = SharedData.GLPN->keptFlight; !file.empty())
        knobsOfKept[file] = host.GetPilotSettings().knobs;
    if (isOtherFlight) // they are as new, unless a lesson has put it aside
        restoredSettings.knobs = knobsOfKept[SharedData.GSNAP->restoredFile];
    if (wasRestored) {
        otherFlights++;
        AirspeedWidget::isFlying = !SharedData.GSENV->onGround;
        host.SetPilotSettings(restoredSettings);
    }
    NoteChangedWind();

    Lock();
    if (*SharedData.GRTX)
        ReadOptions();
    PublishReceived();
    ShareGlass(wasRestored || SharedData.GSNAP->restoreDone);
    inputs.FillGuidance(published.verticalSpeedReference);
    inputs.FillSensors(SharedData.GIOS->IsMalfunction(crosscheckMalfunction));
    inputs.FillReceivers();
    Unlock();
}

// The display holds its wind in a turn, so it has to hear of one that was changed during a freeze.
void CSHWPFD::NoteChangedWind()
{
    const IOSInterface& ios = *SharedData.GIOS;
    const bool isFrozen = ios.flightFreeze || ios.totalFreeze;
    if ((std::exchange(wasFrozen, isFrozen) || isFrozen) && ios.weatherChanged)
        otherWinds++;
}

void CSHWPFD::ReadOptions()
{
    const std::string& folder = SharedData.GAPP->appFolder;
    GetOptionPath(OptionsDat, folder, "KRD7300", "DATA_PATH", &inputs.dataFolder);
    GetOptionPath(OptionsDat, folder, "KRD7300", "GRAPHICS_PATH", &inputs.graphicsFolder);
    char disabled = 0;
    OptionsDat.GetCharDef("KRD7300", "DISABLE", &disabled, 0);
    inputs.disabled = disabled != 0;

    blankScreenMalfunction = SharedData.GIOS->GetMalfunctionIndex("PFD_BLANK_SCREEN");
    crosscheckMalfunction = SharedData.GIOS->GetMalfunctionIndex("PFD_CROSSCHECK_ALTITUDE");
}

static double TurnTo(double direction, double heading)
{
    return WrapTurn(NormalizeCourse(direction) - NormalizeCourse(heading));
}

// Like a synchro's signal, the display's error is small again for a bug behind the aircraft. While its
// maintenance pages are open the display's heading stands still, so the sensor's is used.
static void CorrectHeadingError(double& error, const PilotSettingsRecord& pilot)
{
    constexpr double largest = 13.85 / 0.55; // degrees, the end of the range in ReceiveAnalog
    const AhrsBlock& sensor = *SharedData.GSNVAHRS;
    if (sensor.recoverableFault || sensor.headingDeg < 0 || sensor.headingDeg > 360)
        return;
    const double turn = TurnTo(pilot.headingBug + systemSetup.GetHeadingOffset(), sensor.headingDeg);
    if (std::abs(turn) > 90)
        error = std::copysign(largest, turn);
}

// The VHF receiver adds the error to the same heading, and needs the exact course.
static void CorrectCourseError(double& error, const PilotSettingsRecord& pilot, double shownHeading)
{
    const float courses[] = { pilot.gps1Course, pilot.gps2Course, pilot.vhf1Course, pilot.vhf2Course };
    if (pilot.cdiSource >= 0 && pilot.cdiSource < int(std::size(courses)))
        error = TurnTo(courses[pilot.cdiSource], shownHeading);
}

void CSHWPFD::PublishReceived()
{
    static_cast<PfdDisplayValues&>(published) = received;
    const PilotSettingsRecord pilot = host.GetPilotSettings();
    const auto* shown = std::ranges::find(received.magneticHeading, statusNormal, &StatusDouble::status);
    if (pilot.valid == 1 && shown != received.magneticHeading.end()) {
        CorrectHeadingError(published.headingError, pilot);
        CorrectCourseError(published.courseError, pilot, shown->value);
    }
    published.fastErectRequest = std::exchange(fastErectRequested, false);
    published.serialOutputLength = std::exchange(serialOutputLength, 0);
    std::copy_n(serialOutput.begin(), published.serialOutputLength, published.serialOutput.begin());
}

// A window out of a snapshot may be any window of this run. The bezel writes the true one later in the frame.
void CSHWPFD::ShareGlass(bool isWindowStale)
{
    if (!isWindowStale)
        inputs.displayWindow = channel.displayWindow;
    inputs.blankScreen = SharedData.GIOS->IsMalfunction(blankScreenMalfunction);
    channel.blank = started && inputs.blankScreen;
    channel.displayScale = started && !inputs.blankScreen ? inputs.displayScale : 0;
}

bool CSHWPFD::Run(RtxMode mode, double dt)
{
    if (mode == RtxMode::Initialise)
        Start(dt);
    if (mode == RtxMode::Step && started) {
        SendBezelKeys();
        if (TakeSetupFailure())
            ShowError(
                "The flight display's options could not be saved, and count only until the trainer ends. "
                "Its folder, data/display, must be writable.");
    }
    if (mode == RtxMode::Shutdown)
        Stop();
    return CopyOutputs();
}

// A new data folder begins with the setup file that is delivered beside the display's pictures.
static void PrepareDataFolder(const std::string& folder, const std::string& delivered)
{
    const std::string setup = "\\PfdSystemSetup.bin";
    if (CreateFolderPath(folder))
        CopyFileA((delivered + setup).c_str(), (folder + setup).c_str(), TRUE);
}

// A host that fails to start has said so itself; the link then only finds no data.
bool CSHWPFD::Start(double dt)
{
    if (inputs.disabled || started)
        return true;
    PrepareDataFolder(inputs.dataFolder, inputs.graphicsFolder);
    host.Start(inputs.dataFolder.c_str(), inputs.graphicsFolder.c_str());
    started = true;
    static_cast<PfdDisplayValues&>(published) = received = {};

    worker.Start(dt, [this] { WorkerMain(); });
    return true;
}

bool CSHWPFD::Stop()
{
    if (!std::exchange(started, false))
        return true;
    worker.Stop();
    host.Stop();
    return true;
}

bool CSHWPFD::CopyOutputs()
{
    published.keys = channel.keys;
    published.leftKnob = channel.leftKnob;
    published.leftKnobPushed = channel.leftKnobPushed;
    published.rightKnob = channel.rightKnob;
    published.rightKnobPushed = channel.rightKnobPushed;
    published.bright = channel.bright;
    published.dim = channel.dim;
    return true;
}

void CSHWPFD::WorkerMain()
{
    Lock();
    const HWND window = inputs.blankScreen ? nullptr : inputs.displayWindow;
    Tick();
    Unlock();
    host.Reposition(window);
}

void CSHWPFD::Tick()
{
    SendTelegrams();
    SendEngineLines();
    SendGpsWords(0, 1);
    SendGpsWords(1, 2);
    SendVhfNavWords(0, 1);
    SendVhfNavWords(1, 2);
    SendFlightDirectorCommands();
    SendAutopilotDiscretes();
    host.Flush();

    tickCount++;
    const PfdDisplayValues before = received;
    ReceiveFrames();
    WatchLink();
    if (ticksToKeepRestored > 0) {
        ticksToKeepRestored--;
        received = before;
    }
}

static void SnapRecord(SnapFields& fields, PilotSettingsRecord& pilot)
{
    fields(pilot.gps1Course, pilot.gps2Course, pilot.vhf1Course, pilot.vhf2Course, pilot.altitudeBug,
        pilot.baroUnits, pilot.bearing2Source, pilot.baroSetting, pilot.viewMode, pilot.headingBug,
        pilot.valid, pilot.mapRange, pilot.cdiSource, pilot.bearing1Source, pilot.vsiBug);
}

// Row by row from above, the left key before the right one.
static void SnapKeys(SnapFields& fields, std::array<bool, 8>& keys)
{
    for (size_t row = 0; row < 4; row++)
        fields(keys[row], keys[row + 4]);
}

void CSHWPFD::Snap(SnapFields& fields)
{
    PfdLinkBlock& p = published;
    auto& discrete = p.autopilotDiscretes;
    fields(discrete[noAltitudeCapture], discrete[sensorsValid], p.bright, p.dim, discrete[lateralInvalid],
        discrete[localizerSelected]);
    SnapKeys(fields, p.keys);
    fields(p.leftKnobPushed, discrete[displayAlive], p.rightKnobPushed, discrete[verticalInvalid],
        p.selectedCourseMode);
    fields(p.verticalSpeedReference, p.courseError, p.headingError, p.lateralDeviation, p.verticalDeviation);
    fields(p.leftKnob, p.rightKnob);
    fields(p.selectedCourse, p.rollSteering, p.pressureAltitude, p.totalAirTemperature, p.magneticHeading,
        p.groundSpeed);

    // Restored settings go to the display with the next frame, so those of an undone restore never show.
    if (!isRestored)
        restoredSettings = host.GetPilotSettings();
    fields(restoredSettings);

    SnapKeys(fields, lastSent.keys);
    fields(lastSent.leftKnobPushed);
    fields.Unused(1);
    fields(lastSent.rightKnobPushed, lastSent.leftKnob, lastSent.rightKnob);
    if (!fields.Reading())
        return;

    if (SharedData.GIOS->isGroundReset) // the maintenance pages may have chosen another unit since the start
        restoredSettings.baroUnits = unitOfSetup;

    // For a moment the display still sends its old references, which would end a restored altitude hold.
    isRestored = true;
    Lock();
    received = published;
    ticksToKeepRestored = 5;
    Unlock();
}
