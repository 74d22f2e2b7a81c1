// The module of the navigation database: loads it, keeps the lists of the nearest facilities, and exchanges
// the whole for another folder's.
#pragma once

#include "kest/blocks/ndb.h"
#include "kest/main/core/csnapmodule.h"

#include <string>

// Stations that the instructor wants to fail, or to work again. Applied each frame while it has an action.
struct NdbNavaidRequest {
    enum { None, Repair = 2, Fail = 3 } action = None;
    enum { Signal = 1, GlideSlope = 2, Dme = 4 };
    int what = 0; // any of these
    std::string ident;
    float latitude = 0; // chooses among stations of one identifier
};

class CNDB : public CSnapModule {
public:
    explicit CNDB(const char* name);

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;
    void Snap(SnapFields& fields) override;
    bool Reload(const std::string& folder);

    NdbInterface published;
    NdbNavaidRequest navaidRequest;

private:
    void Load();
    void UpdateNearest();

    double searchLatitude = 0, searchLongitude = 0;
    bool searchAtOnce = false; // the aircraft was put somewhere else
    int framesUntilSearch = 10;
    bool snapshotFlag = false; // unused, but every snapshot has it
};

// For lessons that need another database. On false the present one stays.
bool CNDB_Reload(const std::string& folder);
