// Reads in the background the pictures that the panels of the layouts still lack, the default layout's first.
// The thread only reads files: the sets get their pictures on the simulation thread.
#pragma once

#include <string>
#include <windows.h>

struct VARE_BITMAP;

bool IBISstartPreload(); // false while one runs, or when there is no thread to be had
DWORD WINAPI IBISpreloadThread(void*);
bool VARE_PreloadBitmap(
    const std::string& path, VARE_BITMAP* bitmap); // through the panel folders; no message

// Gives the sets what the thread has read, once it has ended. Panels are only destroyed after that.
void FinishPreload(DWORD patience);
