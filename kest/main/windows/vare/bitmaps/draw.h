// Draws bitmaps to a device context.
#pragma once

#include "kest/main/windows/vare/bitmaps/sets.h"
#include "kest/main/windows/vare/core/names.h"

// What a set shows now, through its mask, and darkened by a percentage.
void VARE_Draw(const VARE_BITMAPSET& set, POINT at, HDC target, int dimPercent = 0);
void IBISenableBitmapDimming(bool enable); // lets the lessons' DimDC darken what has over 8 bits a pixel

// A part of a picture, unscaled and cut off at the picture's edges. 0 when there is no picture. A negative x
// or y counts as 0, which moves the part.
int VARE_Draw(
    int x, int y, int width, int height, int sourceX, int sourceY, const VARE_BITMAP& bitmap, HDC target);
int VARE_Draw(
    int x, int y, int width, int height, int sourceX, int sourceY, const VARE_BITMAPSET* set, HDC target);
// The same out of a panel's background.
int IBISbitblt(Text panel, HDC target, int sourceX, int sourceY, int width, int height, int x, int y);

int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAP& bitmap, HDC target);
int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAPSET* set, HDC target);

HBITMAP IBISbmpSetToDdb(const VARE_BITMAPSET* set); // of the nominal size; the caller deletes it
