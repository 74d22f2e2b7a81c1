// Bitmaps on their way to a device context: masked, dimmed, stretched, clipped to a scrolled window.
#pragma once

#include "kest/main/windows/vare/bitmaps/sets.h"

int VARE_Draw(
    int x, int y, int width, int height, int sourceX, int sourceY, const VARE_BITMAPSET* set, HDC target);
int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAPSET* set, HDC target);
int VARE_StretchBitmap(int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
    int sourceHeight, const VARE_BITMAP& bitmap, HDC target);
int IBISdrawBitmapClipped(int x, int y, int width, int height, int sourceX, int sourceY,
    const VARE_BITMAPSET* set, HDC target, HWND window);
bool IBISclipToWindow(
    int* x, int* y, int* width, int* height, int* sourceX, int* sourceY, HWND window, HDC dc);
HBITMAP IBISbmpSetToDdb(const VARE_BITMAPSET* set); // the caller's
void IBISenableBitmapDimming(bool on);

// Darkens a part of a context by a percentage; set when the library that does it is there.
using DimFunction = int (*)(HDC dc, int x, int y, int width, int height, int percent);
extern DimFunction dimContext;
