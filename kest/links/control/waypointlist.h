// The pilot's waypoints, in the order of flight. A leg leads from each to the next; the one that is flown to
// is the active one.
#pragma once

#include <string>
#include <vector>

struct ControlWaypoint {
    std::string identifier; // at most 11 characters, as in snapshots
    double latitude = 0, longitude = 0;
};

constexpr const char* presentPosition = "PPOS";

class WaypointList {
public:
    static constexpr int capacity = 50; // snapshots have so many places, and the panel so many lines

    WaypointList() { waypoints.reserve(capacity); }

    const std::vector<ControlWaypoint>& All() const { return waypoints; }
    const ControlWaypoint* Find(int index) const;
    int Active() const { return active; } // 0 while no leg is flown
    bool IsFull() const { return waypoints.size() == capacity; }

    void Clear();
    void Restore(std::vector<ControlWaypoint> saved, int savedActive);
    // After the selected one, or at the end.
    void Add(ControlWaypoint waypoint, int selected);
    void Remove(int index);
    // The first can't be active: no leg leads to it. When the last one is reached, it stays active; but at
    // the last one of a full list the route ends, and none is active.
    bool Activate(int index); // false when nothing changes
    // Straight to the first one; false when there is no room for the present position before it.
    bool FlyToFirst(double fromLatitude, double fromLongitude);

private:
    std::vector<ControlWaypoint> waypoints;
    int active = 0;
};
