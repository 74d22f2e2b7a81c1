// Keys that a window has reserved for the time that the program is active.
#pragma once

#include <winuser.h>

namespace Layer {

// True when the key, with the others that are held, belongs to a window: that one is told.
bool TakeHotKey(int key);
void ForgetHotKeys(HWND window);

}
