#include "kest/navdb/lookups.h"

#include "kest/components/nav/greatcircle.h"
#include "kest/navdb/config.h"
#include "kest/navdb/nearest.h"

#include <cmath>
#include <cstring>
#include <ranges>
#include <span>

static bool IsEmpty(const char* text) { return !text || !text[0]; }

// The region of an NDB may have been cut to two characters.
static std::string_view AsStoredIn(const NdbFacility& record, std::string_view region)
{
    return record.type == 'B' && strlen(record.region) == 2 ? region.substr(0, 2) : region;
}

bool NDBisInRegion(const NdbFacility& record, const char* region)
{
    return !region || record.region == AsStoredIn(record, region);
}

// Some vendors' regions are longer than the one asked for.
bool NDBmatchesRegion(const NdbFacility& record, const char* region)
{
    if (region && ndbConfig.MatchesRegionStart())
        return std::string_view(record.region).starts_with(AsStoredIn(record, region));
    return NDBisInRegion(record, region) || (record.type == 'A' && !record.region[0]);
}

// The records of one identifier. Identifiers are zeroed behind their end, so that they compare whole.
template <typename Record> static auto Named(NdbTable<Record>& table, const char* ident)
{
    std::array<char, sizeof(NdbRecord::ident)> whole {};
    std::span<Record> records;
    if (!IsEmpty(ident) && strlen(ident) < whole.size()) {
        std::copy_n(ident, strlen(ident), whole.begin());
        records = { table.Bucket(ident[0]).begin(), table.Bucket(ident[0]).end() };
    }
    return records | std::views::filter([whole](const Record& record) {
        return memcmp(record.ident, whole.data(), whole.size()) == 0;
    });
}

template <typename Record>
static Record* Find(NdbTable<Record>& table, const char* ident, const char* region, float latitude = noValue)
{
    for (Record& record : Named(table, ident)) {
        if (NDBmatchesRegion(record, region)
            && (latitude == noValue || std::fabs(record.latitude - latitude) <= 0.01f))
            return &record;
    }
    return nullptr;
}

// Keeps the nearest of the records offered to it; of equally near ones the first.
template <typename Record> struct Nearest {
    double latitude, longitude;
    Record* record = nullptr;
    float distance = 0;

    void Offer(Record& candidate)
    {
        float its = GreatCircleDistance(latitude, longitude, candidate.latitude, candidate.longitude);
        if (record && its >= distance)
            return;
        record = &candidate;
        distance = its;
    }
};

template <typename Record>
static Record* FindNearest(NdbTable<Record>& table, const char* ident, const char* region, double latitude,
    double longitude, bool (*matches)(const NdbFacility&, const char* region))
{
    Nearest<Record> nearest { latitude, longitude };
    for (Record& record : Named(table, ident)) {
        if (matches(record, region))
            nearest.Offer(record);
    }
    return nearest.record;
}

NdbAirport* NDBfindAirport(const char* ident, const char* region)
{
    return Find(ndb.airports, ident, region);
}
NdbVhf* NDBfindVhf(const char* ident, const char* region) { return Find(ndb.vhfs, ident, region); }
NdbAdf* NDBfindAdf(const char* ident, const char* region) { return Find(ndb.adfs, ident, region); }
NdbWaypoint* NDBfindWaypoint(const char* ident, const char* region)
{
    return Find(ndb.waypoints, ident, region);
}

NdbAirway* NDBfindAirway(const char* ident)
{
    NdbAirwaySearch result;
    return NDBfindAirwaySegment(ident, 0, &result);
}

NdbVhf* NDBfindVhfAt(const char* ident, const char* region, float latitude)
{
    return Find(ndb.vhfs, ident, region, latitude);
}

NdbAdf* NDBfindAdfAt(const char* ident, const char* region, float latitude)
{
    return Find(ndb.adfs, ident, region, latitude);
}

NdbWaypoint* NDBfindWaypointAt(const char* ident, const char* region, float latitude)
{
    return Find(ndb.waypoints, ident, region, latitude);
}

NdbVhf* NDBfindVhfNearest(const char* ident, const char* region, double latitude, double longitude)
{
    return FindNearest(ndb.vhfs, ident, region, latitude, longitude, NDBmatchesRegion);
}

NdbAdf* NDBfindAdfNearest(const char* ident, const char* region, double latitude, double longitude)
{
    return FindNearest(ndb.adfs, ident, region, latitude, longitude, NDBisInRegion);
}

