// Panels larger than their window: scrolled by bars and at the edge of the main window, zoomed about a point.
#pragma once

#include <windows.h>

struct VARE_PANEL;

void IBISsetScrollState(VARE_PANEL* panel, int x, int y, int width, int height, bool scrollBars);
void IBISonScroll(HWND window, UINT message, WPARAM wParam);
bool IBISautoScroll(VARE_PANEL* panel);
void IBISzoomPanel(VARE_PANEL* panel, float factorX, float factorY, int x, int y);
