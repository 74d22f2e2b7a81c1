// What marks a hotspot while the pointer is over it.
#pragma once

#include "kest/main/windows/vare/core/names.h"

#include <windows.h>

struct VARE_PANEL;
struct VARE_HOTSPOT;

// As "@HSTYLE" in panel files. 0 is an empty outline; 5, 6, 8 and 9 are an outline with a fixed word in it.
enum HighlightStyle {
    objectInOutline = 1,
    objectAlone = 2,
    plusSign = 3,
    minusSign = 4,
    ellipseOutline = 7,
    ownText = 10,
    otherGroup = 11, // no outline: the hotspot's pictures change
    firstArrow = 12,
    lastArrow = 15,
    bitmapOnHighlight = 16, // no outline: the bitmap is shown only while highlighted
};

void HighlightHotspot(VARE_HOTSPOT& hotspot, VARE_PANEL& panel, bool on);
void DrawHighlights(const VARE_PANEL& panel, HDC dc); // above everything else on the panel

void IBISdrawFittedText(HDC dc, Text text, const RECT& rect);
void IBISdrawRotationArrow(HDC dc, int style, const RECT& rect);
