// Loads the aircraft's performance tables.
#pragma once

#include "kest/blocks/slfi.h"
#include "kest/components/tables/lfitable.h"
#include "kest/main/core/crtx.h"

#include <array>

// Fills a table from the array where its file had none, and warns when that fails too.
void PerfTableFallback(LFI_TABLE& table, std::span<const float> standard, const char* name, bool is4D);

class CSLFI : public CRtx {
public:
    using CRtx::CRtx;
    bool Run(RtxMode mode, double dt) override;

    SlfiInterface published;

private:
    void Load();
    void Stop();

    LFI_TABLE performance;
    std::array<LFI_TABLE, 7> tables; // one for each of the sources
};
