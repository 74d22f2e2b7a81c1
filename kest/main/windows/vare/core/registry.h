// Everything done to panels as wholes. Only the simulation thread uses it.
#pragma once

#include "kest/main/windows/vare/core/modalpanels.h"
#include "kest/main/windows/vare/core/panelevents.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/files/lines.h"

struct VARE_LAYOUTPANEL;

bool IBISinitPanels(); // once
void IBISinit(HINSTANCE instance, HWND mainWindow);
void IBISsetScreenSize(int width, int height);
void IBISprepareTree(); // once all panel files are loaded: look-ups search sorted panels
void IBISsortPanel(VARE_PANEL* panel);
void IBISdestroyPanel(VARE_PANEL* panel); // with the root the panel system ends

VARE_LAYOUTPANEL* IBISfindLayoutRow(Text panel); // in the current layout
bool HasPlaceOfItsOwn(const VARE_PANEL& panel); // in the current layout, and a visible window

// Places a panel, makes or shows its window and draws it. Without a size it gets that of its background.
bool IBISnew(VARE_PANEL* panel, int x, int y, int width, int height, bool show);
bool IBISclosePanel(VARE_PANEL* panel, bool destroy);
bool IBISrefreshPanel(Text panel); // opens a closed one, too; IBISredrawPanel doesn't
void IBISredrawPanel(VARE_PANEL* panel);
void IBISsetPanelDim(int percent, VARE_PANEL* panel); // and all below it; null for the root
void IBISsetPanelDimByName(Text panel, int percent); // that panel alone, if there is one
void HoldPanels(bool hold); // for a lesson: nothing scrolls or zooms, and new panels wait for the end
void IBISrefresh(char mouseKind, VARE_PANEL* root); // once a frame

// Names, places and scales of panels.
int IBISgetVisiblePanelName(int from, char* name);
const char* IBISgetPanelName(int number);
HWND IBISgetPanelScreenRect(Text panel, RECT* rect);
bool IBISgetPanelScale(Text panel, int* x, int* y, float* scaleX, float* scaleY);
