// When the highlights of hotspots come and go.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// Called for each mouse event, and in a frame without one with the pointer's present place.
void IBIShoverPanels(VARE_PANEL* root, HWND window, int x, int y);
