// What a picture of the flight display costs, with the software renderer's threads counted in: the arc view
// with the map at 2 NM, and a route of 50 waypoints.
#include "kest/display/instruments/models/hsiviewmode.h"
#include "tests/kest/display/gallery/flight.h"
#include "tools/bench/bench.h"

#include <ctime>

static void Measure(const std::string& name, const std::function<void()>& picture)
{
    constexpr int warmUp = 50, pictures = 200;
    std::clock_t start = 0;
    for (int i = -warmUp; i < pictures; i++) {
        start = i == 0 ? std::clock() : start;
        picture();
    }
    Bench::Report(
        name.c_str(), 1000.0 * (std::clock() - start) / CLOCKS_PER_SEC / pictures, "ms of processor");
}

// Named to run late, for it leaves the display's tasks and options changed.
static Bench::Area displayPicture("Whole picture of the flight display", [] {
    Instruments pfd;
    Flight flight(pfd);
    SetCountdown(pfd, 5, 0); // the attitude sensor is aligned
    for (int i = 0; i < 50; i++) {
        flight.Add("FIX", Flight::fix, i % 2 ? 35 : 55, 0.5 * i * i / 5 - 1);
        if (i == 4)
            flight.Activate();
    }
    flight.SetWind(310, 18);
    hsiViewMode.SetMode(HsiViewMode::arcWithMap);
    hsiViewMode.SetRangeIndex(0);
    pfd.Run(2000);

    auto turn = [&] {
        pfd.ahrs.heading += 0.01f;
        pfd.ahrs.roll += 0.01f;
    };
    Bench::Measure("the widgets and their blocks alone", [&] { pfd.Run(); });
    for (const auto& [width, height] : { std::pair(800, 600), std::pair(560, 420) }) {
        const std::string size = std::to_string(width) + " x " + std::to_string(height);
        auto show = [&] { pfd.Show(width, height); };
        auto look = [&] { pfd.At(0, 0); };
        Measure(size + ", changing", [&] { turn(), show(), look(); });
        Measure(size + ", changing, nobody looks", [&] { turn(), show(); });
        pfd.Run(5000); // until the filters rest
        Measure(size + ", unchanged", [&] { show(), look(); });
    }
});
