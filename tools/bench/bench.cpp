// Prints how fast this machine carries the trainer.
//   bench          everything
//   bench NAME     the areas whose name holds NAME
#include "tools/bench/bench.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <string>
#include <vector>

namespace Bench {

struct Entry {
    std::string name;
    std::function<void()> measure;
};

static std::vector<Entry>& Areas()
{
    static std::vector<Entry> areas;
    return areas;
}

Area::Area(const char* name, std::function<void()> measure)
{
    Areas().push_back({ name, std::move(measure) });
}

void Measure(const char* name, const std::function<void()>& run)
{
    using Clock = std::chrono::steady_clock;
    double best = 1e9, spent = 0;
    for (int i = 0; i < 5 || spent < 200; i++) { // at least five runs and 200 ms
        auto start = Clock::now();
        run();
        double taken = std::chrono::duration<double, std::milli>(Clock::now() - start).count();
        best = std::min(best, taken);
        spent += taken;
    }
    Report(name, best, "ms");
}

void Report(const char* name, double value, const char* unit)
{
    printf("  %-44s %9.3f %s\n", name, value, unit);
}

}

int main(int count, char** arguments)
{
    std::string wanted = count > 1 ? arguments[1] : "";
    std::ranges::sort(Bench::Areas(), {}, &Bench::Entry::name);
    for (const Bench::Entry& area : Bench::Areas()) {
        if (area.name.find(wanted) == std::string::npos)
            continue;
        printf("%s\n", area.name.c_str());
        area.measure();
    }
}
