// Everything within a distance of a place, in the order of the database. Two results can be kept at once.
#pragma once

#include "kest/navdb/store.h"

struct NdbSurroundings {
    std::vector<NdbAirport*> airports;
    std::vector<NdbVhf*> vhfs;
    std::vector<NdbWaypoint*> terminalWaypoints, waypoints;
    std::vector<NdbAdf*> adfs;
};

extern NdbSurroundings ndbRadiusSlots[2];

enum NdbRadiusKinds {
    ndbNearAirports = 1,
    ndbNearVhfs = 2,
    ndbNearWaypoints = 4,
    ndbNearAdfs = 8,
    ndbNearAll = 15
};

// Compares distances in whole nm. Gives 2 when done, 0 for a slot that doesn't exist.
int NDBfindWithinRadius(double latitude, double longitude, double radius, int slot, int kinds = ndbNearAll);
unsigned NDBareaDistance(const NdbPlace* record, double latitude, double longitude); // 2000 without a record
void NDBfreeRadiusSlots();
