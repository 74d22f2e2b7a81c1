#include "kest/navdb/nearest.h"

#include "kest/components/nav/greatcircle.h"
#include "kest/navdb/area.h"

#include <climits>
#include <cmath>

NdbNearest ndbNearest;
NdbSearchOptions ndbSearchOptions;

constexpr int stepsInSlice = 300;
constexpr unsigned farAway = 1000; // stands for every distance outside the search box

namespace {

struct Search {
    NdbSearchState state = ndbSearchNeeded;
    double latitude = 0, longitude = 0;
    NdbBox box; // of the kind that is being looked at
    int kind = 0, bucket = 0, record = 0; // what comes next
    NdbNearest found;
};

}

static Search search;

static double DistanceTo(float latitude, float longitude)
{
    return search.box.Holds(latitude, longitude)
        ? NDBflatDistance(search.latitude, search.longitude, latitude, longitude)
        : farAway;
}

bool NDBisLocalizerFreq(float frequency)
{
    if (frequency == 0 || frequency >= 112)
        return false;
    return int(fmod((frequency + 0.001) * 10, 10)) % 2 == 1;
}

static bool IsLeftOut(const NdbAirport&) { return false; }
static bool IsLeftOut(const NdbAdf&) { return false; }

static bool IsLeftOut(const NdbVhf& vhf)
{
    bool servesLocalizer = vhf.station[1] == 'I' || NDBisLocalizerFreq(vhf.frequency);
    return ndbSearchOptions.withoutLocalizerStations && servesLocalizer && vhf.station[2] != 'T';
}

static bool IsLeftOut(const NdbWaypoint& waypoint)
{
    if (!ndbSearchOptions.withoutMarkerNames)
        return false;
    for (const char* marker : { "IM", "OM", "MM", "FF" }) {
        if (std::string_view(waypoint.ident).starts_with(marker))
            return true;
    }
    return false;
}

// Most waypoints are terminal ones: passing them takes no step.
static bool IsPassedFreely(const NdbFacility&) { return false; }
static bool IsPassedFreely(const NdbWaypoint& waypoint)
{
    return ndbSearchOptions.withoutTerminalWaypoints && waypoint.terminal == 'T';
}

struct SearchedKind {
    float radius; // nm
    int NdbSearchOptions::*capacity;
    bool (*scan)(int& steps, const SearchedKind&); // true when it has seen everything
    void (*publish)();
};

template <auto list> static void Publish() { ndbNearest.*list = search.found.*list; }

template <auto table, auto list> static bool ScanTable(int& steps, const SearchedKind& kind)
{
    for (; search.bucket < ndbBuckets; search.bucket++, search.record = 0) {
        auto& bucket = (ndb.*table)[search.bucket];
        for (; search.record < bucket.size(); search.record++) {
            auto& record = bucket[search.record];
            if (IsPassedFreely(record))
                continue;
            if (steps-- <= 0)
                return false;
            if (!record.type || IsLeftOut(record))
                continue;
            record.distance = lround(DistanceTo(record.latitude, record.longitude));
            if (record.distance < kind.radius)
                (search.found.*list).Insert(&record, ndbSearchOptions.*kind.capacity);
        }
    }
    return true;
}

static bool ScanMarkers(int& steps, const SearchedKind& kind)
{
    for (; search.record < int(ndb.markerGroups.size()); search.record++) {
        if (steps-- <= 0)
            return false;
        for (NdbMarker& marker : ndb.markerGroups[search.record].markers) {
            marker.distance = floor(DistanceTo(marker.latitude, marker.longitude));
            if (marker.kind && marker.distance < kind.radius)
                search.found.markers.Insert(&marker, ndbSearchOptions.*kind.capacity);
        }
    }
    return true;
}

static const SearchedKind kinds[] = {
    { 340, &NdbSearchOptions::airports, ScanTable<&NdbStore::airports, &NdbNearest::airports>,
        Publish<&NdbNearest::airports> },
    { 340, &NdbSearchOptions::vhfs, ScanTable<&NdbStore::vhfs, &NdbNearest::vhfs>,
        Publish<&NdbNearest::vhfs> },
    { 60, &NdbSearchOptions::waypoints, ScanTable<&NdbStore::waypoints, &NdbNearest::waypoints>,
        Publish<&NdbNearest::waypoints> },
    { 340, &NdbSearchOptions::markers, ScanMarkers, Publish<&NdbNearest::markers> },
    { 340, &NdbSearchOptions::adfs, ScanTable<&NdbStore::adfs, &NdbNearest::adfs>,
        Publish<&NdbNearest::adfs> },
};

