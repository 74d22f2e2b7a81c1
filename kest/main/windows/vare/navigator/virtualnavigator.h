// A miniature that pops up on a virtual panel: dragging its frame scrolls the panel, letting go closes it.
#pragma once

#include <optional>
#include <windows.h>

struct VARE_PANEL;

struct VAREVirtualNavigator {
    HWND window = nullptr; // none while it is closed
    VARE_PANEL* panel = nullptr;
    RECT view {}; // what the panel showed when it opened
    std::optional<POINT> anchor; // where the button went down, when that was in the view
};
extern VAREVirtualNavigator virtualNavigator;

int IBISregisterVirtualNavigator();
void IBISdestroyVirtualNavigator(); // and its class
void IBISopenVirtualNavigator(HWND panelWindow, int x, int y);
LRESULT IBISvirtualNavigatorWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
