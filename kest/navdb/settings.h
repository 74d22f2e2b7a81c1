// Which folder the database is loaded from, and which of its files.
#pragma once

#include <string>

struct NdbSettings {
    std::string folder; // PATH_NDB at first
    std::string homeFolder; // the one that the system started with
    std::string previousFolder; // where a failed load goes back to
    unsigned loadMask = 0;
    bool initialised = false;
};

extern NdbSettings ndbSettings;

constexpr unsigned ndbStandardFiles = 0x3ffff;

// The first call in the process fixes the mask and gives false, any later one gives true.
bool NDBinit(unsigned loadMask);
