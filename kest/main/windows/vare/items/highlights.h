// What marks a hotspot while the pointer is over it.
#pragma once

#include "kest/main/windows/vare/core/names.h"

#include <windows.h>

struct VARE_PANEL;
struct VARE_HOTSPOT;

// The numbers behind "@HSTYLE". The others up to 15 are an outline with something in it.
enum HighlightStyle {
    objectInOutline = 1,
    objectAlone = 2,
    plusSign = 3,
    minusSign = 4,
    ellipseOutline = 7,
    ownText = 10,
    otherGroup = 11, // no outline: other pictures
    firstArrow = 12,
    lastArrow = 15,
    bitmapOnHighlight = 16, // no outline: the bitmap is there only then
};

void HighlightHotspot(VARE_HOTSPOT& hotspot, VARE_PANEL& panel, bool on);
void DrawHighlights(const VARE_PANEL& panel, HDC dc); // above everything else on the panel

void IBISdrawFittedText(HDC dc, Text text, const RECT& rect);
void IBISdrawRotationArrow(HDC dc, int style, const RECT& rect);
