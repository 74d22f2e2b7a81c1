#pragma once

#include "kest/display/devices/navigation/headingwidgets.h"
#include "kest/display/host/task.h"
#include "kest/display/instruments/annunciators/crosscheckset.h"
#include "kest/display/instruments/engine/compactreadout.h"
#include "kest/display/instruments/hsi/airdatabox.h"
#include "kest/display/instruments/hsi/compass.h"
#include "kest/display/instruments/hsi/groundtrack.h"
#include "kest/display/instruments/hsi/magcalreminder.h"
#include "kest/display/instruments/hsi/map.h"
#include "kest/display/instruments/hsi/startupscreen.h"
#include "kest/display/instruments/hsi/turnrate.h"
#include "kest/display/instruments/hsi/wind.h"

#include <optional>

// The lower half of the screen. It reads navClients and publishes the pilot's selections.
class NavDisplayTask : public PictureTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override;

private:
    bool OpenBlocks();
    void LayoutView();
    void FollowCompanion();
    void DrawCard();

    Map map;
    HeadingBug headingBug;
    GroundTrack groundTrack;
    FullRoseCompass fullRose;
    ArcCompass arc;
    AircraftSymbol aircraft;
    Wind wind;
    TurnRate turnRate;
    DigitalHeading digitalHeading;
    AirDataBox airDataBox;
    CompactEngineReadout engineReadout;
    std::optional<CrosscheckMonitorSet> monitors; // from Init on: they measure their texts
    MagCalReminder magCalReminder;
    AhrsStartupScreen startupScreen;
    FastErectPrompt fastErectPrompt;

    bool enlarged = false; // as laid out
    int port = -1; // for commands to the sensor
};

extern NavDisplayTask navDisplayTask;
