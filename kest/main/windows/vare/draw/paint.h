// Panels are drawn only when their window is painted: whoever changes an item marks the changed area.
#pragma once

#include "kest/main/windows/vare/core/places.h"

struct VARE_PANEL;
struct VARE_BITMAPSET;
struct VARE_RECT;

// The panel as it is now, with its items and the panels inside it; for WM_PAINT.
void DrawPanel(const VARE_PANEL& panel, HDC dc);

// An area in the panel's own pixels, wherever the panel is shown.
void InvalidateArea(const VARE_PANEL& panel, RECT area);

// What items are drawn with. Everything is dimmed with its panel.
COLORREF Dimmed(COLORREF color, const VARE_PANEL& panel);
void IBISbmap(const VARE_BITMAPSET& set, POINT at, const VARE_PANEL& panel, HDC dc, bool withFrame = false);
void IBISdrawRectItem(const RECT& rect, int color, const VARE_PANEL& panel, HDC dc);
void IBISdrawRect(const VARE_RECT& rect, const VARE_PANEL& panel, HDC dc);
void IBISdrawPanelBackground(const VARE_PANEL& panel, HDC dc);
// Black with a white outline; a brush or pen above 254 is none.
void IBISdrawEllipse(const RECT& rect, int brush, int pen, const VARE_PANEL& panel, HDC dc);
