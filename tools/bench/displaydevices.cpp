// The flight display's sensors, radios, autopilot and engine.
#include "tools/bench/bench.h"

#include "tests/kest/display/devices/cruise.h"

#include <memory>

static Bench::Area devices("Flight display: sensors, radios, autopilot and engine", [] {
    auto cruise = std::make_unique<Cruise>();
    for (int second = 0; second < 12; second++) // until the route has come
        cruise->FlyOneSecond();
    Bench::Measure("one second of flight, 50 waypoints", [&] { cruise->FlyOneSecond(); });
});
