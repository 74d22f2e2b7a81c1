// A virtual panel in miniature, with a frame around the part that its window shows.
#pragma once

#include "kest/main/windows/vare/core/places.h"

struct VARE_PANEL;

// Scroll position and zoom for the navigator's map, which can be zoomed while its panel isn't shown.
struct PanelCopy {
    POINT scroll {};
    SIZE view {}, full {};
    double scale = 1;
};
PanelCopy CopyOf(const VARE_PANEL& panel);

void IBISnavViewFromPanel(const PanelCopy& panel, const RECT& map, RECT* view);
void IBISnavPanelFromView(VARE_PANEL* panel, const RECT& map, const RECT& view); // scrolls it
void IBISnavClampView(const RECT& map, RECT* view, int width, int height);

// Scales a length from one whole to another; 0 when the first is empty.
int Proportion(int length, int whole, int otherWhole);
RECT CentredOn(const RECT& view, POINT centre);
bool IsOnOrInside(const RECT& rect, POINT point);

// From one frame of its background, or in the colour of its rectangle.
void DrawMiniature(const VARE_PANEL& panel, int frame, const RECT& place, HDC dc);
void DrawViewFrame(const RECT& view, HDC dc);
