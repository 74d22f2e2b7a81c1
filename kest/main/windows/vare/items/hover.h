// When the highlights of hotspots come and go.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// For each mouse event, and in each frame with the last one.
void IBIShoverPanels(VARE_PANEL* root, HWND window, int x, int y);
