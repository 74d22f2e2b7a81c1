// Panels that a click opens at another place, and the cursors that tell of it.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// A click on a panel with a pop-up place opens or closes it. False when the click is for the panel itself.
bool TogglePopup(VARE_PANEL& panel, POINT click);
// The same for a press on a child window. While the pop-up is open, its lists and entries keep theirs: false.
bool TogglePopupByChild(VARE_PANEL& panel);

// The second press of a double click whose first one has opened or closed a panel, or the list of layouts. It
// was meant for nothing that stands there now.
bool IsLeftOverPress(const VARE_PANEL* panel);
void NotePress(const VARE_PANEL* panel); // that it takes
void NoteToggle(); // by a press

// False leaves the cursor to the system.
bool SetPanelCursor(const VARE_PANEL* panel, HWND window);
