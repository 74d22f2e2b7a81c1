#include "vlxgdi/view.h"

#include <algorithm>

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

void VGDIregisterDefaultPens(View& view)
{
    std::ranges::copy(defaultPens, view.pens.begin());
    view.registeredPens = std::size(defaultPens);
}

static COLORREF VGDIdimColor(COLORREF color, double factor)
{
    auto dim = [factor](BYTE channel) { return std::clamp(int(channel * factor + 0.5), 0, 255); };
    return RGB(dim(GetRValue(color)), dim(GetGValue(color)), dim(GetBValue(color)));
}

void FreePen(View& view)
{
    if (view.penHandle)
        DeleteObject(view.penHandle);
    if (view.brushHandle)
        DeleteObject(view.brushHandle);
    view.penHandle = nullptr;
    view.brushHandle = nullptr;
}

void SelectPen(View& view)
{
    if (!view.surface)
        return;
    COLORREF color = VGDIdimColor(view.pens[view.pen], view.luminance * view.levels[0].luminance);
    HPEN pen = CreatePen(PS_SOLID, int(view.lineWidth + 0.5), color);
    SelectObject(view.surface, pen);
    FreePen(view);
    view.penHandle = pen;
    view.brushHandle = CreateSolidBrush(color);
}

void FillSurface(View& view, const RECT& rect)
{
    if (view.surface)
        FillRect(view.surface, &rect, view.brushHandle);
}

static void Report(const std::string& text) { OutputDebugStringA((text + "\n").c_str()); }

static bool IsPen(const char* operation, int pen)
{
    if (!currentView) {
        Report(std::string(operation) + ": Called without an active view. Color discarded.");
        return false;
    }
    if (pen >= 0 && pen < penCount)
        return true;
    Report(std::string(operation) + ": Invalid pen number (" + std::to_string(pen) + ") in view "
        + currentView->name + ".");
    return false;
}

EXPORTED void VGDIcreatePen(int pen, int red, int green, int blue)
{
    auto channel = [](int value) { return std::clamp(value, 0, 255); };
    if (IsPen("VLXcreatePen", pen))
        currentView->pens[pen] = RGB(channel(red), channel(green), channel(blue));
}

EXPORTED COLORREF VGDIgetPenColor(int pen)
{
    return currentView && pen >= 0 && pen < penCount ? currentView->pens[pen] : COLORREF(-1);
}

EXPORTED int VGDIregisterPen(int red, int green, int blue)
{
    if (!currentView) {
        Report("VLXregisterPen: Called without an active view.  Color discarded.");
        return -1;
    }
    if (currentView->registeredPens == penCount) {
        Report("VLXregisterPen: Too many pens allocated in view " + currentView->name + ".");
        return -1;
    }
    currentView->pens[currentView->registeredPens] = RGB(red, green, blue);
    return currentView->registeredPens++;
}

EXPORTED void VGDIpenColor(int pen)
{
    if (!IsPen("VLXpenColor", pen))
        return;
    currentView->pen = pen;
    SelectPen(*currentView);
}

EXPORTED void VGDIpenAlpha(double alpha)
{
    if (currentView)
        currentView->penAlpha = alpha; // only other back ends can
}

static double SetLineWidth(double width)
{
    double previous = currentView->lineWidth;
    currentView->lineWidth = width >= 1.5 ? width : 1;
    SelectPen(*currentView);
    return previous;
}

EXPORTED double VGDIsetLineWidth(double width) { return currentView ? SetLineWidth(width) : -1; }

// The width in units of which there are that many to a pixel, as a mean of both directions.
EXPORTED double VGDIsetLineWidthScaled(double width, double x, double y)
{
    if (!currentView)
        return -1;
    double pixels = (x * currentView->scaleX + y * currentView->scaleY) / 2;
    return SetLineWidth(width * pixels) / pixels;
}

EXPORTED void VGDIrectFill(double x1, double y1, double x2, double y2)
{
    if (!currentView)
        return;
    const DrawingLevel& level = currentView->levels[0];
    FillSurface(*currentView, { int(x1 + level.x), int(y1 + level.y), int(x2 + level.x), int(y2 + level.y) });
}
