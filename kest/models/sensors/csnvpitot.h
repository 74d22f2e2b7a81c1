// The pitot-static system: two probes, and one static port that works.
#pragma once

#include "kest/blocks/snvpitot.h"
#include "kest/main/core/csnapmodule.h"

class CSNVPITOT : public CSnapModule {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    PitotBlock published;

private:
    double staticPressure = 0, dynamicPressure = 0; // Pa
};
