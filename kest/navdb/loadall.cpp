#include "kest/navdb/loadall.h"

#include "kest/components/warning.h"
#include "kest/navdb/config.h"
#include "kest/navdb/load/loaders.h"
#include "kest/navdb/magvar.h"
#include "kest/navdb/nearest.h"
#include "kest/navdb/radius.h"
#include "kest/navdb/settings.h"

#include <ranges>

struct DatabaseFile {
    unsigned bit; // in the load mask
    const char* name;
    NdbLoaded (*load)(const char* fileName);
    const char* contents = nullptr; // of a file that only an extended database has
};

// In the order of loading: a file comes after those that its records refer to.
static const DatabaseFile files[] = {
    { 0x1, "aprt.ndb", NDBloadAirports },
    { 0x2, "aprtnm.ndb", NDBloadAirportNames },
    { 0x4, "gate.ndb", NDBloadGates },
    { 0x8, "rwy.ndb", NDBloadRunways },
    { 0x10, "vhf.ndb", NDBloadVhf },
    { 0x20, "vhfnm.ndb", NDBloadVhfNames },
    { 0x40, "adf.ndb", NDBloadAdf },
    { 0x80, "adfnm.ndb", NDBloadAdfNames },
    { 0x100, "wpt.ndb", NDBloadWaypoints },
    { 0x200, "ils.ndb", NDBloadIls },
    { 0x400, "awy.ndb", NDBloadAirways },
    { 0x800, "sid.ndb", [](const char* name) { return NDBloadProcedures(name, "SID"); } },
    { 0x1000, "star.ndb", [](const char* name) { return NDBloadProcedures(name, "STR"); } },
    { 0x2000, "appr.ndb", [](const char* name) { return NDBloadProcedures(name, "APP"); } },
    { 0x4000, "hold.ndb", NDBloadHolds },
    { 0x8000, "crte.ndb", NDBloadCompanyRoutes },
    { 0x10000, "mrkr.ndb", NDBloadMarkers },
    { 0x40000, "firuir.ndb", nullptr, "FIR UIR" },
    { 0x80000, "restaspc.ndb", nullptr, "Restrictive Airspace" },
    { 0x100000, "contaspc.ndb", nullptr, "Controlled Airspace" },
    { 0x200000, "enrtecomm.ndb", nullptr, "Enroute Comm." },
    { 0x400000, "aprtcomm.ndb", nullptr, "Airport Comm." },
};
constexpr unsigned magVarBit = 0x20000;

static bool Load(const DatabaseFile& file)
{
    if (file.load)
        return file.load(file.name) != ndbFailed;
    ShowError("Cannot load %s records without NDB Extended Data Flag Set.", file.contents);
    return false;
}

static bool LoadFolder(const std::string& folder)
{
    NDBfreeAll();
    ndbSettings.folder = folder;
    ndbConfig = {};
    NDBreadConfig();

    auto isWanted = [](const DatabaseFile& file) { return ndbSettings.loadMask & file.bit; };
    bool loaded = std::ranges::all_of(files | std::views::filter(isWanted), Load);
    if (ndbSettings.loadMask & magVarBit)
        NDBloadMagVar("magvar.ndb"); // a database without it is loaded all the same
    return loaded;
}

bool NDBloadAll(std::string folder)
{
    NDBinit(ndbStandardFiles);
    if (ndbSettings.homeFolder.empty())
        ndbSettings.homeFolder = ndbSettings.folder;
    ndbSettings.previousFolder = ndbSettings.folder;
    if (LoadFolder(folder))
        return true;
    LoadFolder(ndbSettings.previousFolder);
    return false;
}

bool NDBloadAll(const char* folder)
{
    if (folder)
        return NDBloadAll(std::string(folder));
    NDBinit(ndbStandardFiles);
    NDBfreeAll();
    return true;
}

void NDBloadAvailable()
{
    for (const DatabaseFile& file : files) {
        if (file.bit & ndbStandardFiles)
            Load(file);
    }
}

void NDBfreeAll()
{
    NDBclearNearest();
    NDBfreeRadiusSlots();
    NDBfreeMagVar();
    NDBclearStore();
}

// An estimate by fixed sizes in bytes, whatever the records take in memory or in the binary files.
static size_t SizeOf(const NdbArray<NdbProcedure>& procedures)
{
    size_t bytes = procedures.size() * 23;
    for (const NdbProcedure& procedure : procedures) {
        for (const NdbTransition& transition : procedure.transitions)
            bytes += 30 + transition.fixes.size() * 54;
    }
    return bytes;
}

static size_t SizeOf(const NdbAirport& airport)
{
    return 105 + airport.gates.size() * 21 + airport.runways.size() * 44 + airport.ils.size() * 68
        + airport.terminalWaypoints.size() * 30 + SizeOf(airport.sids) + SizeOf(airport.stars)
        + SizeOf(airport.approaches);
}

double NDBmemoryUsage()
{
    size_t bytes = 0;
    for (int i = 0; i < ndbBuckets; i++) {
        for (const NdbAirport& airport : ndb.airports[i])
            bytes += SizeOf(airport);
        for (const NdbAirway& airway : ndb.airways[i])
            bytes += 22 + airway.fixes.size() * 4;
        bytes += ndb.adfs[i].size() * 39 + ndb.vhfs[i].size() * 60 + ndb.waypoints[i].size() * 30
            + ndb.holds[i].size() * 21;
    }
    for (const NdbMarkerGroup& group : ndb.markerGroups)
        bytes += 12 + group.markers.size() * 27;
    double megabytes = bytes / 1e6;
    ShowError("The NDB memory usage with the current database is: %f MB.", megabytes);
    return megabytes;
}
