// The facilities nearest to the aircraft, each list in the order of distance. A search runs in slices, one
// each frame; until it has ended, the lists of the search before stay.
#pragma once

#include "kest/navdb/store.h"

#include <algorithm>

enum NdbSearchState { ndbSearchNeeded = 0, ndbSearchRunning = 1, ndbSearchComplete = 2 }; // kept by snapshots

template <typename Record, int most> class NdbNearestList {
public:
    int size() const { return count; }
    Record* const* begin() const { return records.data(); }
    Record* const* end() const { return records.data() + count; }
    Record* operator[](int index) const { return records[index]; }

    // Puts a record behind those that are as near or nearer; the farthest goes when the list is full.
    void Insert(Record* record, int capacity)
    {
        capacity = std::min(capacity, most);
        int place = count;
        while (place > 0 && record->distance < records[place - 1]->distance)
            place--;
        if (place >= capacity)
            return;
        count = std::min(count + 1, capacity);
        std::copy_backward(records.begin() + place, records.begin() + count - 1, records.begin() + count);
        records[place] = record;
    }

private:
    std::array<Record*, most> records {};
    int count = 0;
};

struct NdbNearest {
    NdbNearestList<NdbAirport, 50> airports;
    NdbNearestList<NdbVhf, 50> vhfs;
    NdbNearestList<NdbWaypoint, 100> waypoints;
    NdbNearestList<NdbMarker, 50> markers;
    NdbNearestList<NdbAdf, 50> adfs;
};

extern NdbNearest ndbNearest;

// How many of each kind are kept, 0 for a kind that isn't looked for; and what is left out.
struct NdbSearchOptions {
    int airports = 50, vhfs = 50, waypoints = 100, markers = 50, adfs = 50;
    bool withoutLocalizerStations = false;
    bool withoutTerminalWaypoints = false;
    bool withoutMarkerNames = false; // waypoints that are called like a marker
};

extern NdbSearchOptions ndbSearchOptions;

// One slice of the search around the aircraft, or with force all of it. Starts anew once the aircraft is more
// than 10 nm away from where the last search began.
NdbSearchState NDBnearest(double latitude, double longitude, bool force);
void NDBclearNearest();

NdbAirport* NDBnearestAirport(double latitude, double longitude); // of the last search's airports
// The one nearest to where the last search began.
NdbAirport* NDBnearestAirport(); // null from the start of a search until it has looked at all airports
NdbVhf* NDBfindNearbyVhfByFreq(float frequency);
NdbAdf* NDBfindNearbyAdfByFreq(float frequency);
NdbMarker* NDBnearestMarker(float latitude, float longitude);
int NDBcopyNearestMarkers(NdbMarker** markers, int most);
// The closest of all airports, by the distance that the last search found.
NdbAirport* NDBclosestAirport(float limit);
bool NDBisLocalizerFreq(float frequency);
