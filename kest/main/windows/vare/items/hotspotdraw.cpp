#include "kest/main/windows/vare/items/hotspotdraw.h"

bool IBISdrawHotspotState(VARE_HOTSPOT*, VARE_PANEL*, int) { return {}; }
bool IBISeraseHotspotState(VARE_HOTSPOT*, VARE_PANEL*) { return {}; }
void RedrawHotspot(VARE_HOTSPOT&, VARE_PANEL&) { }
void HighlightHotspot(VARE_HOTSPOT&, VARE_PANEL&, bool) { }
void HighlightAgain(VARE_PANEL&, const RECT&) { }
void IBISdrawHotspotStyle(const VARE_HOTSPOT*, VARE_PANEL*) { }
void IBISdrawHotspotObject(const VARE_HOTSPOT*, VARE_PANEL*) { }
void IBISdrawFittedText(HDC, Text, const RECT&) { }
void IBISdrawRotationArrow(HDC, int, const RECT&) { }
