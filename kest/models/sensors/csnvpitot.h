// The pitot-static system: two probes, and one static port that works.
#pragma once

#include "kest/blocks/snvpitot.h"
#include "kest/main/core/crtx.h"
#include "kest/main/core/csnapitem.h"

class CSNVPITOT : public CRtx, public CSnapItem {
public:
    explicit CSNVPITOT(const char* name);
    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;

    PitotBlock published;

private:
    double staticPressure = 0, dynamicPressure = 0; // Pa
};