static void StartKind(int kind)
{
    search.kind = kind;
    search.bucket = search.record = 0;
    if (kind == int(std::size(kinds)))
        search.state = ndbSearchComplete;
    else
        search.box = NdbBox(search.latitude, search.longitude, kinds[kind].radius);
}

static void Start(double latitude, double longitude)
{
    search = {};
    search.state = ndbSearchRunning;
    search.latitude = latitude;
    search.longitude = longitude;
    StartKind(0);
}

static bool HasMovedAway(double latitude, double longitude)
{
    if (search.state != ndbSearchComplete)
        return false;
    bool perhaps = fabs(latitude - search.latitude) > 0.1 || fabs(longitude - search.longitude) > 0.1;
    return perhaps && GreatCircleDistance(latitude, longitude, search.latitude, search.longitude) > 10;
}

NdbSearchState NDBnearest(double latitude, double longitude, bool force)
{
    if (force || search.state == ndbSearchNeeded || HasMovedAway(latitude, longitude))
        Start(latitude, longitude);

    int steps = force ? INT_MAX : stepsInSlice;
    while (search.state == ndbSearchRunning) {
        const SearchedKind& kind = kinds[search.kind];
        if (ndbSearchOptions.*kind.capacity > 0 && !kind.scan(steps, kind))
            break;
        kind.publish();
        StartKind(search.kind + 1);
    }
    return search.state;
}

void NDBclearNearest()
{
    search = {};
    ndbNearest = {};
}

NdbAirport* NDBnearestAirport()
{
    bool isKnown = search.state == ndbSearchComplete || search.kind > 0;
    return isKnown && ndbNearest.airports.size() > 0 ? ndbNearest.airports[0] : nullptr;
}

NdbAirport* NDBnearestAirport(double latitude, double longitude)
{
    NdbAirport* nearest = nullptr;
    float shortest = 0;
    for (NdbAirport* airport : ndbNearest.airports) {
        float distance = GreatCircleDistance(airport->latitude, airport->longitude, latitude, longitude);
        if (nearest && distance >= shortest)
            continue;
        nearest = airport;
        shortest = distance;
    }
    return nearest;
}

template <typename List> static auto FindByFrequency(const List& list, float frequency)
{
    auto isOnIt = [=](const auto* record) { return fabs(record->frequency - frequency) <= 0.001; };
    auto found = std::find_if(list.begin(), list.end(), isOnIt);
    return found == list.end() ? nullptr : *found;
}

NdbVhf* NDBfindNearbyVhfByFreq(float frequency) { return FindByFrequency(ndbNearest.vhfs, frequency); }
NdbAdf* NDBfindNearbyAdfByFreq(float frequency) { return FindByFrequency(ndbNearest.adfs, frequency); }

NdbMarker* NDBnearestMarker(float latitude, float longitude)
{
    if (search.state != ndbSearchComplete || latitude == noValue || longitude == noValue)
        return nullptr;
    NdbMarker* nearest = nullptr;
    float least = 9999;
    for (NdbMarker* marker : ndbNearest.markers) {
        float distance = GreatCircleDistance(latitude, longitude, marker->latitude, marker->longitude);
        if (distance >= least)
            continue;
        nearest = marker;
        least = distance;
    }
    return nearest;
}

int NDBcopyNearestMarkers(NdbMarker** markers, int most)
{
    if (!markers || most <= 0 || search.state != ndbSearchComplete)
        return 0;
    int count = std::min(most, ndbNearest.markers.size());
    std::copy_n(ndbNearest.markers.begin(), count, markers);
    return count;
}

NdbAirport* NDBclosestAirport(float limit)
{
    if (search.state != ndbSearchComplete || !(limit > 0))
        return nullptr;
    NdbAirport* closest = nullptr;
    unsigned least = std::min(limit, float(farAway));
    for (const NdbArray<NdbAirport>& bucket : ndb.airports) {
        for (NdbAirport& airport : bucket) {
            if (!airport.type || airport.distance >= least)
                continue;
            closest = &airport;
            least = airport.distance;
        }
    }
    return closest;
}
