#include "kest/main/windows/vare/windows/geometry.h"

void IBISsetSize(VARE_PANEL*, double, double, double, double) { }
void IBISscaleBitmapCache(VARE_BITMAPSET*, double, double, bool) { }
void RescaleBitmaps(VARE_BITMAPSET&, const VARE_PANEL&) { }
void IBISzoomPanel(VARE_PANEL*, float, float, int, int) { }
bool IBISautoScroll(VARE_PANEL*) { return {}; }
void IBISsetScrollState(VARE_PANEL*, int, int, int, int, bool) { }
void IBISclientToScreenRect(HWND, RECT*) { }
void IBISscreenToClientRect(HWND, RECT*) { }
