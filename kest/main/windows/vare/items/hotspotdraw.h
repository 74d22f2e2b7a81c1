// How a hotspot's state and its highlight look.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/items/hotspots.h"

bool IBISdrawHotspotState(VARE_HOTSPOT* hotspot, VARE_PANEL* panel, int state);
bool IBISeraseHotspotState(VARE_HOTSPOT* hotspot, VARE_PANEL* panel);
void RedrawHotspot(VARE_HOTSPOT& hotspot, VARE_PANEL& panel); // in its current state

void HighlightHotspot(VARE_HOTSPOT& hotspot, VARE_PANEL& panel, bool on);
void HighlightAgain(VARE_PANEL& panel, const RECT& painted); // what was painted over

void IBISdrawHotspotStyle(const VARE_HOTSPOT* hotspot, VARE_PANEL* panel);
void IBISdrawHotspotObject(const VARE_HOTSPOT* hotspot, VARE_PANEL* panel);
void IBISdrawFittedText(HDC dc, Text text, const RECT& rect);
void IBISdrawRotationArrow(HDC dc, int style, const RECT& rect);
