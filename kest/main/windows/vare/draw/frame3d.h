// Bevelled frames.
#pragma once

#include <windows.h>

enum class Bevel { sunken, raised };

// Along the inside of a rectangle whose right and bottom edge belong to it.
void IBISdraw3DFrame(HDC dc, const RECT& rect, int thickness, Bevel bevel);