NdbWaypoint* NDBfindWaypointNearest(const char* ident, const char* region, double latitude, double longitude)
{
    return FindNearest(ndb.waypoints, ident, region, latitude, longitude, NDBisInRegion);
}

static const NdbPlace* NearestOf(
    std::initializer_list<const NdbPlace*> found, double latitude, double longitude)
{
    Nearest<const NdbPlace> nearest { latitude, longitude };
    for (const NdbPlace* place : found) {
        if (place)
            nearest.Offer(*place);
    }
    return nearest.record;
}

const NdbPlace* NDBfindFacilityNearest(const char* ident, double latitude, double longitude)
{
    return NearestOf({ NDBfindIlsNearest(ident, latitude, longitude),
                         NDBfindVhfNearest(ident, nullptr, latitude, longitude),
                         NDBfindWaypointNearest(ident, nullptr, latitude, longitude),
                         NDBfindAdfNearest(ident, nullptr, latitude, longitude),
                         FindNearest(ndb.airports, ident, nullptr, latitude, longitude, NDBisInRegion) },
        latitude, longitude);
}

const NdbPlace* NDBfindNavaidNearest(const char* ident, double latitude, double longitude)
{
    return NearestOf({ NDBfindVhfNearest(ident, nullptr, latitude, longitude),
                         NDBfindAdfNearest(ident, nullptr, latitude, longitude),
                         NDBfindWaypointNearest(ident, nullptr, latitude, longitude) },
        latitude, longitude);
}

template <typename Record> static const char* NameOf(const Record* record)
{
    return record && !record->name.empty() ? record->name.c_str() : nullptr;
}

const char* NDBfindAirportName(const char* ident, const char* region)
{
    return NameOf(NDBfindAirport(ident, region));
}

const char* NDBfindVhfName(const char* ident, const char* region)
{
    return NameOf(NDBfindVhf(ident, region));
}

const char* NDBfindVhfNameAt(const char* ident, const char* region, float latitude)
{
    return NameOf(NDBfindVhfAt(ident, region, latitude));
}

const char* NDBfindAdfName(const char* ident, const char* region)
{
    return NameOf(NDBfindAdf(ident, region));
}

const char* NDBfindAdfNameAt(const char* ident, const char* region, float latitude)
{
    return NameOf(NDBfindAdfAt(ident, region, latitude));
}

template <typename Record> static Record* ByIndex(NdbTable<Record>& table, char letter, int index)
{
    return letter ? table.Bucket(letter).At(index) : nullptr;
}

NdbAirport* NDBairportByIndex(char letter, int index) { return ByIndex(ndb.airports, letter, index); }
NdbVhf* NDBvhfByIndex(char letter, int index) { return ByIndex(ndb.vhfs, letter, index); }
NdbAdf* NDBadfByIndex(char letter, int index) { return ByIndex(ndb.adfs, letter, index); }
NdbWaypoint* NDBwaypointByIndex(char letter, int index) { return ByIndex(ndb.waypoints, letter, index); }
NdbAirway* NDBairwayByIndex(char letter, int index) { return ByIndex(ndb.airways, letter, index); }

template <typename Record>
static Record* ByIndexAt(NdbArray<Record> NdbAirport::*list, int index, char airportLetter, int airportIndex)
{
    const NdbAirport* airport = NDBairportByIndex(airportLetter, airportIndex);
    return airport ? (airport->*list).At(index) : nullptr;
}

NdbGate* NDBgateByIndex(int index, char airportLetter, int airportIndex)
{
    return ByIndexAt(&NdbAirport::gates, index, airportLetter, airportIndex);
}

NdbRunway* NDBrunwayByIndex(int index, char airportLetter, int airportIndex)
{
    return ByIndexAt(&NdbAirport::runways, index, airportLetter, airportIndex);
}

NdbIls* NDBilsByIndex(int index, char airportLetter, int airportIndex)
{
    return ByIndexAt(&NdbAirport::ils, index, airportLetter, airportIndex);
}

template <typename Record>
static Record* FindAt(const NdbAirport* airport, NdbArray<Record> NdbAirport::*list, const char* name)
{
    if (!airport || IsEmpty(name))
        return nullptr;
    for (Record& record : airport->*list) {
        if (strcmp(record.ident, name) == 0)
            return &record;
    }
    return nullptr;
}

NdbIls* NDBairportIls(const NdbAirport& airport, const char* ident)
{
    return FindAt(&airport, &NdbAirport::ils, ident);
}

NdbRunway* NDBairportRunway(const NdbAirport& airport, const char* name)
{
    return FindAt(&airport, &NdbAirport::runways, name);
}

