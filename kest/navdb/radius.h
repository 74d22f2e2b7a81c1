// Everything within a distance of a place, in the order of the database. Two results can be kept side by
// side.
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

// The radius is in nm. False for a slot that doesn't exist.
bool NDBfindWithinRadius(double latitude, double longitude, double radius, int slot, int kinds = ndbNearAll);
void NDBfreeRadiusSlots();
