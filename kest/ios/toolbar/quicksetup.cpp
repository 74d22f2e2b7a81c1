#include "kest/ios/toolbar/quicksetup.h"

#include "kest/ios/core/cios.h"

#include <utility>

// Faces of the key. Each has another one for the time that the pointer is over it; see ShowStage.
enum {
    faceStart,
    facePushBack,
    faceTaxi,
    faceReady,
    faceTakeOff,
    faceTakeOffLit,
    faceLanding,
    faceReadyLit = 12
};
enum { runwayFace, runwayFaceLit, runwayFaceHover }; // on the toolbar for a start on the runway

constexpr double standstill = 0.01, rolling = 0.1; // kt

void QuickSetup::Start()
{
    stage = stageStartEngine;
    shownStage = -1;
    restartRequested = pushedBack = onRunway = takingOff = false;
}

void QuickSetup::UpdateQuickSetup()
{
    // A runway that was chosen after the snapshot was taken would start a take-off.
    if (inputs.restoreDone)
        runways.result = config.CONFIGURATION == startOnRunway && takingOff ? runwayChosen : runwayUndecided;
    if (std::exchange(restartRequested, false) || !inputs.engineRunning)
        Restart();
    else
        Advance();
    const bool startsAtStand = config.CONFIGURATION == startAtStand;
    if (!startsAtStand && stage < stageTakeOff && stage != stagePushBack) { // one click does the rest
        stage = stageTakeOff;
        runways.result = runwayUndecided;
    }
    services.FollowStage();

    IOSControl& key = controls.engineStart;
    onRunway = takingOff = false;
    key.SetEnabled(startsAtStand || stage < stageLanding);
    key.SetFlash(0);
    if (stage != shownStage)
        ShowStage();

    switch (stage) {
    case stageStartEngine:
        key.SetValue(faceStart);
        runways.result = runwayUndecided;
        if (key.IsPressed())
            countdown.engineStart = engineStartFrames;
        break;
    case stagePushBack:
        OfferPushBack();
        break;
    case stageTaxi:
        OfferRunway();
        break;
    case stageReady:
        key.SetValue(faceReady);
        key.SetFlash(config.READYFORTAKEOFFFLASH ? faceReadyLit : 0);
        onRunway = true;
        break;
    case stageTakeOff:
        if (!startsAtStand) {
            OfferTakeOffFromRest();
            break;
        }
        key.SetValue(faceTakeOff);
        key.SetFlash(faceTakeOffLit);
        takingOff = true;
        break;
    case stageLanding:
    case stageInFlight:
        OfferLandingRunway();
        break;
    }
}

void QuickSetup::Restart()
{
    stage = config.ACPUSHBACK == pushBackBeforeStart && !pushedBack ? stagePushBack : stageStartEngine;
}

void QuickSetup::Advance()
{
    const bool isStanding = inputs.onGround && inputs.airspeed < standstill;
    switch (stage) {
    case stageStartEngine:
        if (!inputs.onGround)
            stage = stageInFlight;
        else
            stage = config.ACPUSHBACK == pushBackAfterStart ? stagePushBack : stageTaxi;
        break;
    case stagePushBack:
        if (pushedBack && config.ACPUSHBACK)
            stage = config.ACPUSHBACK == pushBackBeforeStart ? stageStartEngine : stageTaxi;
        break;
    case stageTaxi:
        if (onRunway)
            stage = stageReady;
        else if (!inputs.onGround)
            stage = inputs.airborne ? stageInFlight : stageTakeOff;
        break;
    case stageReady:
        if (inputs.airspeed <= rolling)
            break;
        if (config.RUNWAYSNAP)
            ios.RequestSave(config.PATH_TMP, takeOffFile);
        stage = stageTakeOff;
        break;
    case stageTakeOff:
        if (!inputs.onGround && inputs.airborne)
            stage = stageInFlight;
        else if (isStanding && config.CONFIGURATION == startAtStand)
            stage = stageReady;
        break;
    case stageLanding:
        break;
    case stageInFlight:
        if (!isStanding)
            break;
        stage = stageTakeOff;
        runways.result = runwayUndecided;
        runways.approachFieldsFilled = false;
        break;
    }
}

void QuickSetup::ShowStage()
{
    IOSControl& key = controls.engineStart;
    auto show = [&](int face, int underPointer, const char* tip) {
        key.ShowState(face, underPointer);
        toolbar.SetToolbarTip(toolbarPanel.Name(), "TBSTEN", tip);
    };
    const bool startsAtStand = config.CONFIGURATION == startAtStand;
    const char* takeOff = inputs.onGround ? "Take Off" : "Taking Off";
    shownStage = stage;
    if (stage == stageStartEngine)
        show(faceStart, 7, "Start Engine");
    else if (stage == stagePushBack)
        show(facePushBack, 8, "Push Back");
    else if (stage == stageTaxi)
        show(faceTaxi, 10, "Taxi Runway");
    else if (stage == stageReady)
        show(faceTaxi, 100, "Ready for Takeoff"); // neither face is seen: the key shows faceReady at once
    else if (stage == stageTakeOff)
        startsAtStand ? show(faceReady, 9, takeOff) : show(runwayFace, runwayFaceHover, takeOff);
    else if (stage > stageTakeOff && startsAtStand)
        show(faceLanding, 11, "Landing Runway");
    else if (stage > stageTakeOff)
        toolbar.SetToolbarTip(toolbarPanel.Name(), "TBSTEN", "In Flight");
}

void QuickSetup::OfferPushBack()
{
    controls.engineStart.SetValue(facePushBack);
    if (!controls.engineStart.IsPressed())
        return;
    pushedBack = true;
    services.Withdraw();
    switchPages.CloseAllDoors();
}

void QuickSetup::OfferRunway()
{
    IOSControl& key = controls.engineStart;
    key.SetValue(faceTaxi);
    pushedBack = false;
    if (key.IsPressed()) {
        activeCommand = commandRunway;
        runways.RunwayListDialog(dialogOpen);
    }
    if (activeCommand != commandRunway || tabStrip.Shown())
        return; // the pages look after the list
    if (std::exchange(runways.result, runwayUndecided) == runwayChosen)
        stage = stageReady;
    runways.RunwayListDialog(dialogFrame);
    if (countdown.reposition > 0)
        stage = stageReady;
}

// One click starts the engine and asks for the runway; its choice releases the brakes.
void QuickSetup::OfferTakeOffFromRest()
{
    IOSControl& key = controls.engineStart;
    if (inputs.engineRunning)
        pushedBack = false; // the next flight begins with a push-back again
    if (key.IsPressed() && inputs.airspeed < standstill) {
        runways.RunwayListDialog(dialogOpen);
        countdown.engineStart = engineStartFrames;
        onRunway = true;
    }
    takingOff = runways.result == runwayChosen;
    if (!takingOff)
        runways.result = runwayUndecided;
    key.SetValue(runwayFace);
    key.SetFlash(inputs.airspeed > 0 ? runwayFaceLit : 0);
}

void QuickSetup::OfferLandingRunway()
{
    IOSControl& key = controls.engineStart;
    if (config.CONFIGURATION == startAtStand)
        key.SetValue(faceLanding);
    if (key.IsPressed())
        ios.ExecuteCommand(commandLandingRunway);
    if (activeCommand != commandLandingRunway || tabStrip.Shown())
        return;
    if (runwayPanel.Shown())
        runways.RunwayListDialog(dialogFrame);
    else
        dialogs.LandingRunwayDialog(dialogFrame);
}
