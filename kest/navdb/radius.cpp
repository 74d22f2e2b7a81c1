#include "kest/navdb/radius.h"

#include "kest/navdb/area.h"

NdbSurroundings ndbRadiusSlots[2];

unsigned NDBareaDistance(const NdbPlace* record, double latitude, double longitude)
{
    return record ? NDBflatDistance(latitude, longitude, record->latitude, record->longitude) : 2000;
}

int NDBfindWithinRadius(double latitude, double longitude, double radius, int slot, int kinds)
{
    if (slot < 0 || slot > 1)
        return 0;
    NdbSurroundings& near = ndbRadiusSlots[slot];
    near = {};

    const NdbBox box(latitude, longitude, radius);
    auto collect = [&](int kind, auto& table, auto take) {
        for (auto& bucket : table) {
            for (auto& record : bucket) {
                if ((kinds & kind) && record.type && box.Holds(record.latitude, record.longitude)
                    && NDBareaDistance(&record, latitude, longitude) <= radius)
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
    return 2;
}

void NDBfreeRadiusSlots()
{
    for (NdbSurroundings& slot : ndbRadiusSlots)
        slot = {};
}
