// When the hover highlight of hotspots comes and goes.
#pragma once

#include <windows.h>

struct VARE_PANEL;

// For each mouse event: true when the pointer is over a hotspot that answers to it.
bool IBIShoverPanels(VARE_PANEL* panel, HWND window, int x, int y);
bool IBIShoverStillActive(VARE_PANEL* panel, int hotspot);
void EndExpiredHovers(); // when the pointer is over none
void ForgetHovers(); // before panels go
