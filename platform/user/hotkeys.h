// Keys that a window has reserved for the time that the program is active.
#pragma once

#include <winuser.h>

namespace Layer {

// True when a window has reserved the key with the modifiers that are held: it gets WM_HOTKEY.
bool TakeHotKey(int key);
void ForgetHotKeys(HWND window);

}
