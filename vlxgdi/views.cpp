#include "vlxgdi/view.h"

#include <algorithm>
#include <cmath>
#include <list>

static std::list<VGDIview> views;
static POINT pendingMove;
static bool isMovePending;
VGDIview *currentView, *drawnView;

bool VGDIcheckView(const char* operation)
{
    if (currentView)
        return true;
    std::string name = operation;
    std::string text = name + " has been called without a current view!  This is now illegal.  Please, make "
        + "sure a valid view has been set before calling " + name + ".";
    MessageBoxA(nullptr, text.c_str(), "INTERNAL DEVELOPER ERROR", MB_SYSTEMMODAL);
    return false;
}

VGDIview* VGDIfindView(const char* name)
{
    if (!name)
        return nullptr;
    auto found = std::ranges::find(views, name, &VGDIview::name);
    return found == views.end() ? nullptr : &*found;
}

static void FreeSurface(VGDIview& view)
{
    if (!view.surface)
        return;
    if (&view == drawnView)
        VGDIpolyFlush();
    SelectObject(view.surface, view.previousBitmap);
    DeleteDC(view.surface);
    DeleteObject(view.bitmap);
    view.surface = nullptr;
    view.bitmap = nullptr;
}

static SIZE ScaledSize(const VGDIview& view)
{
    return { std::max(1, VGDIround(view.width * view.scaleX)),
        std::max(1, VGDIround(view.height * view.scaleY)) };
}

static void VGDIrecreateViewDc(VGDIview& view)
{
    FreeSurface(view);
    if (!view.window)
        return;
    HDC window = GetDC(view.window);
    view.surfaceSize = ScaledSize(view);
    view.bitmap = CreateCompatibleBitmap(window, view.surfaceSize.cx, view.surfaceSize.cy);
    view.surface = CreateCompatibleDC(window);
    view.previousBitmap = SelectObject(view.surface, view.bitmap);
    ReleaseDC(view.window, window);
    view.surfacePen = view.selected;
    if (view.selected.pen)
        SelectObject(view.surface, view.selected.pen);
}

static void SetScale(VGDIview& view, double scaleX, double scaleY)
{
    view.scaleX = scaleX == vlxKeepScale ? view.scaleX : scaleX;
    view.scaleY = scaleY == vlxKeepScale ? view.scaleY : scaleY;
}

static void Rescale(VGDIview& view, double scaleX, double scaleY)
{
    SetScale(view, scaleX, scaleY);
    SIZE size = ScaledSize(view);
    if (size.cx != view.surfaceSize.cx || size.cy != view.surfaceSize.cy)
        VGDIrecreateViewDc(view);
}

static void VGDIresetViewParams(VGDIview& view)
{
    view.levels = {};
    view.pushedLevels = 0;
}

void VGDIsetPixelFormat(int) { } // only other back ends have a choice
void VGDIinst(HINSTANCE) { }

int VGDIaddView(const char* name)
{
    if (VGDIfindView(name))
        return 1;
    if (!name)
        return 0;
    VGDIview& view = views.emplace_back();
    view.name = name;
    VGDIregisterDefaultPens(view);
    return 0;
}

int VGDIcreateView(HWND window, const char* name, int x, int y, int width, int height)
{
    if (!name)
        return 0;
    VGDIpolyFlush();
    CloseRegions();
    VGDIaddView(name);
    VGDIview& view = *VGDIfindView(name);
    currentView = &view;
    view.window = window;
    view.x = x;
    view.y = y;
    view.width = width;
    view.height = height;
    view.scaleX = view.scaleY = view.luminance = view.shownLuminance = 1;
    view.angle = 0;
    view.antiAlias = 1;
    view.pen = 0;
    view.weather = {};
    VGDIresetViewParams(view);
    VGDIrecreateViewDc(view);
    if (window) {
        drawnView = &view;
        SelectPen();
        FillSurface({ 0, 0, width, height });
    }
    return 1;
}

void VGDIdestroyView(const char* name)
{
    VGDIview* view = VGDIfindView(name);
    if (!view)
        return;
    FreeSurface(*view);
    FreePens(*view);
    if (view == drawnView)
        drawnView = nullptr;
    if (view == currentView)
        currentView = nullptr;
    views.remove_if([view](const VGDIview& other) { return &other == view; });
}

static void StartFrame(VGDIview& view)
{
    CloseRegions();
    currentView = drawnView = &view;
    if (isMovePending) {
        view.x = pendingMove.x;
        view.y = pendingMove.y;
    }
    isMovePending = false;
    VGDIresetViewParams(view);
    view.penAlpha = view.lineWidth = 1;
}

int VGDIsetView(const char* name, double scaleX, double scaleY)
{
    VGDIpolyFlush();
    VGDIview* view = VGDIfindView(name);
    if (!view || !view->window)
        return 0;
    StartFrame(*view);
    Rescale(*view, scaleX, scaleY);
    return IsWindowVisible(view->window);
}

// For drawing ahead of the first frame: the surface stays as it is until then.
int VGDIsetViewInit(const char* name, double scaleX, double scaleY)
{
    VGDIpolyFlush();
    VGDIview* view = VGDIfindView(name);
    if (!view || !view->window)
        return 0;
    StartFrame(*view);
    SetScale(*view, scaleX, scaleY);
    return 1;
}

