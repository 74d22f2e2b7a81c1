// The annunciations of an aircraft with the KFC autopilot and a radio altimeter.
#pragma once

#include "kest/display/instruments/annunciators/annunciatorcell.h"

// Active modes in green, and below them the armed ones in white.
class AutopilotModeCell : public AnnunciatorCell {
public:
    void Layout() override;
    void Draw() override;

private:
    // Green while it is engaged, and red for two seconds after.
    struct Engagement {
        void Draw(bool engaged);

        AnnunciatorLabel label;
        bool wasEngaged = false;
    };

    void DrawRollModes();
    void DrawPitchModes();

    Engagement autopilot, yawDamper;
    AnnunciatorLabel rollActive, rollArmed, pitchActive, pitchArmed;
    AnnunciatorLabel softRide, halfBank, wheelSteering;
};

class GpsAnnunciationCell : public AnnunciatorCell {
public:
    void Layout() override;
    void Draw() override;
    void DrawBackground() override;

private:
    void DrawAnnunciations(int32_t shown);
    void DrawScale();

    AnnunciatorLabel mode, scale, waypoint, message, deadReckoning;
};

class MarkerBeaconCell : public AnnunciatorCell {
public:
    void Layout() override;
    void Draw() override;

private:
    AnnunciatorLabel marker;
};

class RadioAltitudeCell : public AnnunciatorCell {
public:
    void Layout() override;
    void Draw() override;
    void DrawBackground() override;

private:
    void SetHeight(double feet);
    void SetStyle(bool below, bool near);

    AnnunciatorLabel heightName, height, heightUnit, minimumsName, minimumsValue, minimumsUnit;
};
