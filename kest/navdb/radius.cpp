#include "kest/navdb/radius.h"

#include "kest/components/nav/greatcircle.h"

NdbSurroundings ndbRadiusSlots[2];

bool NDBfindWithinRadius(double latitude, double longitude, double radius, int slot, int kinds)
{
    if (slot < 0 || slot > 1)
        return false;
    NdbSurroundings& near = ndbRadiusSlots[slot];
    near = {};

    auto collect = [&](int kind, auto& table, auto take) {
        for (auto& bucket : table) {
            for (auto& record : bucket) {
                if ((kinds & kind) && record.type
                    && GreatCircleDistance(latitude, longitude, record.latitude, record.longitude) <= radius)
                    take(&record);
            }
        }
    };
    collect(ndbNearAirports, ndb.airports, [&](NdbAirport* airport) { near.airports.push_back(airport); });
    collect(ndbNearVhfs, ndb.vhfs, [&](NdbVhf* vhf) { near.vhfs.push_back(vhf); });
    collect(ndbNearWaypoints, ndb.waypoints, [&](NdbWaypoint* waypoint) {
        (waypoint->terminal == 'T' ? near.terminalWaypoints : near.waypoints).push_back(waypoint);
    });
    collect(ndbNearAdfs, ndb.adfs, [&](NdbAdf* adf) { near.adfs.push_back(adf); });
    return true;
}

void NDBfreeRadiusSlots()
{
    for (NdbSurroundings& slot : ndbRadiusSlots)
        slot = {};
}
