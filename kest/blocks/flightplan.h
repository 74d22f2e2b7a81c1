// The flight plan on its way from the control head to the displays and the weather receiver.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

enum FlightPlanWaypointFlag : int32_t {
    flightPlanFix = 0x400, // every waypoint of the control head
    flightPlanWeather = 0x800, // the weather receiver lists it
};

struct FlightPlanWaypoint {
    double latitude = 0, longitude = 0; // degrees
    int32_t flags = 0;
    double turn1 = 0, turn2 = 0, turn3 = 0;
    std::string identifier; // empty for the present position
};

enum FlightPlanRouteFlag : int32_t {
    flightPlanNew = 1 << 0, // only in the frame in which the plan was started
    flightPlanValid = 1 << 3,
    flightPlanTransmit = 1 << 26,
};

struct FlightPlanRoute {
    int32_t flags = 0;
    int32_t fromIndex = 0, toIndex = 0; // of the active leg
};

// Copied whole, every frame; a copy reuses the memory of the plan before it.
struct FlightPlanList {
    FlightPlanRoute route;
    std::vector<FlightPlanWaypoint> waypoints;
};
