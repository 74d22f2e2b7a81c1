// What graphicsdll.dll exports: pictures over the simulator window that fade, move and play their frames.
// A record is used by the thread of its window. Every function takes a null record, and does nothing then.
#pragma once

#include <windows.h>

struct YLPE_GraphicsEvImage;

enum GraphicsEffect { // kept by lesson files
    noEffect,
    fadeInEffect,
    fadeOutEffect,
    fadeAsItStands, // shows again what was drawn last, as any other number does
};

// How far a fade is. An image's record begins with it, so that a pointer to the record serves as one to this.
struct YLPE_GraphicsEvEffect {
    int32_t isDone = 0;
    int32_t alpha = 0; // up to 255
};

constexpr UINT_PTR graphicsTimerId = 100; // in the WM_TIMER messages that the caller's window gets

// Nonzero starts the decoders, before any record is loaded; 0 shuts them down.
EXPORTED int YLPE_GraphicsEvGdiplusInitClose(int start);

// A file that can't be decoded gives a record without size and without frames.
EXPORTED YLPE_GraphicsEvImage* YLPE_GraphicsEvLoadImageData(const char* file);
EXPORTED void YLPE_GraphicsEvUnloadImageData(YLPE_GraphicsEvImage* image);
EXPORTED int YLPE_GraphicsEvGetImageWidth(const YLPE_GraphicsEvImage* image);
EXPORTED int YLPE_GraphicsEvGetImageHeight(const YLPE_GraphicsEvImage* image);
EXPORTED void YLPE_GraphicsEvSetImageScale(YLPE_GraphicsEvImage* image, double scaleX, double scaleY);

EXPORTED int YLPE_GraphicsEvGetImageNumberOfDimensions(const YLPE_GraphicsEvImage* image);
EXPORTED int YLPE_GraphicsEvGetImageNumberOfDimensionFrames(const YLPE_GraphicsEvImage* image, int dimension);
EXPORTED int YLPE_GraphicsEvGetImageActiveFrame(const YLPE_GraphicsEvImage* image);
// Draws nothing. A frame equal to the number of frames is kept: all have been shown. A higher one becomes 0.
EXPORTED void YLPE_GraphicsEvSetImageActiveFrame(YLPE_GraphicsEvImage* image, int dimension, int frame);

// One frame of a file, stretched into the rectangle; 0 when it has no such frame.
EXPORTED int YLPE_GraphicsEvDisplayImage(
    const char* file, HDC dc, const RECT* rect, int dimension, int frame);

// To be called at each change of the window's size. A masked picture gets a mask of the key-coloured pixels.
EXPORTED void* YLPE_GraphicsEvCreateGraphics(
    HWND window, YLPE_GraphicsEvImage* image, COLORREF key, int masked);
// Clips the rectangle to the screen, and captures what the screen shows there; the first time only.
EXPORTED int YLPE_GraphicsEvCreateBackgroundImage(YLPE_GraphicsEvImage* image, RECT* onScreen);
// Fills the window with the background and a part of the picture, or all of it, at x, y.
EXPORTED int YLPE_GraphicsEvUpdateImage(int masked, COLORREF key, int tolerance, YLPE_GraphicsEvImage* image,
    HDC unused, int x, int y, const RECT* source, int dimension, int frame);
// Cuts the window to the pixels of the unscaled picture that differ from the key by more than the tolerance.
EXPORTED int YLPE_GraphicsEvSetWindowRgn(
    HWND window, YLPE_GraphicsEvImage* image, COLORREF key, int tolerance);

// Starting the timer also starts a fade from its beginning.
EXPORTED void YLPE_GraphicsEvSetTimer(HWND window, YLPE_GraphicsEvImage* image, int milliseconds);
EXPORTED void YLPE_GraphicsEvKillTimer(HWND unused, YLPE_GraphicsEvImage* image);
EXPORTED int YLPE_GraphicsEvEffectsComplete(const void* effect);

// Each timer tick of a fade draws with AlphaBlend and steps on with AddAlpha, which gives 0 at the end.
EXPORTED int YLPE_GraphicsEvAlphaBlend(
    YLPE_GraphicsEvImage* image, int effect, int keyed, COLORREF key, int tolerance);
EXPORTED int YLPE_GraphicsEvAddAlpha(void* effect, int rate);

// To be called after SetTimer, in coordinates of the window's parent. Gives the length of a step in pixels.
EXPORTED int YLPE_GraphicsEvMoveInit(YLPE_GraphicsEvImage* image, int x, int y, int width, int height,
    int targetX, int targetY, int milliseconds, int loop, int keyed, COLORREF key, int tolerance);
EXPORTED void YLPE_GraphicsEvMove(YLPE_GraphicsEvImage* image, int redrawOnly);
