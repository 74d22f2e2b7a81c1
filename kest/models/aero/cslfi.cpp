#include "kest/models/aero/cslfi.h"

#include "kest/components/warning.h"
#include "kest/models/aero/perfdata.h"
#include "kest/models/aero/perfdefaults.h"

PerfDataRecord PerfData;

constexpr const char* fileName = "aero.csv"; // on the search path of the tables

struct Source {
    const LFI* PerfDataRecord::*handle;
    const char* nameInFile; // null: always the standard one
    const std::span<const float>& standard;
    const char* title;
};

static const std::span<const float> none;

static const Source sources[] = {
    { &PerfDataRecord::vs, "SENTvs", PerfDefaults::stallSpeeds, "Stall Speeds" },
    { &PerfDataRecord::lfi_cla, "SENTcl_alpha", PerfDefaults::liftCurve, "lfi_cla" },
    { &PerfDataRecord::idle_n1, "SENTidle_n1", PerfDefaults::idleN1, "idle_n1" },
    { &PerfDataRecord::idle_n1_mach, "SENTidle_n1_mach", none, nullptr },
    { &PerfDataRecord::max_n1, "SENTmax_n1", PerfDefaults::maxN1, "max_n1" },
    { &PerfDataRecord::epr_ff, "SENTn1_ff", PerfDefaults::n1ByFuelFlow, "epr_ff" },
    { &PerfDataRecord::n1_tla, nullptr, PerfDefaults::thrustLever, "n1_tla" },
};

void PerfTableFallback(LFI_TABLE& table, std::span<const float> standard, const char* name, bool is4D)
{
    const bool stands
        = is4D ? table.Table4D() || table.LFIinit4D(standard) : table.Table() || table.LFIinit(standard);
    if (!stands)
        ShowWarning("%s did not load", name);
}

bool CSLFI::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Initialise)
        Load();
    if (mode == RtxMode::Shutdown)
        Stop();
    return true;
}

void CSLFI::Load()
{
    performance.Load("AC_PERF", fileName);
    PerfTableFallback(performance, PerfDefaults::performance, "ac_perf ", true);
    PerfData.ac_perf = performance.Table4D();

    for (size_t i = 0; i < tables.size(); i++) {
        const Source& source = sources[i];
        LFI_TABLE& table = tables[i];
        if (source.nameInFile)
            table.Load(source.nameInFile, fileName);
        if (!source.standard.empty())
            PerfTableFallback(table, source.standard, source.title, false);
        PerfData.*source.handle = table.Table();
    }
}

void CSLFI::Stop()
{
    PerfData.ac_perf = nullptr;
    performance.Free();
    for (size_t i = 0; i < tables.size(); i++) {
        PerfData.*sources[i].handle = nullptr;
        tables[i].Free();
    }
}
