#include "kest/navdb/navref.h"

#include "kest/navdb/lookups.h"
#include "kest/navdb/queries.h"

#include <cstring>

// The bytes that stand in the file.
struct Identity {
    char kind = 0;
    char names[3][8] = {}; // the record's own, then those of what it belongs to
    char region[3] = {};
    char procedureKind = 0;
    char latitude[4] = {}, longitude[4] = {};
    uint8_t fixPosition = 0; // in its transition
    char unused[25] = {};

    std::string Name(int i) const { return { names[i], strnlen(names[i], 7) }; }
};
static_assert(sizeof(Identity) == snapNavRefSize);

constexpr char fixKind = 'x'; // only the caller knows that a record is a procedure's fix
static const std::string_view ilsMark = "NEWILS"; // the second name is the airport's

static bool IsProcedure(char kind)
{
    const int plain = kind > ndbVariant ? kind - ndbVariant : kind;
    return plain >= ndbSid && plain <= ndbApproach;
}

static void SetName(Identity& identity, int i, std::string_view name)
{
    memcpy(identity.names[i], name.data(), std::min(name.size(), sizeof identity.names[i]));
}

static void SetPlace(Identity& identity, const NdbFacility& facility)
{
    memcpy(identity.latitude, &facility.latitude, sizeof identity.latitude);
    memcpy(identity.longitude, &facility.longitude, sizeof identity.longitude);
}

static void SetAirport(Identity& identity, int i, const NdbAirport* airport)
{
    if (!airport)
        return;
    SetName(identity, i, airport->ident);
    memcpy(identity.region, airport->region, sizeof identity.region);
}

static void SetTransition(Identity& identity, const NdbTransition& transition)
{
    SetName(identity, 0, transition.ident);
    SetName(identity, 1, transition.procedure->ident);
    SetAirport(identity, 2, transition.procedure->airport);
    identity.procedureKind = transition.procedure->type;
}

static void Describe(Identity& identity, const NdbRecord& record)
{
    SetName(identity, 0, record.ident);
    switch (record.type) {
    case 'A':
    case 'B':
    case 'D':
    case 'E': {
        auto& facility = static_cast<const NdbFacility&>(record);
        memcpy(identity.region, facility.region, sizeof identity.region);
        SetPlace(identity, facility);
        break;
    }
    case 'G':
        SetAirport(identity, 1, static_cast<const NdbRunway&>(record).airport);
        break;
    case 'X':
        SetAirport(identity, 1, static_cast<const NdbGate&>(record).airport);
        break;
    case 'I': {
        auto& ils = static_cast<const NdbIls&>(record);
        SetAirport(identity, 1, ils.airport);
        SetName(identity, 2, ilsMark);
        SetPlace(identity, ils);
        break;
    }
    case 'q':
        SetTransition(identity, static_cast<const NdbTransition&>(record));
        break;
    default:
        if (IsProcedure(record.type))
            SetAirport(identity, 1, static_cast<const NdbProcedure&>(record).airport);
    }
}

static std::string DescribeRecord(const void* record, char hint)
{
    Identity identity;
    if (hint == fixKind) {
        auto& fix = *static_cast<const NdbProcedureFix*>(record);
        identity.kind = fixKind;
        SetTransition(identity, *fix.transition);
        identity.fixPosition = &fix - fix.transition->fixes.begin();
    } else {
        auto& known = *static_cast<const NdbRecord*>(record);
        identity.kind = known.type;
        Describe(identity, known);
    }
    return { reinterpret_cast<const char*>(&identity), sizeof identity };
}

// An unnamed transition and one for all runways take each other's place.
static NdbTransition* FindTransition(const Identity& identity)
{
    NdbAirport* airport = NDBfindAirport(identity.Name(2).c_str());
    NdbProcedure* procedure = NDBfindProcedure(identity.Name(1).c_str(), identity.procedureKind, airport);
    std::string name = identity.Name(0);
    if (NdbTransition* transition = NDBfindTransition(name.c_str(), procedure))
        return transition;
    return NDBfindTransition(name.starts_with('_') ? "ALL" : "_", procedure);
}

static void* Find(const Identity& identity)
{
    std::string name = identity.Name(0), airport = identity.Name(1);
    float latitude;
    memcpy(&latitude, identity.latitude, sizeof latitude);
    switch (identity.kind) {
    case 'A':
        return NDBfindAirport(name.c_str());
    case 'B':
        return NDBfindAdfAt(name.c_str(), nullptr, latitude);
    case 'D':
        return NDBfindVhfAt(name.c_str(), nullptr, latitude);
    case 'E':
        return NDBfindWaypointAt(name.c_str(), nullptr, latitude);
    case 'G':
        return NDBfindRunway(name.c_str(), airport.c_str());
    case 'I':
        return NDBfindIls(name.c_str(), identity.Name(2) == ilsMark ? airport.c_str() : nullptr);
    case 'R':
        return NDBfindAirway(name.c_str());
    case 'X':
        return NDBfindGate(name.c_str(), airport.c_str());
    case 'q':
        return FindTransition(identity);
    case fixKind: {
        NdbTransition* transition = FindTransition(identity);
        return transition ? transition->fixes.At(identity.fixPosition) : nullptr;
    }
    }
    return IsProcedure(identity.kind)
        ? NDBfindProcedure(name.c_str(), identity.kind, NDBfindAirport(airport.c_str()))
        : nullptr;
}

static const char* KindName(char kind)
{
    struct {
        char kind;
        const char* name;
    } const names[] = { { 'x', "PFIX" }, { 'I', "ILS" }, { 'A', "Airport" }, { 'D', "VHF" }, { 'B', "ADF" },
        { 'E', "Waypoint" }, { 'G', "Runway" }, { 'R', "AWY" }, { 'X', "Gate" }, { ndbSid, "Via SID" },
        { ndbStar, "Via STAR" }, { ndbApproach, "Via Approach" }, { 'q', "Transition" }, { 'l', "Route Leg" },
        { 't', "Route" }, { 'p', "PPOS" }, { '@', "Direct" }, { 'T', "TEMP" }, { '$', "COND" },
        { 'L', "LATLON" }, { 'K', "PBD" }, { char(0xFE), "Temp Database" } };
    for (auto& known : names) {
        if (known.kind == kind)
            return known.name;
    }
    return "UNKNOWN";
}

static std::string Report(const Identity& identity)
{
    std::string text = std::string(KindName(identity.kind)) + "> " + identity.Name(0);
    if (IsProcedure(identity.kind) || (identity.kind && strchr("GIX", identity.kind)))
        text += " for Airport " + identity.Name(1);
    else if (identity.kind && strchr("ABDE", identity.kind) && identity.region[0] != '_')
        text += " ICAO> " + std::string(identity.region, strnlen(identity.region, sizeof identity.region));
    else if (identity.kind == 'q')
        text += " for Procedure " + identity.Name(1) + " at Airport " + identity.Name(2);
    return text;
}

static Identity IdentityOf(std::string_view saved)
{
    Identity identity;
    memcpy(static_cast<void*>(&identity), saved.data(), std::min(saved.size(), sizeof identity));
    return identity;
}

static void* FindRecord(std::string_view saved, std::string* missing)
{
    const Identity identity = IdentityOf(saved);
    void* record = Find(identity);
    if (!record)
        *missing = Report(identity);
    return record;
}

void NDBjoinSnapshots()
{
    SnapDescribeNavRecord = DescribeRecord;
    SnapNameNavRecord = [](std::string_view saved) { return Report(IdentityOf(saved)); };
    SnapFindNavRecord = FindRecord;
}
