// Bitmaps in the current view, placed by their upper left corner.
#pragma once

#include <windows.h>

// Loads a bitmap into every back end, under its file name. Limits of 0 take the whole bitmap.
void VLXaddBitmap(const char* fileName, double maxWidth, double maxHeight);

void VLXdrawBitmap(const char* name, double x, double y, double scaleX, double scaleY); // all in pixels
// In drawing units: each pixel of the bitmap takes one, or as many as the factors say.
void VLXdrawBitmapScaled(const char* name, double x, double y);
void VLXdrawBitmapSized(const char* name, double x, double y, double factorX, double factorY);

// The block holds info header, colours and rows. Its place is in drawing units, its size in scaled pixels.
void VLXdrawBitmapData(HGLOBAL packedDib, double x, double y, double scaleX, double scaleY);

void VLXbitBlit(); // obsolete
