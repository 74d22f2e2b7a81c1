#pragma once

#include "kest/display/host/task.h"
#include "kest/display/instruments/annunciators/lamppanel.h"
#include "kest/display/instruments/annunciators/textcells.h"

#include <span>

class AnnunciatorTask : public PictureTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override { }

private:
    GpsAnnunciationCell gps;
    MarkerBeaconCell marker;
    AutopilotModeCell modes;
    RadioAltitudeCell radioAltitude;
    AutopilotLampPanel lampPanel;

    AnnunciatorCell* const textCells[4] = { &gps, &marker, &modes, &radioAltitude };
    AnnunciatorCell* const lampCells[1] = { &lampPanel };
    std::span<AnnunciatorCell* const> active;
};

extern AnnunciatorTask annunciatorTask;
