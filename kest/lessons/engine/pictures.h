// Bitmap and JPEG files, and drawing them at the lesson's scale.
#pragma once

#include "kest/components/dynamiclibrary.h"
#include "outside/photoread/photoread.h"

#include <string>

// An image record that frees its picture.
struct LoadedImage : YLPE_BitmapImage {
    LoadedImage() = default;
    LoadedImage(const LoadedImage&) = delete;
    ~LoadedImage() { Free(); }
    void Free();
};

// Reads JPEG files, from the engine's start to its close.
struct PhotoreadLibrary : DynamicLibrary {
    IMPORTED(LoadJpegBitmap, LoadJpegBitmapFunction);
};
extern PhotoreadLibrary photoread;

// A local path comes back in lower case. What the image held before goes, also when this fails.
bool YLPE_LoadImageFile(std::string& path, LoadedImage& image);
bool LoadImageOrSay(std::string& path, LoadedImage& image); // "Can't load the file %s"
bool YLPE_ReadBmpInfo(YLPE_BitmapImage& image, const std::string& path); // all but the pixels
std::string YLPE_FileBaseName(const std::string& path);

// Source rectangles are counted from the picture's top. Only YLPE_DrawBitmap follows the lesson's scale.
bool YLPE_DrawBitmap(
    int x, int y, int width, int height, int xSrc, int ySrc, const YLPE_BitmapImage& image, HDC dc);
bool YLPE_StretchBitmap(int x, int y, int width, int height, int xSrc, int ySrc, int srcWidth, int srcHeight,
    const YLPE_BitmapImage& image, HDC dc, DWORD rop);
HPALETTE YLPE_RealizeImagePalette(HDC dc, const YLPE_BitmapImage& image, HPALETTE* previous);

SIZE ScaledSize(const YLPE_BitmapImage& image); // as YLPE_DrawBitmap draws the whole of it
