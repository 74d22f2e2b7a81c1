// What a flight plan is made of. Positions and directions in degrees, distances in nm.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

enum FlightPlanWaypointFlag : int32_t { // most bits reach the displays, also those without a name
    flightPlanFix = 0x400, // every waypoint of the control head
    flightPlanWeather = 0x800, // the weather receiver lists it
    flightPlanTurnCounted = 0x200000, // the three turn values are announced to the displays
    flightPlanTurnSent = 0x400000, // and sent
};

struct FlightPlanWaypoint {
    double latitude = 0, longitude = 0;
    int32_t flags = 0;
    double turn1 = 0, turn2 = 0, turn3 = 0;
    std::string identifier; // empty for the present position
    std::string secondText, thirdText, fourthText;
};

struct FlightPlanArc {
    double latitude = 0, longitude = 0; // of the centre
    double startRadial = 0, sweep = 0; // true
    double radius = 0;
    int32_t value = 0; // the caller's
};

struct FlightPlanSegment {
    double firstLatitude = 0, firstLongitude = 0, secondLatitude = 0, secondLongitude = 0;
    uint8_t mark = 0;
};

struct FlightPlanTrack {
    using Point = std::array<uint8_t, 16>;

    int32_t firstValue = 0, secondValue = 0;
    uint8_t mark = 0;
    std::string firstText, secondText, thirdText;
    std::vector<Point> points;
};

struct FlightPlanKind4 {
    double latitude = 0, longitude = 0;
};

struct FlightPlanKind5 {
    double longitude = 0, latitude = 0;
    std::string identifier;
};

enum FlightPlanRouteFlag : int32_t { // the displays get bits 1 to 4
    flightPlanNew = 1 << 0, // only in the frame in which the plan was started
    flightPlanValid = 1 << 3,
    flightPlanTransmit = 1 << 26,
};

struct FlightPlanRoute {
    int32_t flags = 0;
    int32_t fromIndex = 0, toIndex = 0; // of the active leg
    double waypointCount = 0; // of the nodes that follow
    std::string text;
};
