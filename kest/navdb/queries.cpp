#include "kest/navdb/queries.h"

#include "kest/navdb/lookups.h"
#include "kest/navdb/nearest.h"

#include <cmath>
#include <cstring>

static const NdbArray<NdbProcedure>* ProceduresOf(const NdbAirport& airport, int kind)
{
    switch (kind) {
    case ndbSid:
    case ndbSid + ndbVariant:
        return &airport.sids;
    case ndbStar:
    case ndbStar + ndbVariant:
        return &airport.stars;
    case ndbApproach:
    case ndbApproach + ndbVariant:
        return &airport.approaches;
    }
    return nullptr;
}

static std::string ApproachName(std::string name)
{
    if (name.starts_with('S') || name.starts_with('D'))
        name[0] = 'V';
    if (name.starts_with('Q'))
        name[0] = 'N';
    return name;
}

NdbProcedure* NDBfindProcedure(const char* name, int kind, const NdbAirport* airport)
{
    const NdbArray<NdbProcedure>* procedures
        = name && name[0] && airport ? ProceduresOf(*airport, kind) : nullptr;
    if (!procedures)
        return nullptr;
    bool isApproach = kind % ndbVariant == ndbApproach;
    std::string wanted = isApproach ? ApproachName(name) : name;
    for (NdbProcedure& procedure : *procedures) {
        if (wanted == (isApproach ? ApproachName(procedure.ident) : procedure.ident))
            return &procedure;
    }
    return nullptr;
}

NdbTransition* NDBfindTransition(const char* name, const NdbProcedure* procedure)
{
    if (!name || !procedure)
        return nullptr;
    for (NdbTransition& transition : procedure->transitions) {
        if (strcmp(transition.ident, name) == 0)
            return &transition;
    }
    return nullptr;
}

NdbHold* NDBfindHold(const NdbFacility* fix)
{
    if (!fix)
        return nullptr;
    for (NdbHold& hold : ndb.holds.Bucket(fix->ident[0])) {
        if (hold.fix == fix)
            return &hold;
    }
    return nullptr;
}

NdbCompanyRoute* NDBfindCompanyRoute(const char* name)
{
    for (NdbCompanyRoute& route : ndb.companyRoutes) {
        if (name && strcmp(route.name, name) == 0)
            return &route;
    }
    return nullptr;
}

template <typename Accept> static NdbIls* FindIlsOf(const NdbAirport& airport, Accept accept)
{
    for (NdbIls& ils : airport.ils) {
        if (ils.type && accept(ils))
            return &ils;
    }
    return nullptr;
}

template <typename Accept> static NdbIls* FindIls(const char* airport, const char* region, Accept accept)
{
    if (airport && airport[0]) {
        const NdbAirport* found = NDBfindAirport(airport, region);
        return found ? FindIlsOf(*found, accept) : nullptr;
    }
    for (const NdbAirport* near : ndbNearest.airports) {
        if (NdbIls* ils = FindIlsOf(*near, accept))
            return ils;
    }
    return nullptr;
}

// An empty text accepts all.
static bool Accepts(const char* wanted, const char* text)
{
    return !wanted || !wanted[0] || strcmp(wanted, text) == 0;
}

static bool IsOn(const NdbIls& ils, float frequency)
{
    return std::fabs(ils.frequency - frequency) <= 0.001f;
}

NdbIls* NDBfindNearbyIls(const char* ident)
{
    return FindIls(
        nullptr, nullptr, [=](const NdbIls& ils) { return ident && strcmp(ils.ident, ident) == 0; });
}

NdbIls* NDBfindIlsByFreq(float frequency, const char* airport, const char* region)
{
    return FindIls(airport, region, [=](const NdbIls& ils) { return IsOn(ils, frequency); });
}

NdbIls* NDBfindIlsByFreqAndIdent(float frequency, const char* ident, const char* airport, const char* region)
{
    return FindIls(airport, region,
        [=](const NdbIls& ils) { return IsOn(ils, frequency) && Accepts(ident, ils.ident); });
}

NdbIls* NDBfindIlsByFreqAndRunway(
    float frequency, const char* airport, const char* region, const char* runway)
{
    return FindIls(airport, region,
        [=](const NdbIls& ils) { return IsOn(ils, frequency) && Accepts(runway, ils.runway); });
}
