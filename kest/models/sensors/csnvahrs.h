// The attitude and heading reference: counts down after power-up, aligns, then passes the aircraft's attitude
// on, unless the instructor has failed it.
#pragma once

#include "kest/blocks/snvahrs.h"
#include "kest/components/elements/integrators.h"
#include "kest/main/core/csnapmodule.h"

#include <array>
#include <vector>

class CSNVAHRS : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    AhrsBlock published;

private:
    void Init();
    void Step();
    void Align();
    void UpdateStatus();
    void Recover();
    bool IsAligned() const;
    void Output();
    void Resume();

    // In the order of PreRun's names.
    enum Malfunction { recoverable, nonRecoverable, warmStart, headingFailure, malfunctionCount };

    struct Inputs {
        std::array<bool, malfunctionCount> failed {};
        bool resetRequest = false; // from the flight display
        bool onGround = true;
        double pitch = 0, roll = 0, heading = 0, trueHeading = 0, verticalSpeed = 0, casRate = 0;
        double baroAltitude = 0;
    } in;

    double dt = 0.1;
    std::vector<int> malfunctions = std::vector(malfunctionCount, -1); // their places in the table

    int16_t attitudeMode = 0, headingMode = 0; // 0, or 2 once aligned
    bool aligning = false;
    bool rollInvalid = false;
    bool attitudeRestored = false, recoveryArmed = false; // a fault is over; the pilot's reset lets it end
    bool resetRequestPrevious = false;
    double powerUpElapsed = 0, alignElapsed = 0, powerUpRemaining = 0; // seconds; the last runs down
    int32_t alignStatus = 0;
    double roll = noValue, heading = noValue;
    Derivative turnRate;
};