NdbGate* NDBfindGate(const char* name, const char* airport, const char* region)
{
    return FindAt(NDBfindAirport(airport, region), &NdbAirport::gates, name);
}

NdbRunway* NDBfindRunway(const char* name, const char* airport, const char* region)
{
    return FindAt(NDBfindAirport(airport, region), &NdbAirport::runways, name);
}

NdbIls* NDBfindIls(const char* ident, const char* airport, const char* region)
{
    const NdbAirport* nearest = ndbNearest.airports.size() > 0 ? ndbNearest.airports[0] : nullptr;
    const NdbAirport* at = IsEmpty(airport) ? nearest : NDBfindAirport(airport, region);
    return FindAt(at, &NdbAirport::ils, ident);
}

NdbIls* NDBairportIlsByRunway(const NdbAirport& airport, const char* runway)
{
    for (NdbIls& ils : airport.ils) {
        if (strcmp(ils.runway, runway) == 0)
            return &ils;
    }
    return nullptr;
}

NdbIls* NDBfindIlsByRunway(const char* airport, const char* region, const char* runway)
{
    const NdbAirport* at = NDBfindAirport(airport, region);
    return at ? NDBairportIlsByRunway(*at, runway) : nullptr;
}

NdbIls* NDBfindAnyIls(const char* ident)
{
    for (const NdbArray<NdbAirport>& bucket : ndb.airports) {
        for (const NdbAirport& airport : bucket) {
            if (NdbIls* ils = FindAt(&airport, &NdbAirport::ils, ident))
                return ils;
        }
    }
    return nullptr;
}

NdbIls* NDBfindIlsNearest(const char* ident, double latitude, double longitude)
{
    Nearest<NdbIls> nearest { latitude, longitude };
    for (const NdbArray<NdbAirport>& bucket : ndb.airports) {
        for (const NdbAirport& airport : bucket) {
            if (NdbIls* ils = FindAt(&airport, &NdbAirport::ils, ident))
                nearest.Offer(*ils);
        }
    }
    return nearest.record;
}

NdbIls* NDBfindListedIls(const char* ident, double latitude, double longitude, float frequency)
{
    Nearest<NdbIls> nearest { latitude, longitude };
    for (NdbIls& ils : ndb.listedIls) {
        if (!IsEmpty(ident) && strcmp(ils.ident, ident) == 0)
            return &ils;
        if (IsEmpty(ident) && ils.type && ils.frequency == frequency)
            nearest.Offer(ils);
    }
    return nearest.record;
}

NdbVhf* NDBfindVhfByFreq(float frequency, const char* region, double latitude, double longitude)
{
    if (frequency < 108.0f || frequency > 117.95f)
        return nullptr;
    Nearest<NdbVhf> nearest { latitude, longitude };
    for (const NdbArray<NdbVhf>& bucket : ndb.vhfs) {
        for (NdbVhf& vhf : bucket) {
            if (std::fabs(vhf.frequency - frequency) < 0.01f && NDBmatchesRegion(vhf, region))
                nearest.Offer(vhf);
        }
    }
    return nearest.record;
}

NdbAirway* NDBfindAirwayWithFix(const char* airway, const char* fix, NdbAirwaySearch* result)
{
    *result = NdbAirwaySearch::Unknown;
    if (!fix)
        return nullptr;
    for (NdbAirway& segment : Named(ndb.airways, airway)) {
        *result = NdbAirwaySearch::NotAlongIt;
        for (const NdbAirwayFix& along : segment.fixes) {
            if (along.record && strcmp(along.record->ident, fix) == 0) {
                *result = NdbAirwaySearch::Found;
                return &segment;
            }
        }
    }
    return nullptr;
}

// The records of an airway stand side by side; a later run with the same name is another airway.
static std::span<NdbAirway> SegmentsOf(const char* airway)
{
    for (NdbAirway& first : Named(ndb.airways, airway)) {
        NdbAirway* end = &first;
        while (strcmp(end->ident, airway) == 0)
            end++;
        return { &first, end };
    }
    return {};
}

NdbAirway* NDBfindAirwaySegment(const char* airway, int segment, NdbAirwaySearch* result)
{
    std::span<NdbAirway> segments = SegmentsOf(airway);
    const bool exists = segment >= 0 && segment < int(segments.size());
    *result = exists ? NdbAirwaySearch::Found : NdbAirwaySearch::Unknown;
    return exists ? &segments[segment] : nullptr;
}

int NDBcountAirwaySegments(const char* airway) { return SegmentsOf(airway).size(); }
