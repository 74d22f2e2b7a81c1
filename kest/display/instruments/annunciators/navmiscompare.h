#pragma once

#include "kest/display/blocks/hsi.h"
#include "kest/display/blocks/vhfnav.h"
#include "kest/display/instruments/annunciators/crosscheckmonitor.h"

// Compares the two VHF receivers in flight, while both are tuned to one station and one of them is followed.
class NavMiscompareMonitor : public CrosscheckMonitor {
public:
    bool Open() override;
    void Input() override;
    void Update() override;
    void Draw() override;

private:
    // Close to a station the bearings swing, and disagree for that reason alone.
    struct SwingWatch {
        bool IsSwinging(double first, double second);

        uint32_t lastTime = 0; // ms
        double lastFirst = 0, lastSecond = 0;
        bool hasBearings = false, swinging = false;
    };

    bool IsSettling();
    bool AreComparable() const;
    bool BearingsDisagree();
    bool LocalizersDisagree() const;
    bool GlideslopesDisagree() const;

    void DrawGlideslopeWarning();
    void DrawLocalizerWarning();

    HsiClient hsi;
    Adc1Client adc;
    VHFNavClient vhf1 { "PFD_VHF1NavData" }, vhf2 { "PFD_VHF2NavData" };

    static constexpr int tripCycles = 40;
    ComparisonMonitor vor { tripCycles, alarmCycles };
    ComparisonMonitor localizer { tripCycles, alarmCycles }, glideslope { tripCycles, alarmCycles };

    double lastFrequency = 0;
    int settlingLeft = 0; // cycles
    SwingWatch swing;
};
