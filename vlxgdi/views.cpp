#include "vlxgdi/view.h"

#include <algorithm>
#include <cmath>
#include <list>

constexpr double keepScale = -998;

static std::list<View> views;
static POINT pendingMove;
static bool isMovePending;
View *currentView, *drawnView;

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

static View* Find(const char* name)
{
    auto found = std::ranges::find(views, name, &View::name);
    return found == views.end() ? nullptr : &*found;
}

static void FreeSurface(View& view)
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

static SIZE ScaledSize(const View& view)
{
    return { std::max(1, int(std::lround(view.width * view.scaleX))),
        std::max(1, int(std::lround(view.height * view.scaleY))) };
}

static void MakeSurface(View& view)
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

static void SetScale(View& view, double scaleX, double scaleY)
{
    view.scaleX = scaleX == keepScale ? view.scaleX : scaleX;
    view.scaleY = scaleY == keepScale ? view.scaleY : scaleY;
}

static void Rescale(View& view, double scaleX, double scaleY)
{
    SetScale(view, scaleX, scaleY);
    SIZE size = ScaledSize(view);
    if (size.cx != view.surfaceSize.cx || size.cy != view.surfaceSize.cy)
        MakeSurface(view);
}

static void ResetLevels(View& view)
{
    view.levels = {};
    view.pushedLevels = 0;
}

void VGDIsetPixelFormat(int) { } // only other back ends have a choice
void VGDIinst(HINSTANCE) { }

int VGDIaddView(const char* name)
{
    if (Find(name))
        return 1;
    View& view = views.emplace_back();
    view.name = name;
    VGDIregisterDefaultPens(view);
    return 0;
}

int VGDIcreateView(HWND window, const char* name, int x, int y, int width, int height)
{
    VGDIpolyFlush();
    VGDIaddView(name);
    View& view = *Find(name);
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
    ResetLevels(view);
    MakeSurface(view);
    if (window) {
        drawnView = &view;
        SelectPen();
        FillSurface({ 0, 0, width, height });
    }
    return 1;
}

void VGDIdestroyView(const char* name)
{
    View* view = Find(name);
    if (!view)
        return;
    FreeSurface(*view);
    FreePens(*view);
    if (view == drawnView)
        drawnView = nullptr;
    if (view == currentView)
        currentView = nullptr;
    views.remove_if([view](const View& other) { return &other == view; });
}

static void StartFrame(View& view)
{
    CloseRegions();
    currentView = drawnView = &view;
    if (isMovePending) {
        view.x = pendingMove.x;
        view.y = pendingMove.y;
    }
    isMovePending = false;
    ResetLevels(view);
    view.penAlpha = view.lineWidth = 1;
}

int VGDIsetView(const char* name, double scaleX, double scaleY)
{
    VGDIpolyFlush();
    View* view = Find(name);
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
    View* view = Find(name);
    if (!view || !view->window)
        return 0;
    StartFrame(*view);
    SetScale(*view, scaleX, scaleY);
    return 1;
}

void VGDIcloseViewInit() { VGDIpolyFlush(); }

int VGDIsetViewInternal(const char* name, char* previous, int size)
{
    View* view = Find(name);
    if (!view)
        return 0;
    if (currentView && previous && size > 0)
        previous[currentView->name.copy(previous, size - 1)] = 0;
    currentView = view;
    return 1;
}

int VGDImodifyView(const char* name, HWND window, int x, int y, double scaleX, double scaleY)
{
    View* view = Find(name);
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
    pendingMove = { int(x), int(y) };
    isMovePending = true;
}

void VGDIrotateView(const char* name, double angle)
{
    if (View* view = Find(name))
        view->angle = angle;
}

// Quarter turns only; any other angle shows the picture upright.
static void ShowTurned(const View& view, HDC window, int angle)
{
    int width = view.width, height = view.height;
    bool isUpright = angle == 180;
    HDC turned = CreateCompatibleDC(window);
    HBITMAP bitmap = CreateCompatibleBitmap(window, isUpright ? width : height, isUpright ? height : width);
    HGDIOBJ previous = SelectObject(turned, bitmap);
    for (int row = 0; row < height; row++) {
        for (int column = 0; column < width; column++) {
            COLORREF color = GetPixel(view.surface, column, row);
            if (angle == 90)
                SetPixelV(turned, height - 1 - row, column, color);
            else if (angle == 270)
                SetPixelV(turned, row, width - 1 - column, color);
            else
                SetPixelV(turned, width - 1 - column, height - 1 - row, color);
        }
    }
    BitBlt(window, view.x, view.y, isUpright ? width : height, isUpright ? height : width, turned, 0, 0,
        SRCCOPY);
    SelectObject(turned, previous);
    DeleteObject(bitmap);
    DeleteDC(turned);
}

void VGDIdrawView()
{
    VGDIpolyFlush();
    if (!VGDIcheckView("VLXdrawView") || !currentView->surface)
        return;
    View& view = *currentView;
    view.shownLuminance = view.luminance;
    HDC window = GetDC(view.window);
    int angle = int(view.angle);
    if (angle == 90 || angle == 180 || angle == 270)
        ShowTurned(view, window, angle);
    else
        BitBlt(window, int(view.x * view.scaleX), int(view.y * view.scaleY), int(view.width * view.scaleX),
            int(view.height * view.scaleY), view.surface, 0, 0, SRCCOPY);
    ReleaseDC(view.window, window);
}

void VGDIclearView()
{
    if (!VGDIcheckView("VLXclearView"))
        return;
    View& view = *currentView;
    FillSurface({ 0, 0, int(view.width * view.scaleX), int(view.height * view.scaleY) });
}

int VGDIviewWidth() { return VGDIcheckView("VIGDIVIEWWidth") ? currentView->width : 0; }
int VGDIviewHeight() { return VGDIcheckView("VIGDIVIEWHeight") ? currentView->height : 0; }
double VGDIviewScaleX() { return VGDIcheckView("VIGDIVIEWScaleX") ? currentView->scaleX : 0; }
double VGDIviewScaleY() { return VGDIcheckView("VIGDIVIEWScaleY") ? currentView->scaleY : 0; }

static double Fraction(double value) { return value > 0 ? std::min(value, 1.0) : 0; }

int VGDIsetViewLum(const char* name, double luminance)
{
    View* view = Find(name);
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

// The oldest of 15 levels is lost when another one is pushed.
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
