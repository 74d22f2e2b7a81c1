#include "kest/links/control/waypointlist.h"

#include <utility>

const ControlWaypoint* WaypointList::Find(int index) const
{
    return index >= 0 && index < int(waypoints.size()) ? &waypoints[index] : nullptr;
}

void WaypointList::Clear()
{
    waypoints.clear();
    active = 0;
}

void WaypointList::Restore(std::vector<ControlWaypoint> saved, int savedActive)
{
    waypoints = std::move(saved);
    waypoints.reserve(capacity);
    active = Find(savedActive) ? savedActive : 0;
}

void WaypointList::Add(ControlWaypoint waypoint, int selected)
{
    if (IsFull())
        return;
    const int count = int(waypoints.size()), index = Find(selected) ? selected + 1 : count;
    waypoints.insert(waypoints.begin() + index, std::move(waypoint));
    if (index == 1)
        active = 1;
    else if (active > 0 && active >= index)
        active++;
}

void WaypointList::Remove(int index)
{
    if (!Find(index))
        return;
    waypoints.erase(waypoints.begin() + index);
    if (active > index && active > 1)
        active--;
    if (!Find(active))
        active = 0;
}

bool WaypointList::Activate(int index)
{
    if (index < capacity && (index < 1 || !Find(index)))
        return false;
    active = index < capacity ? index : 0;
    return true;
}

bool WaypointList::FlyToFirst(double fromLatitude, double fromLongitude)
{
    if (waypoints.empty() || waypoints.front().identifier != presentPosition) {
        if (IsFull())
            return false;
        waypoints.insert(waypoints.begin(), { presentPosition, fromLatitude, fromLongitude });
    }
    return Activate(1);
}
