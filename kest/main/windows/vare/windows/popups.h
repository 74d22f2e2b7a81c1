// Panels that a click opens at another place, and the cursors that tell of it.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// A click on a panel with a pop-up place opens or closes it. False when the click is for the panel itself.
bool TogglePopup(VARE_PANEL& panel, POINT click);
// A click on a list or an entry opens a closed icon too; otherwise it is for the control, and this is false.
bool OpenIcon(VARE_PANEL& panel);

// False leaves the cursor to the system.
bool SetPanelCursor(const VARE_PANEL* panel, HWND window);
