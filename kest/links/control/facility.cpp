#include "kest/links/control/controlhead.h"
#include "kest/navdb/lookups.h"

// The localizer, radio station, waypoint or airport of that name that lies nearest to the selected waypoint,
// or to the aircraft.
bool CSHWCONTROL::FindNearestFacility(const std::string& identifier, ControlWaypoint* entry) const
{
    const ControlWaypoint* near = channel.selectedIndex > 0 ? waypoints.Find(channel.selectedIndex) : nullptr;
    const double latitude = near ? near->latitude : in.latitude;
    const double longitude = near ? near->longitude : in.longitude;

    const NdbPlace* nearest = NDBfindFacilityNearest(identifier.c_str(), latitude, longitude);
    if (nearest)
        *entry = { identifier, nearest->latitude, nearest->longitude };
    return nearest;
}
