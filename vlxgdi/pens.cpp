#include "vlxgdi/view.h"

#include <algorithm>

// Callers choose them by number.
static const COLORREF defaultPens[] = {
    RGB(0, 0, 0),
    RGB(22, 91, 205),
    RGB(40, 255, 49),
    RGB(0, 255, 255),
    RGB(255, 0, 0),
    RGB(255, 62, 139),
    RGB(157, 79, 0),
    RGB(192, 192, 192),
    RGB(128, 128, 128),
    RGB(1, 114, 188),
    RGB(102, 255, 102),
    RGB(51, 255, 255),
    RGB(216, 156, 46),
    RGB(255, 62, 139),
    RGB(255, 255, 0),
    RGB(255, 255, 255),
    RGB(100, 100, 100),
    RGB(0, 0, 0),
};

void VGDIregisterDefaultPens(VGDIview& view)
{
    std::ranges::copy(defaultPens, view.pens.begin());
    view.registeredPens = std::size(defaultPens);
}

static COLORREF VGDIdimColor(COLORREF color, double factor)
{
    auto dim = [factor](BYTE channel) { return std::clamp(int(channel * factor + 0.5), 0, 255); };
    return RGB(dim(GetRValue(color)), dim(GetGValue(color)), dim(GetBValue(color)));
}

static void Free(const PenAndBrush& objects)
{
    DeleteObject(objects.pen);
    DeleteObject(objects.brush);
}

void FreePens(VGDIview& view)
{
    std::ranges::for_each(view.cache, Free);
    view.cache.clear();
}

static void UseOnSurface(const PenAndBrush& objects)
{
    if (!DrawingSurface() || drawnView->surfacePen.pen == objects.pen)
        return;
    VGDIpolyFlush();
    SelectObject(DrawingSurface(), objects.pen);
    drawnView->surfacePen = objects;
}

void SelectPen()
{
    constexpr size_t cacheSize = 255;
    VGDIview& view = *currentView;
    const COLORREF color = VGDIdimColor(view.pens[view.pen], view.luminance * view.levels[0].luminance);
    const double width = view.lineWidth;
    for (const PenAndBrush& cached : view.cache) {
        if (cached.color == color && cached.width == width)
            return UseOnSurface(view.selected = cached);
    }
    view.selected = { color, width, CreatePen(PS_SOLID, VGDIround(width), color), CreateSolidBrush(color) };
    UseOnSurface(view.selected); // first: the pen that leaves the cache may be in use
    if (view.cache.size() < cacheSize)
        view.cache.push_back(view.selected);
    else
        Free(std::exchange(view.cache[view.oldest++ % cacheSize], view.selected));
}

void VGDIdebugReport(const std::string& text) { OutputDebugStringA((text + "\n").c_str()); }

static bool IsPen(const char* operation, int pen)
{
    if (!currentView) {
        VGDIdebugReport(std::string(operation) + ": Called without an active view. Color discarded.");
        return false;
    }
    if (pen >= 0 && pen < penCount)
        return true;
    VGDIdebugReport(std::string(operation) + ": Invalid pen number (" + std::to_string(pen) + ") in view "
        + currentView->name + ".");
    return false;
}

void VGDIcreatePen(int pen, int red, int green, int blue)
{
    auto channel = [](int value) { return std::clamp(value, 0, 255); };
    if (IsPen("VLXcreatePen", pen))
        currentView->pens[pen] = RGB(channel(red), channel(green), channel(blue));
}

COLORREF VGDIgetPenColor(int pen)
{
    return currentView && pen >= 0 && pen < penCount ? currentView->pens[pen] : COLORREF(-1);
}

int VGDIregisterPen(int red, int green, int blue)
{
    if (!currentView) {
        VGDIdebugReport("VLXregisterPen: Called without an active view.  Color discarded.");
        return -1;
    }
    if (currentView->registeredPens == penCount) {
        VGDIdebugReport("VLXregisterPen: Too many pens allocated in view " + currentView->name + ".");
        return -1;
    }
    currentView->pens[currentView->registeredPens] = RGB(red, green, blue);
    return currentView->registeredPens++;
}

void VGDIpenColor(int pen)
{
    if (!IsPen("VLXpenColor", pen))
        return;
    currentView->pen = pen;
    SelectPen();
}

void VGDIpenAlpha(double alpha)
{
    if (!currentView)
        return;
    currentView->penAlpha = alpha; // only kept: GDI's lines are opaque
    SelectPen();
}

static double SetLineWidth(double width)
{
    double previous = currentView->lineWidth;
    currentView->lineWidth = width >= 1.5 ? width : 1;
    SelectPen();
    return previous;
}

double VGDIsetLineWidth(double width) { return currentView ? SetLineWidth(width) : -1; }

double VGDIgetLineWidth() { return currentView ? currentView->lineWidth : -1; }

static double PixelsPerUnit(double x, double y)
{
    return (x * currentView->scaleX + y * currentView->scaleY) / 2;
}

double VGDIsetLineWidthScaled(double width, double x, double y)
{
    return currentView ? SetLineWidth(width * PixelsPerUnit(x, y)) / PixelsPerUnit(x, y) : -1;
}

double VGDIgetLineWidthScaled(double x, double y)
{
    return currentView ? currentView->lineWidth / PixelsPerUnit(x, y) : -1;
}
