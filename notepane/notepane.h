// What notepane.dll exports: rich text in a window of the caller's, without a window of its own.
#pragma once

#include <windows.h>

struct ControlWindow;

// Read-only, over the window's client area; 0 when it can't be made.
EXPORTED int CreateControlWindow(HWND window, int isTransparent, ControlWindow** control);
EXPORTED int DestroyControlWindow(ControlWindow** control);

// The caller passes on every message of its window. WM_PAINT brings the DC in wParam, and in lParam the
// rectangle that is due or null; a transparent control draws over what the DC shows.
EXPORTED LRESULT SendControlWindow(
    ControlWindow* control, HWND window, UINT message, WPARAM wParam, LPARAM lParam);
