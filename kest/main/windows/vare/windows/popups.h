// Panels that a click opens at another place, and the cursors that tell of it.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// A click on a panel with a pop-up place opens or closes it. False when the click is for the panel itself.
bool TogglePopup(VARE_PANEL& panel, POINT click);
// The same for a press on a child window. False when a list or entry of an open pop-up takes the press.
bool TogglePopupByChild(VARE_PANEL& panel, bool isOnControl);
bool HasControlAt(const VARE_PANEL& panel, POINT at); // a list or an entry

// A mouse hook. It drops the second press of a double click when that meets another window than the first: it
// was meant for one that has closed since, or is covered.
LRESULT DropLeftOverPress(int code, WPARAM message, LPARAM detail);

// False leaves the cursor to the system.
bool SetPanelCursor(const VARE_PANEL* panel, HWND window);
