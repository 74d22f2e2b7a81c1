// Places of panels and rectangles of windows.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// What the panel carries follows its size.
void IBISsetSize(VARE_PANEL* panel, double left, double top, double right, double bottom);
void PlaceInParent(VARE_PANEL& panel); // where its parent's file has it

// Layouts and captured places lie on the virtual screen: that much of it is left of and above the main
// window.
POINT MainWindowScroll();

RECT ClientInMainWindow(HWND window); // its client area there
RECT WindowInMainWindow(HWND window); // with its frame
POINT PointerIn(HWND window); // in its client area
void IBISclientToScreenRect(HWND window, RECT* rect);
void IBISscreenToClientRect(HWND window, RECT* rect);
