// Fills the station's published block from controls and countdowns, each frame after the button pass.
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/ios/pages/pagefields.h"
#include "kest/navdb/records.h"

#include <utility>

static bool Pulse(int& frames)
{
    if (frames <= 0)
        return false;
    frames--;
    return true;
}

namespace {

class Publisher : StationPart<UsesPublished, UsesControls, UsesCountdowns, UsesSwitches, UsesHost,
                      AsksDialogs, AsksSwitchPages, AsksQuickSetup, AsksStation> {
public:
    using StationPart::StationPart;

    void Defaults();
    void Everything();

private:
    void Engine();
    void Keys();
    void LessonKeys();
    void LessonWishes();
    void Weights();
    void Reposition();
    void Systems();
    void FlightFreeze();
    void Requests();
    bool TellHost(const IOSControl& key, HostId id) const;
};

void Publisher::Defaults()
{
    SetPressureInHg(published, config.DEFAULT_PRESSURE_INHG);
    published.oatTemperature = LeadingNumber<double>(items.oatTemperature.initial);
    published.oatDeviation = published.oatDeviationRounded = config.DEFAULT_OAT_DEV;
    published.windAltitude = { 0, config.DEFAULT_WIND_ALT_ALT };
    published.windDirection = { config.DEFAULT_WIND_DIR_SUR, config.DEFAULT_WIND_DIR_ALT };
    published.windSpeed = { config.DEFAULT_WIND_SPD_SUR, config.DEFAULT_WIND_SPD_ALT };
    countdown.weather = pulseFrames;

    published.grossWeight = config.WeightInPounds(inputs.grossWeight.now);
    published.zeroFuelWeight = config.WeightInPounds(inputs.zeroFuelWeight.now);
    published.fuelWeight = config.FuelInPounds(inputs.fuelWeight.now);
    countdown.grossWeight = countdown.zeroFuelWeight = countdown.fuelWeight = pulseFrames;
}

void Publisher::Everything()
{
    Engine();
    Keys();
    LessonKeys();
    if (inputs.lesson.controlsFlight)
        LessonWishes();
    Weights();
    Reposition();
    Systems();
    FlightFreeze();
    Requests();
}

// A click on the key is passed on to the host. Answers whether the key is on.
bool Publisher::TellHost(const IOSControl& key, HostId id) const
{
    if (key.IsPressed())
        host.CallHostSetState(id, key.IsOn());
    return key.IsOn();
}

void Publisher::Engine()
{
    if (controls.quickEngineStart.IsPressed() && countdown.engineStart == 0) {
        countdown.engineStart = engineStartFrames;
        TellHost(controls.quickEngineStart, hostIdQuickEngineStart);
    }
    published.quickEngineStart = Pulse(countdown.engineStart);

    published.engineStartLatch |= controls.engineStart.IsPressed() && quickSetup.stage == stageReady;
    published.takeoffStarted = quickSetup.takingOff;
    published.readyForTakeoff = quickSetup.onRunway;
    published.toga = controls.toga.IsOn();
}

void Publisher::Keys()
{
    published.accelerating = controls.timesTen.IsOn() || controls.timesThree.IsOn();
    if (!published.accelerating)
        published.accelerationFactor = 0;

    published.totalFreeze = TellHost(controls.totalFreeze, hostIdPositionFreeze);
    published.positionFreeze = TellHost(controls.positionFreeze, hostIdPositionFreeze);
    published.altitudeFreeze = TellHost(controls.altitudeFreeze, hostIdAltitudeFreeze);
    published.fuelFreeze = TellHost(controls.fuelFreeze, hostIdFuelFreeze);

    published.previousWaypoint = controls.previousWaypoint.IsOn();
    published.nextWaypoint = controls.nextWaypoint.IsOn();
    published.groundReset = controls.groundReset.IsOn();
    if (config.CONFIGURATION == startOnRunway)
        controls.groundReset.SetState(0); // on for this frame only: its dialog has switched it on
    published.irsAlign = TellHost(controls.irsAlign, hostIdIrsAlign);
    published.apuStart = TellHost(controls.apuStart, hostIdApuStart);
    published.tooltips = controls.tooltips.GetState() != 0;
}

void Publisher::LessonKeys()
{
    published.lessonRepeat = controls.repeat.IsOn();
    published.lessonSkip = controls.skip.IsOn();
    published.lessonReplay = controls.replay.IsOn();
    published.lessonFreezeReplay = controls.freePlay.IsOn();

    published.lessonPause = controls.pause.GetState() != 0;
    if (published.lessonPause && inputs.lesson.paused)
        controls.pauseOneShot.SetState(2);
    published.lessonPauseOneShot = controls.pauseOneShot.IsOn();
    controls.pauseOneShot.SetState(0);

    published.lessonHelp = controls.help.IsOn() && config.LESSONHELPAVAILABLE && inputs.lesson.running
        && inputs.lesson.helpOffered;
}

// The lesson works the instructor's keys, so that its wish outlasts the frame.
void Publisher::LessonWishes()
{
    const auto& lesson = inputs.lesson;
    controls.flightFreeze.SetState(lesson.freeze);
    controls.timesTen.SetState(lesson.acceleration);
    controls.timesThree.SetState(0);
    published.accelerating = lesson.acceleration;
    published.accelerationFactor = lesson.acceleration ? 10 : 0;
    published.groundReset = lesson.groundReset;
    published.irsAlign = lesson.irsAlign;

    if (lesson.takeoff && controls.engineStart.GetValue() != 0 && !quickSetup.takingOff)
        quickSetup.takingOff = quickSetup.onRunway = true;
}

// Between entries the block repeats what the aircraft weighs.
void Publisher::Weights()
{
    published.metricUnits = config.kilograms;
    published.fuelWeightSet = Pulse(countdown.fuelWeight);
    published.zeroFuelWeightSet = Pulse(countdown.zeroFuelWeight);
    published.grossWeightSet = Pulse(countdown.grossWeight);
    if (!published.fuelWeightSet) {
        const double shown = inputs.fuelWeight.now;
        published.fuelWeight
            = config.IsFuelInKilograms() ? shown * poundsPerKilogram : config.FuelInPounds(shown);
    }
    if (!published.zeroFuelWeightSet)
        published.zeroFuelWeight = config.WeightInPounds(inputs.zeroFuelWeight.now);
    if (!published.grossWeightSet)
        published.grossWeight = config.WeightInPounds(inputs.grossWeight.now);
}

void Publisher::Reposition()
{
    if (published.nextWaypoint && inputs.nextWaypoint.exists) {
        const auto& next = inputs.nextWaypoint;
        ios.RequestReposition({ next.latitude, next.longitude, next.altitude, next.heading, next.speed });
        published.fuelWeight = inputs.fuelPounds;
        countdown.fuelWeight = pulseFrames;
        controls.flightFreeze.SetEnabled(true);
    }
    published.reposition = Pulse(countdown.reposition);
    if (!published.reposition)
        ios.RequestReposition({}, 0);
    if (published.airportIdent.empty() && inputs.airport)
        published.airportIdent = inputs.airport->ident;
}

void Publisher::Systems()
{
    published.autoFlightControls = switches.autoFlightControls;
    published.ilsAutoTune = switches.ilsAutoTune;
    published.flightControlsOption = switches.malfunctionFlightControls && IsOffered(items.flightControl);
    published.externalAir = switches.externalAir;
    published.externalPower = switches.externalPower;
    published.externalPowerAc = switches.externalPowerAc;
    published.externalPowerDc = switches.externalPowerDc;
    published.aircraftOnJacks = controls.onJacks.IsOn();

    const int doorCount = int(config.doors.size());
    for (int i = 0; i < doorCount; i++)
        published.doorOpen[i] = controls.doors[i].IsOn();
    if (doorCount > 0)
        published.allDoorsOpen
            = std::count(&published.doorOpen[0], &published.doorOpen[0] + doorCount, true) == doorCount;
    if (std::exchange(published.doorCount, doorCount) != doorCount)
        std::ranges::copy(config.doors, published.doors.begin());
    switchPages.RefreshSystemReset();
}

// The flight waits for the instructor's windows, except in the lesson trainer, where they stay open.
void Publisher::FlightFreeze()
{
    const bool isWaiting = tabStrip.Shown() || snapshotPanel.Shown() || browserPanel.Shown()
        || inputs.lesson.paused || switches.dialogFreeze;
    published.flightFreeze = controls.flightFreeze.IsOn() || (isWaiting && !config.VPT);
    if (controls.flightFreeze.IsPressed())
        host.CallHostSetState(hostIdFlightFreeze, published.flightFreeze);
}

void Publisher::Requests()
{
    published.fuelChanged = Pulse(countdown.fuel);
    published.hydraulicsChanged = Pulse(countdown.hydraulics);
    published.weatherChanged = Pulse(countdown.weather);
    published.clockSet = Pulse(countdown.clock);
    published.navigatorToggle = Pulse(countdown.navigator);
    published.airportChanged = Pulse(countdown.airportChanged);
    published.flightPlanSaved = Pulse(countdown.flightPlanSaved);

    published.snapshotLoad = Pulse(countdown.snapshotLoad);
    published.snapshotSave = Pulse(countdown.snapshotSave);
    published.snapshotRestoreFlag
        = switches.groundResetPending || controls.snapRestoreSimulation.GetState() == 1;
    published.isGroundReset = switches.groundResetPending;
    if (published.snapshotLoad) {
        dialogs.defaultAirport.clear(); // the aircraft will be somewhere else
        controls.previousWaypoint.SetEnabled(false);
    }

    published.malfunctionsLoaded = Pulse(countdown.malfunctionsLoaded);
    if (config.VPT || !SimControlPages::PageInUse())
        published.malfunctionChanged = Pulse(countdown.malfunctionChanged);

    published.exitPrompt = Pulse(countdown.exitPrompt);
    published.exitRequest = Pulse(countdown.exit);
    published.exitToParent = published.exitRequest && config.exitMode == exitToMenu;
}

}

void CIOS::PublishState()
{
    Publisher publisher(members);
    if (std::exchange(start.isFirstPublication, false))
        publisher.Defaults();
    publisher.Everything();
}

void CIOS::RequestReposition(const RepositionTarget& target, int frames)
{
    published.repositionLatitude = target.latitude;
    published.repositionLongitude = target.longitude;
    published.repositionAltitude = target.altitude;
    published.repositionHeading = target.heading;
    published.repositionSpeed = target.speed;
    countdown.reposition = frames;
}
