// Finds what a pilot means by an identifier.
#pragma once

#include "kest/links/waypointlist.h"

#include <optional>

// The localizer, radio station, waypoint or airport of that name that lies nearest to the position.
std::optional<ControlWaypoint> FindNearestFacility(
    const std::string& identifier, double latitude, double longitude);
