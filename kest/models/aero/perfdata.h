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

    // Section ENV of the options. The flight model has limits of its own.
    int engineCount = 0;
    double gearDrag = 0, flapDrag = 0, spoilerDrag = 0;
    double groundDeceleration = 0, maxDeceleration = 0, maxAcceleration = 0; // kt/s
    double maxCas = 0, ceiling = 0, maxPitch = 0;
    double wingArea = 0; // m2
    double maxN1 = 0, idleN1 = 0;
    double minGrossWeight = 0, maxGrossWeight = 0, referenceWeight = 0; // lb
    double fuelFlowOffset = 0, fuelFlowGain = 0;
    double pitchRate = 0, rollRate = 0, pitchGain = 0, rollGain = 0;
    bool initialised = false;
};

extern PerfDataRecord PerfData;
