// Bevelled frames.
#pragma once

#include <windows.h>

// Around a framed bitmap.
void IBISdraw3DFrame(HDC dc, int x, int y, int width, int height);

// Along the inside of a rectangle: kind 0 sunken, 1 raised.
int IBISdraw3DFrame(HDC dc, int left, int top, int right, int bottom, int thickness, int kind);

// With its end point, unless it lies wholly outside what the context shows.
void IBISdrawClippedLine(HDC dc, int x1, int y1, int x2, int y2);
