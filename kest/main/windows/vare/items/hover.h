// When the highlights of hotspots come and go.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// For a pointer at x, y of the window. Due in each frame, even if nothing moves: some highlights end by time.
void IBIShoverPanels(VARE_PANEL* root, HWND window, int x, int y);
