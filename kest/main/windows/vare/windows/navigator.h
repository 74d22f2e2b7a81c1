// The window that lists the layouts.
#pragma once

#include <windows.h>

struct LayoutNavigator {
    HWND window = nullptr; // none until it is first shown
    bool showRequested = false; // the window follows in the next frame
};
inline LayoutNavigator layoutNavigator;
