// The aircraft's performance: tables, filled by CSLFI, and figures, filled by CSENV, both while the modules
// are being initialised. Everybody else only reads.
#pragma once

#include "kest/components/tables/lfi.h"

struct PerfDataRecord {
    // Altitudes in ft, fuel flows in lb/h. Any table may be missing; a look-up then answers 0.
    const LFI4D* ac_perf = nullptr; // Mach by fuel flow of all engines, vertical speed (ft/min) and altitude
    const LFI* lfi_cla = nullptr; // lift coefficient by angle of attack and flap fraction
    const LFI* vs = nullptr; // stall speed (kt) by flap angle and gross weight (1000 lb)
    const LFI* n1_tla = nullptr; // thrust lever (0 to 100) by N1 and altitude
    const LFI* max_n1 = nullptr; // by altitude
    const LFI* idle_n1 = nullptr; // by altitude
    const LFI* idle_n1_mach = nullptr; // by Mach and altitude
    const LFI* epr_ff = nullptr; // N1 by fuel flow of an engine and altitude
    const LFI* ff_epr_corr = nullptr; // corrected to standard conditions
    const LFI* epr_ff_corr = nullptr;

    int engineCount = 0;
    double wingArea = 0; // m2
};

extern PerfDataRecord PerfData;
