// The beginning and the end of windows.
#pragma once

#include <winuser.h>

namespace Layer {

// WM_PARENTNOTIFY to all parents of a window: it is created or destroyed, or the mouse was pressed in it.
void NotifyParents(HWND window, UINT event);
void NotifyParentsOfPress(HWND window, UINT event, POINT position);

// The calling thread ends, and with it the windows that it hasn't destroyed: their procedures don't run.
void DestroyWindowsOfThread();

}
