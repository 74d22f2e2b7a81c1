// The loop in which mouse and keys lead through a window's menus until an item is chosen.
#pragma once

#include <winuser.h>

namespace Layer {

void TrackMenuBarByMouse(HWND window, POINT pressed);
void TrackMenuBarByKey(HWND window, char letter); // 0 only marks the first name

}
