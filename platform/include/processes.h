// The other programs that the user runs.
#pragma once

#include <string>
#include <vector>
#include <windef.h>

#pragma GCC visibility push(default)

struct RunningProgram {
    DWORD id, parent;
    DWORD starter; // the one that has begun it by CreateProcess, or what it stems from; 0 for none
    std::string name; // of its file, without the folder
};

std::vector<RunningProgram> RunningPrograms();

// Lets the program end by itself: one with windows as when its user closes them, so that it can offer to
// save. OpenProcess and TerminateProcess are there for those that don't.
bool AskToEnd(DWORD id);
bool ShowsWindows(DWORD id); // on the desktop

#pragma GCC visibility pop
