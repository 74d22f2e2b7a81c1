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

// A program with windows may offer to save when they close, as by their close buttons; false where it shows
// none that can be asked. OpenProcess and TerminateProcess are there for those that don't end.
bool CloseWindows(DWORD id);
bool DrawsWindows(DWORD id); // also where none can be found, as on another desktop
bool AskToEnd(DWORD id); // one without windows

#pragma GCC visibility pop
