// How panels and what they carry follow a new size, a zoom step and the pointer at the edge.
#pragma once

#include <windows.h>

struct VARE_PANEL;
struct VARE_BITMAPSET;

void IBISsetSize(VARE_PANEL* panel, double left, double top, double right, double bottom);
void PlaceInParent(VARE_PANEL& panel); // where its parent's file has it
void IBISscaleBitmapCache(VARE_BITMAPSET* set, double scaleX, double scaleY, bool rescale);
void RescaleBitmaps(VARE_BITMAPSET& set, const VARE_PANEL& panel); // with their mask
void IBISzoomPanel(VARE_PANEL* panel, float factorX, float factorY, int x, int y);
bool IBISautoScroll(VARE_PANEL* panel);
void IBISsetScrollState(VARE_PANEL* panel, int x, int y, int width, int height, bool scrollBars);
RECT ClientInMainWindow(HWND window); // its client area there
void IBISclientToScreenRect(HWND window, RECT* rect);
void IBISscreenToClientRect(HWND window, RECT* rect);
