// The beginning and the end of windows.
#pragma once

#include <winuser.h>

namespace Layer {

// All that a window stands in hears of its beginning and its end, and of presses in it.
void NotifyParents(HWND window, UINT event);
void NotifyParentsOfPress(HWND window, UINT event, POINT position);

// Those of the calling thread that are left when it ends: their procedures aren't run any more.
void DestroyWindowsOfThread();

}
