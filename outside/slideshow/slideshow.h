// What slideshow.dll exports. A player is used by the thread that has opened it.
#pragma once

#include <windows.h>

class PPplayer;

// Shows the first slide of the range in a rectangle of the parent's client area; null when that fails.
// Slides count from 1, and 0 leaves that end of the range open.
EXPORTED PPplayer* PPplayerDisplay(
    HWND parent, const char* path, int first, int last, int x, int y, int width, int height);
EXPORTED void PPplayerClose(PPplayer* player);
EXPORTED void PPplayerResize(PPplayer* player, int x, int y, int width, int height);
