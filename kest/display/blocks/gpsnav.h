// What a GPS navigator says about the active leg.
#pragma once

#include "kest/display/blocks/blockclient.h"

struct [[gnu::packed]] GPSNavData {
    uint32_t sequence = 0;
    char waypoint[6] = {};
    double distance = 0; // nautical miles
    double bearing = 0, desiredTrack = 0; // magnetic
    double trueDesiredTrack = 0;
    double ete = 0; // seconds
    double lateralScale = 0; // nautical miles at full scale
    double horizontalDeviation = 0, verticalDeviation = 0; // 1 is full scale
    int32_t label275 = 0, label261 = 0; // ARINC bits 11 to 29
    uint32_t label121Word = 0;
    uint8_t waypointStatus = StatusUnsupported;
    uint8_t distanceStatus = StatusUnsupported;
    uint8_t bearingStatus = StatusUnsupported;
    uint8_t desiredTrackStatus = StatusUnsupported;
    uint8_t trueDesiredTrackStatus = StatusUnsupported;
    uint8_t eteStatus = StatusUnsupported;
    uint8_t lateralScaleStatus = StatusUnsupported;
    uint8_t horizontalDeviationStatus = StatusUnsupported;
    uint8_t verticalDeviationStatus = StatusUnsupported;
    uint8_t flightPlanStatus = StatusUnsupported;
    uint8_t label275Status = StatusUnsupported;
    uint8_t label261Status = StatusUnsupported;
};
static_assert(sizeof(GPSNavData) == 98);

// Of "PFD_GPS1NavigationData" or "PFD_GPS2NavigationData".
class GPSNavClient : public TypedClient<GPSNavData> {
public:
    explicit GPSNavClient(const char* name)
        : TypedClient(name, 2.5f)
    {
    }
};