void VGDIcloseViewInit() { VGDIpolyFlush(); }

int VGDIsetViewInternal(const char* name, char* previous, int size)
{
    VGDIview* view = VGDIfindView(name);
    if (!view)
        return 0;
    if (currentView && previous && size > 0)
        previous[currentView->name.copy(previous, size - 1)] = 0;
    currentView = view;
    return 1;
}

int VGDImodifyView(const char* name, HWND window, int x, int y, double scaleX, double scaleY)
{
    VGDIview* view = VGDIfindView(name);
    if (!view)
        return 0;
    if (window && !view->window)
        VGDIcreateView(window, name, x, y, view->width, view->height);
    if (window)
        view->window = window;
    view->x = x;
    view->y = y;
    Rescale(*view, scaleX, scaleY);
    currentView = view;
    return 1;
}

void VGDImoveView(double x, double y)
{
    pendingMove = { ToInt32(x), ToInt32(y) };
    isMovePending = true;
}

void VGDIrotateView(const char* name, double angle)
{
    if (VGDIview* view = VGDIfindView(name))
        view->angle = angle;
}

void VGDIdrawView()
{
    VGDIpolyFlush();
    if (!VGDIcheckView("VLXdrawView") || !currentView->surface)
        return;
    VGDIview& view = *currentView;
    view.shownLuminance = view.luminance;
    HDC window = GetDC(view.window);
    int angle = ToInt32(view.angle);
    if (angle == 90 || angle == 180 || angle == 270) // any other shows the picture upright
        ShowTurned(view, window, angle);
    else
        BitBlt(window, ToInt32(view.x * view.scaleX), ToInt32(view.y * view.scaleY),
            ToInt32(view.width * view.scaleX), ToInt32(view.height * view.scaleY), view.surface, 0, 0,
            SRCCOPY);
    ReleaseDC(view.window, window);
}

void VGDIclearView()
{
    if (!VGDIcheckView("VLXclearView"))
        return;
    VGDIview& view = *currentView;
    FillSurface({ 0, 0, ToInt32(view.width * view.scaleX), ToInt32(view.height * view.scaleY) });
}

int VGDIviewWidth() { return VGDIcheckView("VIGDIVIEWWidth") ? currentView->width : 0; }
int VGDIviewHeight() { return VGDIcheckView("VIGDIVIEWHeight") ? currentView->height : 0; }
double VGDIviewScaleX() { return VGDIcheckView("VIGDIVIEWScaleX") ? currentView->scaleX : 0; }
double VGDIviewScaleY() { return VGDIcheckView("VIGDIVIEWScaleY") ? currentView->scaleY : 0; }

static double Fraction(double value) { return value > 0 ? std::min(value, 1.0) : 0; }

int VGDIsetViewLum(const char* name, double luminance)
{
    VGDIview* view = VGDIfindView(name);
    if (view)
        view->luminance = Fraction(luminance);
    return view != nullptr;
}

void VGDIviewLum(double luminance)
{
    if (!VGDIcheckView("VIGDIVIEWLum"))
        return;
    currentView->levels[0].luminance = Fraction(luminance);
    SelectPen();
}

void VGDIscaleViewLum(double factor)
{
    VGDIviewLum(currentView ? currentView->levels[0].luminance * factor : 0);
}

void VGDIsetAntiAlias(char on)
{
    if (currentView)
        currentView->antiAlias = on;
}

void VGDItranslate(double x, double y)
{
    if (!VGDIcheckView("VLXtranslate"))
        return;
    currentView->levels[0].x += x;
    currentView->levels[0].y += y;
}

VLXpoint VGDIgetTranslation()
{
    if (!VGDIcheckView("VLXgetTranslation"))
        return {};
    return { currentView->levels[0].x, currentView->levels[0].y };
}

void VGDIresetTranslation()
{
    if (VGDIcheckView("VLXresetTranslation"))
        currentView->levels[0].x = currentView->levels[0].y = 0;
}

void VGDIscaleTranslation(double x, double y)
{
    if (!currentView)
        return;
    for (DrawingLevel& level : currentView->levels) {
        level.x *= x;
        level.y *= y;
    }
}

// When all levels are in use, the oldest is lost.
void VGDIpushViewParams()
{
    if (!VGDIcheckView("VLXpushViewParams"))
        return;
    auto& levels = currentView->levels;
    std::copy_backward(levels.begin(), levels.end() - 1, levels.end());
    currentView->pushedLevels = std::min<int>(currentView->pushedLevels + 1, levels.size() - 1);
}

void VGDIpopViewParams()
{
    if (!VGDIcheckView("VLXpopViewParams"))
        return;
    auto& levels = currentView->levels;
    if (currentView->pushedLevels == 0) {
        OutputDebugStringA("VLXpopViewParams: stack empty");
        levels[0] = {};
        return;
    }
    std::copy(levels.begin() + 1, levels.end(), levels.begin());
    levels.back() = {};
    currentView->pushedLevels--;
}

void FreeViews()
{
    while (!views.empty())
        VGDIdestroyView(views.front().name.c_str());
}
