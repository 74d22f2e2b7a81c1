// What gdiplus.dll offers: picture files, canvases with an alpha channel, and drawing one into another.
// Whoever calls it links the target gdiplus. All lengths are pixels, and colours aren't managed.
#pragma once

#include <objbase.h>
#include <windows.h>

enum GpStatus {
    Ok,
    GenericError,
    InvalidParameter,
    OutOfMemory,
    NotImplemented = 6,
    FileNotFound = 10,
    UnknownImageFormat = 13,
    UnsupportedGdiplusVersion = 17,
    GdiplusNotInitialized,
};

struct GpImage;
using GpBitmap = GpImage;
struct GpCachedBitmap;
struct GpGraphics;
struct GpImageAttributes;

using ARGB = DWORD; // 0xAARRGGBB

struct GdiplusStartupInput {
    UINT GdiplusVersion = 1;
    void* DebugEventCallback = nullptr;
    BOOL SuppressBackgroundThread = FALSE, SuppressExternalCodecs = FALSE;
};

// Of its elements only m[3][3] counts, the factor of the alpha channel.
struct ColorMatrix {
    float m[5][5];
};

enum GpUnit { UnitPixel = 2 };
enum ColorAdjustType { ColorAdjustTypeDefault, ColorAdjustTypeBitmap };
enum ColorMatrixFlags { ColorMatrixFlagsDefault };
constexpr INT PixelFormat32bppARGB = 0x26200A;

// Every picture has one of the two: a GIF the first, any other the second.
constexpr GUID FrameDimensionTime { 0x140 }, FrameDimensionPage { 0x141 };

// No picture is made before the start.
EXPORTED GpStatus GdiplusStartup(ULONG_PTR* token, const GdiplusStartupInput* input, void* output);
EXPORTED void GdiplusShutdown(ULONG_PTR token);

// BMP, GIF, JPEG or PNG, whatever the name says. What a failing call should have made is null.
EXPORTED GpStatus GdipCreateBitmapFromFile(LPCWSTR name, GpBitmap** bitmap);
EXPORTED GpStatus GdipCreateBitmapFromFileICM(LPCWSTR name, GpBitmap** bitmap);
// Without pixels only: a transparent canvas.
EXPORTED GpStatus GdipCreateBitmapFromScan0(
    INT width, INT height, INT stride, INT format, BYTE* pixels, GpBitmap** bitmap);
EXPORTED GpStatus GdipCreateBitmapFromHBITMAP(HBITMAP source, HPALETTE palette, GpBitmap** bitmap);
// A DIB section of 32 bits.
EXPORTED GpStatus GdipCreateHBITMAPFromBitmap(GpBitmap* bitmap, HBITMAP* result, ARGB background);
EXPORTED GpStatus GdipDisposeImage(GpImage* image);

EXPORTED GpStatus GdipGetImageWidth(GpImage* image, UINT* width);
EXPORTED GpStatus GdipGetImageHeight(GpImage* image, UINT* height);
EXPORTED GpStatus GdipImageGetFrameDimensionsCount(GpImage* image, UINT* count);
EXPORTED GpStatus GdipImageGetFrameDimensionsList(GpImage* image, GUID* dimensions, UINT count);
EXPORTED GpStatus GdipImageGetFrameCount(GpImage* image, const GUID* dimension, UINT* count);
// A frame is whole: it has what the frames before it have left.
EXPORTED GpStatus GdipImageSelectActiveFrame(GpImage* image, const GUID* dimension, UINT frame);

EXPORTED GpStatus GdipGetImageGraphicsContext(GpImage* image, GpGraphics** graphics);
EXPORTED GpStatus GdipCreateFromHDC(HDC dc, GpGraphics** graphics);
EXPORTED GpStatus GdipCreateFromHWND(HWND window, GpGraphics** graphics);
EXPORTED GpStatus GdipDeleteGraphics(GpGraphics* graphics);

EXPORTED GpStatus GdipDrawImageRectI(
    GpGraphics* graphics, GpImage* image, INT x, INT y, INT width, INT height);
EXPORTED GpStatus GdipDrawImageRectRectI(GpGraphics* graphics, GpImage* image, INT x, INT y, INT width,
    INT height, INT sourceX, INT sourceY, INT sourceWidth, INT sourceHeight, GpUnit unit,
    const GpImageAttributes* attributes, void* abort, void* abortData);

EXPORTED GpStatus GdipCreateCachedBitmap(GpBitmap* bitmap, GpGraphics* graphics, GpCachedBitmap** cached);
EXPORTED GpStatus GdipDrawCachedBitmap(GpGraphics* graphics, GpCachedBitmap* cached, INT x, INT y);
EXPORTED GpStatus GdipDeleteCachedBitmap(GpCachedBitmap* cached);

EXPORTED GpStatus GdipCreateImageAttributes(GpImageAttributes** attributes);
EXPORTED GpStatus GdipDisposeImageAttributes(GpImageAttributes* attributes);
// Pixels whose red, green and blue all lie between those of the two aren't drawn.
EXPORTED GpStatus GdipSetImageAttributesColorKeys(
    GpImageAttributes* attributes, ColorAdjustType type, BOOL isEnabled, ARGB low, ARGB high);
EXPORTED GpStatus GdipSetImageAttributesColorMatrix(GpImageAttributes* attributes, ColorAdjustType type,
    BOOL isEnabled, const ColorMatrix* colors, const ColorMatrix* grays, ColorMatrixFlags flags);
