// What one GPS receiver tells: where the aircraft is, and its route.
#pragma once

#include "outside/kr7300/decoders/reading.h"
#include "outside/weather/products.h"

#include <array>
#include <span>

namespace Mfd {

using Weather::Position;

struct Waypoint {
    Position position;
    char name[13] = "";
};

class Navigator {
public:
    void Take(std::string_view bytes);

    std::optional<Position> Place() const;
    std::span<const Waypoint> Route() const; // empty unless all of it has come
    size_t Active() const { return route.active; } // the waypoint that is flown to

    Reading variation, groundSpeed, track; // directions are true
    Reading distance, bearing, desiredTrack;
    Reading crossTrack; // nm that the aircraft is right of its course

private:
    struct Plan {
        std::array<Waypoint, 128> waypoints;
        size_t count = 0, active = 0;
    };

    void TakeValue(Word word);
    void TakePlanWord(Word word);
    void EndWaypoint();

    Reading latitude, longitude;
    Plan route, arriving;
    size_t announced = 0; // waypoints of the arriving plan; 0 once it has a flaw
    Waypoint waypoint;
    uint32_t checksum = 0;
    Moment planHeard;
};

}
