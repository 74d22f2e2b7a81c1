// Places of panels and rectangles of windows.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// Moves and sizes a panel, and scales its items with it.
void IBISsetSize(VARE_PANEL* panel, double left, double top, double right, double bottom);
void PlaceInParent(VARE_PANEL& panel); // where its parent's file has it

// How far the main window is scrolled over the virtual screen, on which layouts and captured places lie.
POINT MainWindowScroll();

RECT ClientInMainWindow(HWND window); // a window's client area, in the main window's coordinates
RECT WindowInMainWindow(HWND window); // the same with the frame
POINT PointerIn(HWND window); // in its client area
void IBISclientToScreenRect(HWND window, RECT* rect);
void IBISscreenToClientRect(HWND window, RECT* rect);
