// Text drawn straight from the built-in glyphs, at any size and without a font.
#pragma once

#include "kest/vlx2/draw/symbols.h"

// The position is the upper left corner of the first character. At size 0.08 that is 8.64 wide and 14.4 high.
void VLXstrokeText(double x, double y, double size, double angle, const char* text);
void VLXstrokeTextAt(const VLXpoint& position, double size, double angle, const char* text);
double VLXcharWidth(double size);
double VLXcharHeight(double size);
double VLXcharSpacing(double size);

void VLXresetStrokeText();
void VLXsetTextScale(double x, double y);
void VLXsetTextBitmap(); // obsolete

// These last until the next VLXsetView. The spacing is a multiple of the character's width.
constexpr double vlxUsualCharSpacing = 0.5;
void VLXsetCharSpacing(double factor);
double VLXcharSpacingFactor();
void VLXsetTextOffset(double x, double y);

// Which glyph a character gets. The standard font keeps the glyphs with which it was built.
void VLXsetSlashedZero();
void VLXclearSlashedZero();
void VLXsetSerifI();
void VLXclearSerifI();
void VLXsetAtSign(int on); // off: a ring
void VLXsetFilledHash(int on); // off: an empty box

constexpr int vlxGlyphCount = 72;
VLXsymbol VLXstrokeGlyph(char character); // empty when it has none
VLXsymbol VLXglyphProgram(int glyph);
