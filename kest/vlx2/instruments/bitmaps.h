// Bitmaps in the current view.
#pragma once

#include <windows.h>

// An info header, its colours and its rows, in one block. The place of its upper left corner is in drawing
// units; its size follows the factors alone.
void VLXdrawBitmapData(HGLOBAL packedDib, double x, double y, double scaleX, double scaleY);
