#include "kest/navdb/cndb.h"

#include "kest/blocks/ios.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/snap.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"
#include "kest/navdb/config.h"
#include "kest/navdb/loadall.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/navref.h"
#include "kest/navdb/nearest.h"

#include <cmath>

static CNDB* instance;

CNDB::CNDB(const char* name)
    : CSnapModule(name)
{
    instance = this;
    NDBjoinSnapshots();
}

void CNDB::PreRun()
{
    searchLatitude = SharedData.GSENV->latitude;
    searchLongitude = SharedData.GSENV->longitude;

    const IOSInterface& ios = *SharedData.GIOS;
    bool hasLatitude = ios.reposition && std::fabs(ios.repositionLatitude) <= 90;
    bool hasLongitude = ios.reposition && std::fabs(ios.repositionLongitude) <= 180;
    if (hasLatitude)
        searchLatitude = ios.repositionLatitude;
    if (hasLongitude)
        searchLongitude = ios.repositionLongitude;
    searchAtOnce = hasLatitude || hasLongitude || ios.groundReset || SharedData.GSNAP->restoreDone;
}

static void CopyIdent()
{
    constexpr size_t longest = 14;
    SimSettings.loadedDatabase = ndbConfig.ident;
    SimSettings.NDB_ID = ndbConfig.ident.substr(0, longest);
    SimSettings.NDB_DATE1 = ndbConfig.cycle1Date.substr(0, longest);
    SimSettings.NDB_DATE2 = ndbConfig.cycle2Date.substr(0, longest);
}

void CNDB::Load()
{
    ndbSearchOptions = {
        .airports = 40,
        .vhfs = 40,
        .waypoints = 40,
        .adfs = 40,
        .withoutLocalizerStations = true,
        .withoutTerminalWaypoints = true,
        .withoutMarkerNames = true,
    };
    NDBfreeAll();
    NDBloadAvailable();
    if (ndbConfig.wasRead)
        CopyIdent();
    published.searchState = NDBnearest(SimSettings.DEFAULT_LAT, SimSettings.DEFAULT_LON, true);
    published.forcedSearchCountdown = 0;
}

static void Mark(NdbFacility* station, uint8_t fault, bool fails)
{
    if (station)
        station->faults = fails ? station->faults | fault : station->faults & ~fault;
}

static void Apply(const NdbNavaidRequest& request)
{
    if (request.action == NdbNavaidRequest::None)
        return;
    const char* ident = request.ident.c_str();
    bool fails = request.action != NdbNavaidRequest::Repair;
    NdbVhf* vhf = NDBfindVhfAt(ident, nullptr, request.latitude);
    if (request.what & NdbNavaidRequest::Signal) {
        Mark(NDBfindAnyIls(ident), ndbFaultSignal, fails);
        Mark(vhf, ndbFaultSignal, fails);
        Mark(NDBfindAdfAt(ident, nullptr, request.latitude), ndbFaultBeacon, fails);
    }
    if (request.what & NdbNavaidRequest::GlideSlope)
        Mark(NDBfindAnyIls(ident), ndbFaultGlideSlope, fails);
    if (request.what & NdbNavaidRequest::Dme)
        Mark(vhf, ndbFaultDme, fails);
}

void CNDB::UpdateNearest()
{
    if (framesUntilSearch > 0) {
        framesUntilSearch--;
        return;
    }
    published.searchState = NDBnearest(searchLatitude, searchLongitude, searchAtOnce);
    if (searchAtOnce)
        published.forcedSearchCountdown = 2;
}

bool CNDB::Run(RtxMode mode, double)
{
    switch (mode) {
    case RtxMode::Initialise:
        Load();
        break;
    case RtxMode::Step:
        Apply(navaidRequest);
        UpdateNearest();
        for (int32_t* countdown : { &published.reloadCountdown, &published.forcedSearchCountdown }) {
            if (*countdown > 0)
                --*countdown;
        }
        break;
    case RtxMode::Shutdown:
        NDBfreeAll();
        break;
    }
    return true;
}

void CNDB::Snap(SnapFields& fields)
{
    fields(published.forcedSearchCountdown, published.searchState, published.reloadCountdown, snapshotFlag);
    published.searchState = std::clamp<int32_t>(published.searchState, ndbSearchNeeded, ndbSearchComplete);
}

bool CNDB::Reload(const std::string& folder)
{
    bool loaded = NDBloadAll(folder);
    if (ndbConfig.wasRead)
        CopyIdent();
    published.searchState = NDBnearest(searchLatitude, searchLongitude, true);
    published.reloadCountdown = 0;
    return loaded;
}

bool CNDB_Reload(const std::string& folder) { return instance && instance->Reload(folder); }
