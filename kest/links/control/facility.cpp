// Finds what a pilot means by an identifier.
#include "kest/components/nav/greatcircle.h"
#include "kest/links/control/controlhead.h"
#include "kest/navdb/lookups.h"

constexpr int mostCandidates = 32;

// The localizer, radio station, waypoint or airport of that name that lies nearest to the selected waypoint,
// or to the aircraft.
bool CSHWCONTROL::FindNearestFacility(const std::string& identifier, ControlWaypoint* entry) const
{
    const ControlWaypoint* near = channel.selectedIndex > 0 ? waypoints.Find(channel.selectedIndex) : nullptr;
    const double latitude = near ? near->latitude : in.latitude;
    const double longitude = near ? near->longitude : in.longitude;

    int candidates = 0;
    float shortest = 0;
    // Records of one identifier stand one behind the other.
    auto consider = [&](const auto* record) {
        for (; record && identifier == record->ident && candidates < mostCandidates; record++) {
            const float distance
                = GreatCircleDistance(latitude, longitude, record->latitude, record->longitude);
            if (++candidates == 1 || distance < shortest) {
                shortest = distance;
                *entry = { identifier, record->latitude, record->longitude };
            }
        }
    };
    const char* name = identifier.c_str();
    consider(NDBfindIlsNearest(name, latitude, longitude));
    consider(NDBfindVhf(name));
    consider(NDBfindWaypoint(name));
    consider(NDBfindAdf(name));
    consider(NDBfindAirport(name));
    return candidates > 0;
}
