// The optional library that converts the panels of several configurations at start.
#pragma once

#include "kest/components/dynamiclibrary.h"

#include <string>

// Each operation answers 0 while there is no library, or it lacks the entry of that name.
class BulkConvLibrary {
public:
    bool Load(const std::string& applicationFolder);

    // Configurations are separated by ';'. 1 for success.
    int Run(const char* configurations, int controlKey, const char* panelFile, int reserved) const;
    int RunAsThread(const char* configurations, int controlKey, const char* panelFile, int reserved) const;
    int Stop() const;
    int IsRunning() const;

private:
    DynamicLibrary library;
};
