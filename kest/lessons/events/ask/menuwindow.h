// The window of a selection menu: in a lesson, in a test, and while its author lays it out.
#pragma once

#include "kest/lessons/engine/pictures.h"

// What the event keeps while its menu shows.
struct OpenMenu {
    LoadedImage tile;
    bool isHeld = false; // the lesson pauses or is elsewhere, and the mouse does nothing
    int chosen = -1;
};

extern const DLGPROC YLPE_MenuEvWndProc;

// The wheel over a menu scrolls it, though the cockpit has the keyboard. False where there is none to scroll.
bool TurnMenuAt(POINT onScreen, bool isDown);
