// The GDI back end's view: an off-screen surface on which a frame is drawn before its window shows it.
#pragma once

#include "kest/generic/include/toint32.h"
#include "kest/generic/include/vlxoperations.h"

#include <array>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#define VGDI_EXPORT(Result, name, parameters) EXPORTED Result VGDI##name parameters;
VLX_OPERATIONS(VGDI_EXPORT)
EXPORTED void VGDIpolyCache(const VLXpoint* points, int count, int closed);
EXPORTED void VGDIpolyFlush(); // draws the waiting lines: call it before other drawing and before a new pen

constexpr int penCount = 255;

struct DrawingLevel {
    double x = 0, y = 0; // translation, pixels
    double luminance = 1;
};

struct PenAndBrush {
    COLORREF color = 0; // dimmed
    double width = 0;
    HPEN pen = nullptr;
    HBRUSH brush = nullptr;
};

// A radar picture: rows of colour indexes, the antenna in the middle of the first.
struct WeatherMap {
    static constexpr int width = 1024, range = 512, colorCount = 8; // callers pass 512 samples and 8 colours
    std::vector<BYTE> indexes; // none until the first scan
    bool isClear = true;
    // The caller's colours, taken when the gain changes and for the first picture after a clear one.
    std::array<RGBQUAD, colorCount> colors {};
    double gain = 0;
    bool needsColors = true;
};

struct VGDIview {
    std::string name;
    HWND window = nullptr;
    HDC surface = nullptr;
    HBITMAP bitmap = nullptr;
    HGDIOBJ previousBitmap = nullptr;
    SIZE surfaceSize {};

    int x = 0, y = 0; // in the window, in view units
    int width = 0, height = 0; // at scale 1
    double scaleX = 1, scaleY = 1;
    double angle = 0; // of the picture in the window, degrees
    double luminance = 1, shownLuminance = 1;
    char antiAlias = 1; // only kept: GDI doesn't smooth edges

    std::array<COLORREF, penCount> pens {};
    int registeredPens = 0;
    int pen = 0;
    double penAlpha = 1, lineWidth = 1;
    std::vector<PenAndBrush> cache; // owns them; when it is full, the oldest goes
    size_t oldest = 0;
    PenAndBrush selected;
    PenAndBrush surfacePen; // what its surface draws lines with: taken from currentView, maybe another

    std::array<DrawingLevel, vlxViewLevels> levels {}; // the one in force, then those pushed
    int pushedLevels = 0;

    WeatherMap weather;
};

// Pens and levels are those of currentView. Drawing goes to drawnView, whose frame was begun last.
extern VGDIview *currentView, *drawnView;
inline HDC DrawingSurface() { return drawnView ? drawnView->surface : nullptr; }

VGDIview* VGDIfindView(const char* name);
void VGDIdebugReport(const std::string& text);
bool VGDIcheckView(const char* operation); // tells the developer who drew without a view
inline int VGDIround(double value) { return ToInt32(std::round(value)); }

void VGDIregisterDefaultPens(VGDIview& view);
void SelectPen(); // the current one, in its colour, dimmed
void FreePens(VGDIview& view);
void FillSurface(const RECT& rect);
void CloseRegions();
void FreeRegions();
void FreeViews();
void FreeBitmaps();
// For rows from the bottom up, or with a negative height from the top down.
BITMAPINFOHEADER DibHeader(int width, int height, WORD bitsPerPixel);
void ShowTurned(const VGDIview& view, HDC window, int angle); // by 90, 180 or 270 degrees

void VGDIscaleViewLum(double factor); // of the current level
void VGDIfillChildClass(WNDCLASSA* windowClass, HINSTANCE instance); // for windows that only a view paints

// A function of an outside library; without it bitmaps aren't dimmed.
extern void (*DimDC)(HDC dc, int x, int y, int width, int height, int percent);
