// Showing panels at a place, closing them, and where they are.
#pragma once

#include "kest/main/windows/vare/core/names.h"

#include <windows.h>

struct VARE_PANEL;

// As the scale of a group of panels: all of it fills its place, as in a layout.
constexpr double fittedToPlace = -1;

// Scroll position and scale are for groups of panels, which keep their own for -1 and 0.
VARE_PANEL* IBISshowPanelAt(Text panel, int x, int y, int width, int height, int scrollX, int scrollY,
    double scaleX, double scaleY, bool topLevel, bool show);
// As above, in a window that the user drags at once.
VARE_PANEL* IBISshowFloatingPanel(Text panel, int x, int y, int width, int height, int scrollX, int scrollY,
    double scaleX, double scaleY, bool topLevel, bool keepAspect);
VARE_PANEL* IBISshowPanelInRect(Text panel, int x, int y, int width, int height, int windowX, int windowY,
    int windowWidth, int windowHeight);
void IBIScenterPanel(Text panel, int left, int top, int width, int height);

bool IBISclosePanelByName(Text panel, bool destroy = false);
VARE_PANEL* IBIScloseAllPanels(VARE_PANEL* panel); // null: the root, itself too

// 0, or 1 when there is no such panel. A panel without window has a width and height of -3000.
int IBISgetPanelRect(Text panel, int* x, int* y, int* width, int* height, int* scrollX, int* scrollY,
    double* scaleX, double* scaleY);
HWND IBISgetPanelPlacement(Text panels, int* x, int* y, float* scaleX, float* scaleY, int* onScreen);
