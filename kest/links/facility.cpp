#include "kest/links/facility.h"

#include "kest/components/nav/greatcircle.h"
#include "kest/navdb/lookups.h"

#include <limits>

std::optional<ControlWaypoint> FindNearestFacility(
    const std::string& identifier, double latitude, double longitude)
{
    std::optional<ControlWaypoint> nearest;
    float shortest = std::numeric_limits<float>::max();
    // Records of one identifier stand one behind the other.
    auto consider = [&](const auto* record) {
        for (; record && identifier == record->ident; record++) {
            const float distance
                = GreatCircleDistance(latitude, longitude, record->latitude, record->longitude);
            if (distance < shortest) {
                shortest = distance;
                nearest = { identifier, record->latitude, record->longitude };
            }
        }
    };
    const char* name = identifier.c_str();
    consider(NDBfindAnyIls(name));
    consider(NDBfindVhf(name));
    consider(NDBfindWaypoint(name));
    consider(NDBfindAdf(name));
    consider(NDBfindAirport(name));
    return nearest;
}
