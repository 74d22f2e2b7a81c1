// The flight plan of a GPS navigator.
#pragma once

#include "kest/display/blocks/blockclient.h"

#include <algorithm>

struct [[gnu::packed]] RouteWaypoint {
    // Those that the map tells apart; there are others.
    enum Kind : int32_t { unnamed = 1, fix = 2, airport = 3, vor = 5, ndb = 8 };

    char ident[7] = {};
    int32_t number = -1; // the navigator's own
    uint8_t flagged = 0; // the leg that ends here is active
    double latitude = 0, longitude = 0;
    int32_t kind = 0;
};
static_assert(sizeof(RouteWaypoint) == 32);

struct [[gnu::packed]] RouteLeg {
    enum Type : int32_t { Gap, Straight, Arc };

    int32_t number = -1; // of the waypoint at which it starts
    int32_t type = Gap;
    double distance = 0; // nautical miles

    // Of an arc only.
    double course = 0; // at its start, magnetic
    double radius = 0; // nautical miles
    double angle = 0; // degrees, negative to the left
    double startLatitude = 0, startLongitude = 0;
    double endLatitude = 0, endLongitude = 0;
};
static_assert(sizeof(RouteLeg) == 72);

// Leg i joins waypoints i and i + 1. What lies beyond the count may be an earlier route.
struct [[gnu::packed]] GPSRouteData {
    static constexpr int waypointLimit = 201, legLimit = 200;

    int32_t destinationIndex = 0; // the last runway, else the last waypoint
    int32_t activeIndex = 0;
    int32_t lastIndex = 0;
    uint8_t hasRunway = 0;
    int32_t count = 0;
    RouteWaypoint waypoints[waypointLimit];
    RouteLeg legs[legLimit];
};
static_assert(sizeof(GPSRouteData) == 20849);

// Reads "PFD_GPS1RouteData" or "PFD_GPS2RouteData". The block has no sequence and never goes stale: a lost
// route has no waypoints.
class GPSRouteClient : public BlockClient {
public:
    using BlockClient::BlockClient;

    bool Open() override { return accessor.Open(GetName(), false); }
    float GetTimeout() const override { return 100; }
    uint32_t GetSequence() override { return ++queries; }
    bool Read() override { return accessor.Read(&record); }

    int GetWaypointCount() const { return Within(record.count, GPSRouteData::waypointLimit); }
    int GetActiveIndex() const { return record.activeIndex; }
    const RouteWaypoint& GetWaypoint(int i) const
    {
        return record.waypoints[Within(i, GPSRouteData::waypointLimit - 1)];
    }
    const RouteLeg& GetLeg(int i) const { return record.legs[Within(i, GPSRouteData::legLimit - 1)]; }
    bool IsWaypointFlagged(int i) const { return GetWaypoint(i).flagged; }

    GPSRouteData record; // as last read

private:
    static int Within(int number, int highest) { return std::clamp(number, 0, highest); }

    DataBlockAccessor accessor { sizeof(GPSRouteData) };
    uint32_t queries = 0;
};
