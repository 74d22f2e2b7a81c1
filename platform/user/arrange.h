// Moving, sizing, showing and ordering windows.
#pragma once

#include "platform/user/window.h"

namespace Layer {

// The frame for a window that is maximized now.
RECT Maximized(const Window& window);

RECT OnSomeMonitor(const RECT& frame); // moved into reach if its middle is on no monitor
// After the desktop has changed its size or scale: the window stays at this place, or comes back into reach.
void StayOnDesktop(HWND window, POINT place);

// Tells the window by WM_MOVE and WM_SIZE what WM_WINDOWPOSCHANGED reports.
void TellPlace(const WINDOWPOS& position);

// Puts a window on top of the z-order and sends no messages.
void Raise(HWND window);

// The frame itself changed: other borders, other scroll bars.
void ChangeFrame(HWND window);

}
