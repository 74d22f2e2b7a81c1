// Moving, sizing, showing and ordering windows.
#pragma once

#include "platform/user/window.h"

namespace Layer {

// The frame for a window that is maximized now.
RECT Maximized(const Window& window);

// The desktop has another size or scale. The window stays at this place, or comes back into reach. On its own
// thread.
RECT OnSomeMonitor(const RECT& frame); // the same unless its monitor has gone, or there never was one
void StayOnDesktop(HWND window, POINT place);

// Tells the window by WM_MOVE and WM_SIZE what WM_WINDOWPOSCHANGED reports.
void TellPlace(const WINDOWPOS& position);

// Brings a window up without asking or telling anybody.
void Raise(HWND window);

// The frame itself changed: other borders, other scroll bars.
void ChangeFrame(HWND window);

}
