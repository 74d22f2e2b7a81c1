// The drawing operations of a back end: a library that carries them out, found by name at start.
#pragma once

#include "kest/generic/include/vlxpoint.h"

#include <string>
#include <windows.h>

// A back end exports each operation under its prefix and the name here. What it doesn't have is null; what
// nobody calls isn't asked for.
struct VLXbackEndTable {
    void (*setPixelFormat)(int format);
    void (*inst)(HINSTANCE instance);

    int (*createView)(HWND window, const char* name, int x, int y, int width, int height);
    void (*destroyView)(const char* name);
    int (*modifyView)(const char* name, HWND window, int x, int y, double scaleX, double scaleY);
    void (*moveView)(double x, double y);
    void (*rotateView)(const char* name, double angle);
    int (*setView)(const char* name, double scaleX, double scaleY);
    int (*setViewInit)(const char* name, double scaleX, double scaleY);
    void (*closeViewInit)();
    int (*setViewInternal)(const char* name, char* previous, int size);
    void (*clearView)();
    void (*drawView)();
    int (*viewWidth)();
    int (*viewHeight)();
    double (*viewScaleX)();
    double (*viewScaleY)();
    int (*setViewLum)(const char* name, double luminance);
    void (*viewLum)(double luminance);
    void (*setAntiAlias)(char on);

    void (*translate)(double x, double y);
    void (*scaleTranslation)(double x, double y);
    void (*resetTranslation)();
    void (*pushViewParams)();
    void (*popViewParams)();

    void (*createPen)(int pen, int red, int green, int blue);
    COLORREF (*getPenColor)(int pen);
    int (*registerPen)(int red, int green, int blue);
    void (*penColor)(int pen);
    void (*penAlpha)(double alpha);
    double (*setLineWidth)(double width);
    double (*setLineWidthScaled)(double width, double x, double y);
    double (*getLineWidth)();
    double (*getLineWidthScaled)(double x, double y);
    int (*registerLineStyle)(const char* style);
    const char* (*getLineStyle)(int index);
    void (*setLineStyle)(int index, const char* style);

    void (*poly)(const VLXpoint* points, int count, int closed);
    void (*polypolyline)(const VLXpoint* points, const int* counts, int lines);
    void (*polyFill)(const VLXpoint* points, int count);
    void (*rectFill)(double x1, double y1, double x2, double y2);
    void (*polyRgn)(const VLXpoint* points, int count);
    void (*rectRgn)(double x1, double y1, double x2, double y2);
    void (*rgnStart)();
    void (*rgnStop)();
    void (*rgnSubtract)(int mode);

    int (*addBitmap)(const char* name);
    void (*loadBitmap)(const char* name, const char* file, int maxWidth, int maxHeight);
    void (*drawBitmap)(const char* name, double x, double y, double scaleX, double scaleY);
    void (*drawBitmapData)(HGLOBAL bitmap, double x, double y, double scaleX, double scaleY);

    // Recorded drawing. A list is 0 or more, -1 for none; a font has one for each character.
    int (*newCallList)(int hint);
    void (*endCallList)();
    void (*callList)(int list);
    void (*callListExtended)(int list, VLXpoint offset, double angle, double scaleX, double scaleY);
    int (*deleteCallList)(int list);
    bool (*isListAllocated)(int list);
    void (*registerCallListUse)(int list);
    void (*fontNewCallList)(int reserved, int font, char character);
    void (*fontEndCallList)();
    void (*fontCallListExtended)(
        int font, char character, VLXpoint offset, double angle, double scaleX, double scaleY);
    void (*fontDeleteCallList)(int font, char character);
    bool (*fontIsListAllocated)(int font, char character);
};

// A view's mode names its table: 1, 2 or 3. 0 takes the library's own choice.
constexpr int vlxTableCount = 3;
const VLXbackEndTable* VLXtableOf(int mode);
int VLXdefaultMode();

// Which back end draws: mode 0 or 7 prefers OpenGL, 1 is GDI, 2 has both. 1 when views can be drawn.
int VLXinit(HINSTANCE instance, HWND window, int mode, const char* folder);
int VLXshutdown();

void VLXsetFontDirectory(const char* folder); // of the vector fonts
const std::string& VLXfontDirectory();

void VLXmessage(const std::string& text); // for developers
void VLXenableMessages(bool on);

// An operation that a back end lacks does nothing.
template <typename Result, typename... Parameters, typename... Arguments>
Result VLXcall(Result (*operation)(Parameters...), Arguments... arguments)
{
    return operation ? operation(arguments...) : Result();
}
