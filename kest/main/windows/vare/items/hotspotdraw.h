// How hotspots look: the picture of their state.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/items/hotspots.h"

void DrawHotspot(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel, HDC dc);

// False when the state's bitmap is missing.
bool IBISdrawHotspotState(VARE_HOTSPOT* hotspot, VARE_PANEL* panel, int state);
void InvalidateHotspot(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel);

// The hotspots of a new panel open the panels that they show.
void ShowPanelsOfHotspots(VARE_PANEL& panel);
