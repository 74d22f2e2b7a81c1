// The air-data computer: altitudes, speeds and temperatures from the pressures of the pitot-static system.
#pragma once

#include "kest/blocks/snvadc.h"
#include "kest/main/core/csnapmodule.h"

class CSNVADC : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    AdcBlock published;

private:
    // What the air at the static port is like.
    struct Air {
        double kelvin, soundSpeed, density; // m/s, kg/m3
    };
    void Init();
    void Step();
    void Altitudes(const Air& air);
    void VerticalSpeed();
    void Airspeeds(const Air& air);
    void SpeedLimit();
    void Temperatures();

    struct Inputs {
        bool failed = false;
        bool frozen = false;
        double totalPressure = 0, staticPressure = 0, seaLevelPressure = 0; // Pa
        double seaLevelSoundSpeed = 0; // m/s
        bool onGround = true;
        double altitudeFt = 0, totalAirTemp = 0, staticAirTemp = 0;
        double modelTasKt = 0, modelMach = 0, modelCasKt = 0, modelAngleOfAttack = 0;
    } in;

    double dt = 0.1;
    int failure = -1; // in the table of malfunctions
    AdcBlock working; // published unless the computer has failed
    float previousAltitudeFt = noData;
};
