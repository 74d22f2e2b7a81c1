// What the station takes from the other modules before each frame.
#include "kest/blocks/app.h"
#include "kest/blocks/ibs.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/ndb.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/screenselector.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/snap.h"
#include "kest/blocks/snvadc.h"
#include "kest/blocks/snvahrs.h"
#include "kest/ios/core/cios.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/navdb/nearest.h"

static void CopyWindows(IOSInputs& in, const IOSConfiguration& config)
{
    const AppInterface& app = *SharedData.GAPP;
    auto isPressed = [&](int key) { return key > 0 && app.functionKeys[key - 1]; };
    in.helpKey = isPressed(1);
    in.doorCodeKey = isPressed(config.doorCodeKey);
    in.systemResetCodeKey = isPressed(config.systemResetCodeKey);
    in.mainWindow = app.mainWindow;
    in.hostWindow = GetParent(in.mainWindow);
    in.windowSize = { app.windowWidth, app.windowHeight };
    in.layoutSize = { panelSystem.screenWidth, panelSystem.screenHeight };
    for (const VARE_CONFIG* layouts : { panelSystem.ownConfig, panelSystem.config }) { // the latter wins
        if (layouts && !layouts->currentName.empty())
            in.layoutName = &layouts->currentName;
    }

    const CIBSInterface& panels = *SharedData.GIBS;
    in.mouse = panels.mouse;
    in.mouseWindow = panels.mouseWindow;
    in.mouseKind = panels.mouseKind;
    in.mouseSource = panels.mouseSource;

    in.editorOpen = SharedData.GLAYOUT->editorOpen;
    in.editing = SharedData.GLAYOUT->editing;
    const ScreenSelectorInterface& selector = *SharedData.GSCREENSELECTOR;
    in.selectorOffset = { selector.offsetX, selector.offsetY };
    in.selectorActive = selector.active;
}

static void CopyWeights(IOSInputs& in, const IOSConfiguration& config)
{
    const EnvOutput& env = *SharedData.GSENV;
    const double weight = config.weightFactor, fuel = config.items.fuelWeight.factor;
    in.grossWeight
        = { env.grossWeight * weight, env.minimumGrossWeight * weight, env.maximumGrossWeight * weight };
    in.zeroFuelWeight = { env.zeroFuelWeight * weight, env.minimumZeroFuelWeight * weight,
        env.maximumZeroFuelWeight * weight };
    in.fuelWeight = { env.fuelWeight * fuel, env.minimumFuelWeight * fuel, env.maximumFuelWeight * fuel };
    in.fuelPounds = env.fuelWeight;
    for (size_t i = 0; i < config.fuelTanks.size(); i++)
        in.tankQuantities[i] = env.tankQuantities[i] * fuel;
}

static void CopyFlight(IOSInputs& in, const IOSInterface& published)
{
    const EnvOutput& env = *SharedData.GSENV;
    in.latitude = env.latitude;
    in.longitude = env.longitude;
    in.onGround = env.onGround;
    in.altitude = env.altitude;
    in.heightAboveGround = env.heightAboveGround;
    in.airborne = env.heightAboveGround > 10;
    if (env.onGround)
        in.fieldElevation = env.groundElevation;
    else if (!published.runwayIdent.empty())
        in.fieldElevation = published.runwayElevation;

    in.indicatedAltitude = SharedData.GSNVADC->baroAltitude1Ft;
    in.airspeed = SharedData.GSAERO->cas;
    in.mach = SharedData.GSAERO->mach;
    in.heading = SharedData.GSAERO->magneticHeading;
    in.attitudeFault = SharedData.GSNVAHRS->recoverableFault;
    // An aircraft that was moved into the air has a running engine.
    in.engineHasRun |= in.engineRunning || published.quickEngineStart || in.airborne;
    in.engineRunning = in.engineHasRun;
    in.allDoorsOpen = published.allDoorsOpen;

    const ControlHeadBlock& head = *SharedData.GSHWCONTROL;
    in.nextWaypoint = { head.legPointValid != 0, head.legPointLatitude, head.legPointLongitude,
        head.legPointTrack, head.legPointAltitude, head.legPointAirspeed };
    in.speedTarget = head.speedTarget;

    in.airport = NDBnearestAirport(in.latitude, in.longitude);
    in.isAirportCertain
        = SharedData.GNDB->searchState != ndbSearchNeeded; // during a search the old list is good
}

static void CopyLesson(IOSInputs& in)
{
    const LessonInterface& from = *SharedData.GLPN;
    auto& lesson = in.lesson;
    lesson.running = from.running;
    lesson.isAwaited = from.isAwaited;
    lesson.isMenu = from.isMenu;
    lesson.paused = from.running && from.waitingForContinue;
    lesson.helpOffered = from.helpOffered;
    lesson.canRepeat = from.repeatAvailable;
    lesson.canSkip = from.skipAvailable;
    lesson.canReplay = from.replayAvailable;

    lesson.controlsFlight = from.flightActionRequest;
    lesson.freeze = from.freeze;
    lesson.acceleration = from.acceleration;
    lesson.groundReset = from.groundReset;
    lesson.irsAlign = from.irsAlign;
    lesson.takeoff = from.takeoff;

    lesson.restoresPanels = from.restoreLayout;
    lesson.locksToolbar = from.lockRequest;
    lesson.lockFreeze = from.lockFreeze;
    lesson.lockAcceleration = from.lockAcceleration;
}

void CIOS::CopyInputs()
{
    keys.NextFrame();
    CopyWindows(inputs, config);
    CopyWeights(inputs, config);
    CopyFlight(inputs, published);
    CopyLesson(inputs);
    const LessonInterface& lesson = *SharedData.GLPN;
    if (!lesson.lockedHotspots.empty())
        toolbar.lessonLocks = lesson.lockedHotspots;
    if (!lesson.keptFlight.empty())
        runways.FollowSave(lesson.keptFlight);
    inputs.restoreDone = SharedData.GSNAP->restoreDone;
    inputs.saveDone = SharedData.GSNAP->saveDone;
    inputs.restoreKeptPanels = SharedData.GSNAP->restoreSimulationOnly;
}
