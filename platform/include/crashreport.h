#pragma once

#include <string>

#pragma GCC visibility push(default)

// From now on a crash adds a readable report to this file before it ends the program.
void ReportCrashesTo(const std::string& path);

#pragma GCC visibility pop
