// The operations of a back end of the vector display library. They are found by name, so no linker would
// notice a wrong prototype: the table below and every back end take theirs from this list.
#pragma once

#include "kest/generic/include/vlxpoint.h"

#include <string>
#include <windows.h>

constexpr double vlxKeepScale = -998; // for a view's scale: it stays as it is
constexpr size_t vlxViewLevels = 16; // a view's translation in force, and those that were pushed

// Points are pixels of the view. A line style is a byte with a count, and then that many bytes. Call lists
// are numbered from 0, and -1 means none; a font has a call list for each character.
// clang-format off
#define VLX_OPERATIONS(X) \
    X(int,         addBitmap,            (const char* name)) \
    X(int,         addView,              (const char* name)) \
    X(void,        createPen,            (int pen, int red, int green, int blue)) \
    X(COLORREF,    getPenColor,          (int pen)) \
    X(int,         createView,           (HWND window, const char* name, int x, int y, int width, int height)) \
    X(void,        destroyView,          (const char* name)) \
    X(void,        drawBitmap,           (const char* name, int x, int y, double scaleX, double scaleY)) \
    X(void,        drawBitmapData,       (HGLOBAL packedDib, int x, int y, double scaleX, double scaleY)) \
    X(void,        drawView,             ()) \
    X(void,        inst,                 (HINSTANCE instance)) \
    X(int,         loadBitmap,           (const char* name, const char* file, double maxWidth, double maxHeight)) \
    X(int,         modifyView,           (const char* name, HWND window, int x, int y, double scaleX, double scaleY)) \
    X(void,        moveView,             (double x, double y)) \
    X(int,         oglTest,              (HINSTANCE instance, HWND window)) \
    X(void,        penColor,             (int pen)) \
    X(void,        poly,                 (const VLXpoint* points, int count, int closed)) \
    X(void,        polypolyline,         (const VLXpoint* points, const int* counts, int lines)) \
    X(void,        polyFill,             (const VLXpoint* points, int count)) \
    X(void,        polyRgn,              (const VLXpoint* points, int count)) \
    X(void,        reserved,             ()) \
    X(void,        rectFill,             (double x1, double y1, double x2, double y2)) \
    X(void,        rectRgn,              (double x1, double y1, double x2, double y2)) \
    X(void,        rgnStart,             ()) \
    X(void,        rgnStop,              ()) \
    X(void,        rgnSubtract,          (int on)) \
    X(void,        rotateView,           (const char* name, double angle)) \
    X(double,      setLineWidth,         (double width)) \
    X(double,      setLineWidthScaled,   (double width, double x, double y)) \
    X(double,      getLineWidth,         ()) \
    X(double,      getLineWidthScaled,   (double x, double y)) \
    X(void,        setPixelFormat,       (int format)) \
    X(int,         setView,              (const char* name, double scaleX, double scaleY)) \
    X(int,         setViewLum,           (const char* name, double luminance)) \
    X(int,         viewHeight,           ()) \
    X(void,        viewLum,              (double luminance)) \
    X(int,         viewWidth,            ()) \
    X(double,      viewScaleX,           ()) \
    X(double,      viewScaleY,           ()) \
    X(int,         registerLineStyle,    (const char* style)) \
    X(const char*, getLineStyle,         (int index)) \
    X(void,        setLineStyle,         (int index, const char* style)) \
    X(int,         registerPen,          (int red, int green, int blue)) \
    X(void,        penAlpha,             (double alpha)) \
    X(void,        wxClearMap,           ()) \
    X(void,        wxClearMapInView,     (const char* view)) \
    X(void,        wxAddScan,            (double angle, double beamWidth, const BYTE* samples)) \
    X(void,        wxAddScanToView,      (const char* view, double angle, double beamWidth, const BYTE* samples)) \
    X(void,        wxDisplay,            (const VLXpoint* centre, double radius, double, double gain, const BYTE* colors)) \
    X(void,        wxTranslateInView,    (const char* view, double x, double y)) \
    X(void,        wxTranslate,          (double x, double y)) \
    X(void,        wxRotateInView,       (const char* view, double angle)) \
    X(void,        wxRotate,             (double angle)) \
    X(void,        translate,            (double x, double y)) \
    X(VLXpoint,    getTranslation,       ()) \
    X(void,        scaleTranslation,     (double x, double y)) \
    X(void,        resetTranslation,     ()) \
    X(void,        pushViewParams,       ()) \
    X(void,        popViewParams,        ()) \
    X(void,        setAntiAlias,         (char on)) \
    X(int,         setViewInternal,      (const char* name, char* previous, int size)) \
    X(void,        clearView,            ()) \
    X(int,         newCallList,          (int hint)) \
    X(void,        endCallList,          ()) \
    X(void,        callList,             (int list)) \
    X(void,        callListExtended,     (int list, VLXpoint offset, double angle, double scaleX, double scaleY)) \
    X(int,         deleteCallList,       (int list)) \
    X(bool,        isListAllocated,      (int list)) \
    X(void,        registerCallListUse,  (int list)) \
    X(void,        fontNewCallList,      (int, int font, char character)) \
    X(void,        fontEndCallList,      ()) \
    X(void,        fontCallList,         (int font, char character)) \
    X(void,        fontCallListExtended, (int font, char character, VLXpoint offset, double angle, double scaleX, double scaleY)) \
    X(void,        fontDeleteCallList,   (int font, char character)) \
    X(bool,        fontIsListAllocated,  (int font, char character)) \
    X(int,         setViewInit,          (const char* name, double scaleX, double scaleY)) \
    X(void,        closeViewInit,        ())
// clang-format on

// A back end exports each operation under its prefix and the name here. What it doesn't have is null.
struct VLXbackEndTable {
#define VLX_SLOT(Result, name, parameters) Result(*name) parameters;
    VLX_OPERATIONS(VLX_SLOT)
#undef VLX_SLOT
};
static_assert(sizeof(VLXbackEndTable) == 76 * sizeof(FARPROC));

inline VLXbackEndTable VLXexportsOf(HMODULE library, const std::string& prefix)
{
    VLXbackEndTable table;
#define VLX_FIND(Result, name, parameters)                                                                   \
    table.name = reinterpret_cast<decltype(table.name)>(GetProcAddress(library, (prefix + #name).c_str()));
    VLX_OPERATIONS(VLX_FIND)
#undef VLX_FIND
    return table;
}
