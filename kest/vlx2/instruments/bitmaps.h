// Bitmaps in the current view, placed by their upper left corner.
#pragma once

#include <windows.h>

// Loads a file into every back end; it is known by its file name from then on. Limits of 0 take all of it.
void VLXaddBitmap(const char* fileName, double maxWidth, double maxHeight);

void VLXdrawBitmap(const char* name, double x, double y, double scaleX, double scaleY); // all in pixels
void VLXdrawBitmapScaled(const char* name, double x, double y); // each of its pixels is a drawing unit
void VLXdrawBitmapSized(const char* name, double x, double y, double factorX, double factorY); // or so many

// An info header, its colours and its rows, in one block. Its place is in drawing units; its size follows the
// factors alone.
void VLXdrawBitmapData(HGLOBAL packedDib, double x, double y, double scaleX, double scaleY);

void VLXbitBlit(); // obsolete
