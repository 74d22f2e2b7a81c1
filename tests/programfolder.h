#pragma once

#include <string>
#include <windows.h>

// A folder below the program's, spelled as the program would: whatever the names above it are, it can stand
// in a list of folders.
inline std::string ListedFolder(const char* below)
{
    char before[MAX_PATH], folder[MAX_PATH];
    GetCurrentDirectoryA(sizeof before, before);
    SetCurrentDirectoryA((PROGRAM_FOLDER + std::string(below)).c_str());
    GetCurrentDirectoryA(sizeof folder, folder);
    SetCurrentDirectoryA(before);
    return folder;
}
