// When the highlights of hotspots come and go.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// For a pointer at x, y in the window. Call it in each frame, moved or not: some highlights end by time.
void IBIShoverPanels(VARE_PANEL* root, HWND window, int x, int y);
