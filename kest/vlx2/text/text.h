// The registered fonts, and text in the current one. Font 0 is built in.
#pragma once

#include "kest/vlx2/text/font.h"

constexpr int vlxLongestText = 511; // of one line; the rest is cut off

// Where the current font doesn't exist these draw small stroke text, without alignment. The alternate forms
// move the text half a space inwards from its position.
void VLXtext(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal,
    VLXvertical vertical, const char* text);
void VLXtextAlternate(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal,
    VLXvertical vertical, const char* text);
void VLXtextVertical(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal,
    VLXvertical vertical, const char* text);
void VLXtextVerticalAlternate(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal,
    VLXvertical vertical, const char* text);
void VLXtextLines(const VLXpoint& position, int sizeClass, VLXhorizontal horizontal, VLXvertical vertical,
    char delimiter, double lineStep, const char* text);
void VLXtextLinesAlternate(const VLXpoint& position, int sizeClass, VLXhorizontal horizontal,
    VLXvertical vertical, char delimiter, double lineStep, const char* text);
// The box is never turned.
void VLXtextBox(VLXrect* box, int sizeClass, double angle, VLXhorizontal horizontal, VLXvertical vertical,
    const char* text);

int VLXgetCurrentFont();
void VLXsetCurrentFont(int index); // 0 for a negative one
VLXFont* VLXgetFont(int index); // or null
// Neither does anything when there is no such font or size class.
void VLXgetFontSize(int index, int sizeClass, double* width, double* height, double* space);
void VLXsetFontSize(int index, int sizeClass, double width, double height, double space);

// The font's index, or -1 without room. "./NAME" is in the fonts' folder; a file that can't be read gives an
// empty font. The glyphs are recorded in every view, by "InViews" through the back ends' setViewInit.
int VLXloadFont(const char* fileName);
int VLXloadFontInViews(const char* fileName);
int VLXregisterFont(VLXFont* font); // takes it over, unless there is no room
int VLXregisterFontInViews(VLXFont* font);
int VLXreloadFont(int index, const char* fileName); // -1 without such a font; its call lists stay as they are
void VLXbuildFontCallLists(const VLXFont* font, int index); // in the current view

int VLXbuildStandardFont(); // begins the registry anew
void VLXreleaseFonts();
