// One key walks the aircraft through a training flight, from the engine's start to the landing runway.
#pragma once

#include "kest/ios/core/stationpart.h"

enum FlightStage : int32_t { // kept by snapshots
    stageStartEngine,
    stagePushBack,
    stageTaxi,
    stageReady,
    stageTakeOff,
    stageLanding,
    stageInFlight,
};

constexpr int engineStartFrames = 70; // of the request; from the second one on the engine counts as running

class QuickSetup : StationPart<UsesControls, UsesCountdowns, UsesCommand, AsksDialogs, AsksRunways,
                       AsksSwitchPages, AsksToolbar, AsksServices, AsksStation> {
public:
    using StationPart::StationPart;

    void Start();
    void UpdateQuickSetup();

    FlightStage stage = stageStartEngine;
    bool restartRequested = false; // for the next frame
    bool pushedBack = false;
    bool onRunway = false, takingOff = false; // published

private:
    void Advance();
    void Restart();
    void ShowStage();
    void OfferPushBack();
    void OfferRunway();
    void OfferTakeOffFromRest();
    void OfferLandingRunway();

    int shownStage = -1;
};
