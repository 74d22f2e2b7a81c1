// Bevelled frames.
#pragma once

#include <windows.h>

enum class Bevel { sunken, raised };

constexpr COLORREF frameGray = RGB(192, 192, 192);

void FillWith(HDC dc, const RECT& rect, COLORREF color);

// Along the inside of a rectangle whose right and bottom edge belong to it.
void IBISdraw3DFrame(HDC dc, const RECT& rect, int thickness, Bevel bevel);

// A ridge of three pixels around a picture.
void IBISdraw3DFrame(HDC dc, int x, int y, int width, int height);
