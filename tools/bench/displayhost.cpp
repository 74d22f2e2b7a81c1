// The flight display with all its tasks, fed over its socket. Nobody looks at its pictures here.
#include "tests/kest/display/rig.h"
#include "tools/bench/bench.h"

#include <chrono>
#include <ctime>
#include <optional>

template <typename Work> static void Time(const char* name, const char* processorName, Work work)
{
    auto start = std::chrono::steady_clock::now();
    std::clock_t processor = std::clock();
    work();
    Bench::Report(name, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(), "s");
    Bench::Report(processorName, double(std::clock() - processor) / CLOCKS_PER_SEC, "s");
}

// A trainer that runs beside us keeps its port, its semaphores and its blocks.
[[maybe_unused]] static const bool ownNames = SetEnvironmentVariableA("LAYER_NAMES", "private");

// Named to run late, for it leaves the clock stopped.
static Bench::Area displayHost("Whole flight display", [] {
    std::optional<DisplayRig> rig;
    Time("start", "  of processor time", [&] { rig.emplace(); });
    double heading = 0;
    rig->eachTick = [&] {
        rig->SendAttitude({ .heading = heading += 0.3, .roll = 15 });
        rig->SendAirData({ .altitude = 3000 });
    };
    Time("a minute on the stopped clock", "  of processor time", [&] { rig->Advance(60'000); });
});
