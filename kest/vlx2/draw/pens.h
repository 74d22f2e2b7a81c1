// What lines and fills are drawn with. Each view has pens from 0 to 254; line styles belong to the back end.
#pragma once

#include <windef.h>

void VLXcreatePen(int pen, int red, int green, int blue); // a channel above 255 leaves the pen as it is
COLORREF VLXgetPenColor(int pen);
int VLXregisterPen(BYTE red, BYTE green, BYTE blue); // a free pen, from now on the caller's own; or -1
int VLXpenColor(int pen); // selects it, and gives the one before
int VLXgetCurrentPen();
void VLXpenAlpha(double alpha);
inline void VLXpenNoOp(int) { } // for the symbols' vlxNoOpRecord

// In pixels, the scaled ones in drawing units. The setters give the width before.
double VLXsetLineWidth(double width);
double VLXsetLineWidthScaled(double width);
double VLXgetLineWidth();
double VLXgetLineWidthScaled();

// A pattern is a byte with the count, then a byte for each cell, 0 for off. Styles count from 0.
int VLXregisterLineStyle(const char* pattern); // -1 when there is no room
const char* VLXgetLineStyle(int style); // or null
void VLXsetLineStyle(int style, const char* pattern);
