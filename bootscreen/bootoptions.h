// How the splash looks: bootscreen.dat in one of the option folders.
#pragma once

#include <string>
#include <windows.h>

struct BootOptions {
    bool found = false;
    std::string background; // path of the picture
    bool showsModule = false, showsPercent = true;
    POINT moduleLine { 1, 1 };
    POINT barPlace { 1, 1 };
    SIZE barSize { 100, 10 };
};

// The list's first folder that holds the file decides; an item may also be the path of a file in that folder.
BootOptions ReadBootOptions(const std::string& folders);
