// Bitmaps on their way to a device context.
#pragma once

#include "kest/main/windows/vare/bitmaps/sets.h"

// What a set shows now, through its mask, and darkened by a percentage.
void VARE_Draw(const VARE_BITMAPSET& set, POINT at, HDC target, int dimPercent = 0);

int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAP& bitmap, HDC target);
int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAPSET* set, HDC target);

HBITMAP IBISbmpSetToDdb(const VARE_BITMAPSET* set); // the caller's
