// Panels larger than their window: scrolled by bars and at the edge of the main window, zoomed about a point.
#pragma once

#include <windows.h>

struct VARE_PANEL;

void IBISsetScrollState(VARE_PANEL* panel, int x, int y, int width, int height, bool scrollBars);
void ScrollWithinPanel(VARE_PANEL& panel, POINT scroll); // as far as it goes; the caller repaints
void IBISonScroll(HWND window, UINT message, WPARAM wParam);
bool IBISautoScroll(VARE_PANEL* panel);

bool CanZoom(const VARE_PANEL* panel); // a virtual one that isn't being zoomed
void ToggleZoom(VARE_PANEL& panel, POINT centre); // between whole and half size, in the next frame
void IBISzoomPanel(VARE_PANEL* panel, float factorX, float factorY, int x, int y);
