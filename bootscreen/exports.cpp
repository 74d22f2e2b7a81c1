// The splash's functions, which the start-up program looks up by name, with the types in outsidelibraries.h.
#include "bootscreen/bootscreen.h"

static CBootScreen bootScreen;

EXPORTED int LibraryMain(HINSTANCE library, DWORD reason)
{
    if (reason == DLL_PROCESS_ATTACH) // not at the end: the splash's thread may still read it
        bootScreen.instance = library;
    return TRUE;
}

EXPORTED int Run(HWND mainWindow, int show)
{
    bootScreen.Run(mainWindow, show);
    return 1;
}

EXPORTED int Close()
{
    bootScreen.Close();
    return 1;
}

EXPORTED int SetApplication(const char* simulationPath, HICON icon)
{
    return bootScreen.SetApplication(simulationPath, icon);
}

EXPORTED bool LoadOptions(const char* folders) { return bootScreen.LoadOptions(folders); }

EXPORTED bool IsRunning() { return bootScreen.IsRunning(); }

EXPORTED const char* SetApplicationTitle(const char* title) { return bootScreen.SetApplicationTitle(title); }
