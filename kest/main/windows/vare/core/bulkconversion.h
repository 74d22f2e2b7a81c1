// The optional library that converts the panels of several configurations at start.
#pragma once

#include <string>

// Configurations are separated by ';'. False when there is no such library or it failed.
bool RunBulkConversion(
    const std::string& applicationFolder, const std::string& configurations, const std::string& panelFile);
