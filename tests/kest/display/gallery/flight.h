#pragma once

#include "kest/display/blocks/gpsnav.h"
#include "kest/display/blocks/gpsposition.h"
#include "kest/display/blocks/gpsroute.h"
#include "kest/display/blocks/vhfnav.h"
#include "kest/display/common/maths.h"
#include "tests/kest/display/gallery/instruments.h"

#include <cstring>

// A navigator in still air on a leg to ALTAM, with its VHF receiver on a VOR. Its route is empty.
struct Flight {
    static constexpr double latitude = 37.7, longitude = -121.8, variation = 14;
    using enum RouteWaypoint::Kind;

    explicit Flight(Instruments& pfd, const std::string& unit = "1")
        : pfd(pfd)
        , position(pfd.Block<GPSPositionData>("PFD_GPS" + unit + "PositionData"))
        , leg(pfd.Block<GPSNavData>("PFD_GPS" + unit + "NavigationData"))
        , route(pfd.Block<GPSRouteData>("PFD_GPS" + unit + "RouteData"))
        , receiver(pfd.Block<VHFNavData>("PFD_VHF" + unit + "NavData"))
    {
        position = { .latitude = latitude, .longitude = longitude, .magVariation = variation };
        position.latitudeStatus = position.longitudeStatus = position.magVariationStatus
            = position.groundSpeedStatus = position.groundTrackStatus = StatusValid;
        SetWind(0, 0);

        leg = { .waypoint = "ALTAM",
            .distance = 4.6,
            .bearing = 55,
            .desiredTrack = 50,
            .trueDesiredTrack = 50 + variation,
            .ete = 129,
            .horizontalDeviation = 0.25 };
        leg.waypointStatus = leg.distanceStatus = leg.bearingStatus = leg.desiredTrackStatus
            = leg.trueDesiredTrackStatus = leg.eteStatus = leg.horizontalDeviationStatus
            = leg.flightPlanStatus = StatusValid;

        receiver = { .frequency = 116, .bearing = 98, .course = 90, .flags = { .toFrom = FlagTo } };
        receiver.frequencyStatus = receiver.bearingStatus = receiver.courseStatus
            = receiver.horizontalDeviationStatus = receiver.flagsStatus = StatusValid;
    }

    // For the heading and the airspeed as they are now.
    void SetWind(double from, double knots)
    {
        double north = pfd.adc.trueAirspeed * CosDeg(pfd.ahrs.heading) - knots * CosDeg(from);
        double east = pfd.adc.trueAirspeed * SinDeg(pfd.ahrs.heading) - knots * SinDeg(from);
        position.groundSpeed = std::hypot(north, east);
        position.groundTrack = RadToDeg(std::atan2(east, north));
    }

    // At a magnetic bearing and in nautical miles from the aircraft, by a straight leg.
    RouteWaypoint& Add(const char* name, RouteWaypoint::Kind kind, double bearing, double distance)
    {
        if (route.count > 0)
            route.legs[route.count - 1].type = RouteLeg::Straight;
        RouteWaypoint& waypoint = route.waypoints[route.count++];
        strncpy(waypoint.ident, name, sizeof waypoint.ident - 1);
        waypoint.kind = kind;
        waypoint.latitude = latitude + distance * CosDeg(bearing + variation) / 60;
        waypoint.longitude = longitude + distance * SinDeg(bearing + variation) / 60 / CosDeg(latitude);
        return waypoint;
    }

    // Of the leg to the last waypoint.
    void Activate()
    {
        route.activeIndex = route.count - 1;
        route.waypoints[route.activeIndex].flagged = true;
    }
    void Bend(double course, double radius, double angle)
    {
        const RouteWaypoint& start = route.waypoints[route.count - 2];
        route.legs[route.count - 2] = { .type = RouteLeg::Arc,
            .course = course,
            .radius = radius,
            .angle = angle,
            .startLatitude = start.latitude,
            .startLongitude = start.longitude };
    }

    Instruments& pfd;
    GPSPositionData& position;
    GPSNavData& leg;
    GPSRouteData& route;
    VHFNavData& receiver;
};

// How far the attitude sensor is with its alignment.
inline AdahrsSection& SetCountdown(Instruments& pfd, int state, double seconds)
{
    AdahrsSection& section = pfd.Block<AdahrsSection>("PFD_Countdown1_DATA");
    section.state = state;
    section.countdown = seconds;
    section.secondTime = 7.9;
    section.stateStatus = section.firstTimeStatus = section.secondTimeStatus = section.countdownStatus
        = StatusValid;
    return section;
}
