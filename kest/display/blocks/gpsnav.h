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

// Reads "PFD_GPS1NavigationData" or "PFD_GPS2NavigationData".
class GPSNavClient : public TypedClient<GPSNavData> {
public:
    explicit GPSNavClient(const char* name)
        : TypedClient(name, 2.5f)
    {
    }

    bool IsInstalled() const; // according to the setup

    const char* GetNextWaypointId() const
    {
        return Checked<Bel::Client::BadNextWpt>(record.waypoint, record.waypointStatus);
    }
    double GetDistance() const
    {
        return Checked<Bel::Client::BadNextWpt>(record.distance, record.distanceStatus);
    }
    double GetBearing() const
    {
        return Checked<Bel::Client::BadNextWpt>(record.bearing, record.bearingStatus);
    }
    double GetDesiredTrack() const
    {
        return Checked<Bel::Client::BadNextWpt>(record.desiredTrack, record.desiredTrackStatus);
    }
    double GetDesiredTrackTrue() const
    {
        return Checked<Bel::Client::BadNextWpt>(record.trueDesiredTrack, record.trueDesiredTrackStatus);
    }
    double GetEte() const { return Checked<Bel::Client::BadNextWpt>(record.ete, record.eteStatus); }

    // These never throw. Those called "Valid" give a status, which says whether the value may be shown.
    double GetHorizontalDev() const { return record.horizontalDeviation; }
    double GetVerticalDev() const { return record.verticalDeviation; }
    uint8_t GetHorizontalDevPercentValid() const { return FreshStatus(record.horizontalDeviationStatus); }
    uint8_t GetVerticalDevPercentValid() const { return FreshStatus(record.verticalDeviationStatus); }
    uint8_t GetHSIValid() const { return FreshStatus(record.flightPlanStatus); }

    bool TestFmsAnnunciation(int32_t mask) const
    {
        return Checked<Bel::Client::BadFmsAnn>(record.label275, record.label275Status) & mask;
    }
    bool IsTerminalScale() const { return ScaleCode() == 1; }
    bool IsApproachScale() const { return ScaleCode() == 2; }

private:
    int ScaleCode() const
    {
        return Checked<Bel::Client::BadWrd261Ann>(record.label261, record.label261Status) >> 14 & 7;
    }
};
