// Loads the aircraft's performance tables.
#pragma once

#include "kest/blocks/slfi.h"
#include "kest/components/tables/lfitable.h"
#include "kest/main/core/crtx.h"

#include <array>

class CSLFI : public CRtx {
public:
    using CRtx::CRtx;
    bool Run(RtxMode mode, double dt) override;

    SlfiInterface published;

private:
    void Load();
    void Stop();

    LFI_TABLE performance;
    std::array<LFI_TABLE, 7> tables;
};
