// How hotspots look: the picture of their state.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/items/hotspots.h"

void DrawHotspot(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel, HDC dc);

// Sets the state, which the next painting shows. False when the state's bitmap is missing.
bool IBISdrawHotspotState(VARE_HOTSPOT* hotspot, VARE_PANEL* panel, int state);
void InvalidateHotspot(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel);

// When a panel opens: opens the sub-panels that are the pictures of its hotspots.
void ShowPanelsOfHotspots(VARE_PANEL& panel);
