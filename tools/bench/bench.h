// Named measurements, one file for each area.
#pragma once

#include <functional>

namespace Bench {

// Takes part by being defined: static Area drawing("Drawing", [] { ... }); Areas run in order of name.
struct Area {
    Area(const char* name, std::function<void()> measure);
};

// Adds a line to the area's part of the table: the best of several runs, since others use the machine too.
void Measure(const char* name, const std::function<void()>& run);
// Adds a figure that was measured otherwise.
void Report(const char* name, double value, const char* unit);

}
