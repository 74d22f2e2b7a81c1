// The optional library that converts the panels of several configurations at start.
#pragma once

#include "kest/components/dynamiclibrary.h"

#include <string>

class BulkConvLibrary : DynamicLibrary {
public:
    bool Load(const std::string& applicationFolder);

    // Configurations are separated by ';'. 1 for success.
    IMPORTED(Run, int(const char* configurations, int controlKey, const char* panelFile, int reserved));
    IMPORTED(
        RunAsThread, int(const char* configurations, int controlKey, const char* panelFile, int reserved));
    IMPORTED(Stop, int());
    IMPORTED(IsRunning, int());
};
