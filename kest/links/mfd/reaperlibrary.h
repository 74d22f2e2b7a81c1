// The outside library that ends programs by name.
#pragma once

#include "kest/components/dynamiclibrary.h"

struct ReaperLibrary : DynamicLibrary {
    IMPORTED(Reaper, int(const char* names)); // separated by ';'
    IMPORTED(DisplayRunningProcesses, int());
};
