#include "kest/vlx2/views.h"

#include <array>
#include <cmath>
#include <cstring>
#include <list>

constexpr size_t longestName = 99;

struct View {
    std::string name;
    int mode;
    VLXbackEndTable backEnd; // of its mode when it was made
    int openRegions = 0;
    std::array<VLXpoint, 16> translations {};
    size_t level = 0;
};

static std::list<View> views;
static View* current;
static VLXbackEndTable table;
static VLXpoint scale { 1, 1 };
static VLXpoint pendingMove;
static bool isMovePending;

const VLXbackEndTable& VLXcurrentTable() { return table; }

bool VLXroundsToPixels()
{
    if (!current)
        return true;
    return (current->mode ? current->mode : VLXdefaultMode()) == 1;
}

int& VLXclipDepth()
{
    static int none;
    return current ? current->openRegions : none = 0;
}

static View* Find(const char* name)
{
    for (View& view : views) {
        if (name && view.name == name)
            return &view;
    }
    return nullptr;
}

static void Select(View& view)
{
    current = &view;
    table = view.backEnd;
}

// What the back end resets too when it makes or selects a view.
static void ResetFrame(View& view)
{
    view.translations = {};
    view.level = 0;
    scale = { 1, 1 };
}

int VLXcreateView(HWND window, const char* name, int x, int y, int width, int height, int mode)
{
    if (!name || strlen(name) > longestName || width <= 0 || height <= 0 || !VLXtableOf(mode))
        return 0;
    View* view = Find(name);
    if (!view)
        view = &views.emplace_back(View { name, mode, *VLXtableOf(mode) });
    Select(*view);
    ResetFrame(*view);
    return VLXcall(table.createView, window, name, x, y, width, height);
}

void VLXdestroyView(const char* name)
{
    View* view = Find(name);
    if (!view)
        return;
    VLXcall(view->backEnd.destroyView, name);
    if (view == current)
        current = nullptr;
    views.remove_if([view](const View& other) { return &other == view; });
}

void VLXfreeViews()
{
    current = nullptr;
    views.clear();
    table = {};
}

int VLXmodifyView(const char* name, HWND window, int x, int y, double scaleX, double scaleY)
{
    View* view = Find(name);
    return view ? VLXcall(view->backEnd.modifyView, name, window, x, y, scaleX, scaleY) : 0;
}

int VLXrotateView(const char* name, double angle)
{
    View* view = Find(name);
    if (view)
        VLXcall(view->backEnd.rotateView, name, angle);
    return view != nullptr;
}

int VLXsetViewLum(const char* name, double luminance)
{
    View* view = Find(name);
    return view ? VLXcall(view->backEnd.setViewLum, name, luminance) : 0;
}

// Selects a view for a new picture.
static bool Begin(const char* name)
{
    View* view = Find(name);
    if (!view)
        return false;
    Select(*view);
    ResetFrame(*view);
    view->openRegions = 0; // the back end closes them
    return true;
}

int VLXsetView(const char* name, double scaleX, double scaleY)
{
    if (!Begin(name))
        return 0;
    if (isMovePending)
        VLXcall(table.moveView, pendingMove.x, pendingMove.y);
    isMovePending = false;
    return VLXcall(table.setView, name, scaleX, scaleY);
}

int VLXsetViewInit(const char* name, double scaleX, double scaleY)
{
    return Begin(name) ? VLXcall(table.setViewInit, name, scaleX, scaleY) : 0;
}

int VLXsetViewInternal(const char* name, char* previous, int size)
{
    View* view = Find(name);
    if (!view)
        return 0;
    Select(*view);
    return VLXcall(table.setViewInternal, name, previous, size);
}

void VLXdrawView()
{
    if (current && current->openRegions > 0) {
        VLXmessage("VLX Warning: In view " + current->name + ". clipping region(s) not stopped.");
        for (; current->openRegions > 0; current->openRegions--)
            VLXcall(table.rgnStop);
    }
    VLXcall(table.drawView);
}

void VLXclearView()
{
    if (!current)
        return;
    if (table.clearView)
        table.clearView();
    else
        VLXcall(table.rectFill, 0.0, 0.0, std::round(VLXviewWidth() * VLXcall(table.viewScaleX)),
            std::round(VLXviewHeight() * VLXcall(table.viewScaleY)));
}

void VLXcloseViewInit()
{
    if (current)
        VLXcall(table.closeViewInit);
}

int VLXviewWidth() { return VLXcall(table.viewWidth); }
int VLXviewHeight() { return VLXcall(table.viewHeight); }
void VLXviewLum(double luminance) { VLXcall(table.viewLum, luminance); }
void VLXsetAntiAlias(char on) { VLXcall(table.setAntiAlias, on); }

void VLXmoveView(double x, double y)
{
    pendingMove = { x, y };
    isMovePending = true;
}

int VLXgetViewMode()
{
    if (!current)
        return 0;
    return current->mode ? current->mode : 1;
}

void VLXsetScale(double x, double y) { scale = { x, y }; }

const VLXpoint& VLXscalePair() { return scale; }

void VLXgetScale(double* x, double* y)
{
    *x = VLXcall(table.viewScaleX) * scale.x;
    *y = VLXcall(table.viewScaleY) * scale.y;
}

// Where there is no scale, units are pixels.
static double Usable(double factor) { return factor && std::isfinite(factor) ? factor : 1; }

double VLXviewWidthUnits() { return VLXviewWidth() / Usable(scale.x); }
double VLXviewHeightUnits() { return VLXviewHeight() / Usable(scale.y); }

// The back end keeps its translations in pixels: they follow the new units.
static void SetUnits(double x, double y)
{
    VLXpoint previous { Usable(scale.x), Usable(scale.y) };
    scale = { Usable(x), Usable(y) };
    VLXcall(table.scaleTranslation, scale.x / previous.x, scale.y / previous.y);
}

void VLXsetViewWidthUnits(double width) { SetUnits(VLXviewWidth() / width, scale.y); }
void VLXsetViewHeightUnits(double height) { SetUnits(scale.x, VLXviewHeight() / height); }
void VLXsetViewUnits(double width, double height)
{
    SetUnits(VLXviewWidth() / width, VLXviewHeight() / height);
}

void VLXtranslate(double x, double y)
{
    if (!current)
        return;
    current->translations[current->level] = { x, y };
    double scaleX, scaleY;
    VLXgetScale(&scaleX, &scaleY);
    VLXcall(table.translate, x * scaleX, y * scaleY);
}

void VLXtranslatePoint(const VLXpoint& point) { VLXtranslate(point.x, point.y); }

void VLXgetTranslation(VLXpoint* point)
{
    *point = current ? current->translations[current->level] : VLXpoint {};
}

void VLXresetTranslation()
{
    if (!current)
        return;
    current->translations[current->level] = {};
    VLXcall(table.resetTranslation);
}

void VLXpushViewParams()
{
    if (!current || current->level + 1 == current->translations.size())
        return;
    current->level++;
    current->translations[current->level] = current->translations[current->level - 1];
    VLXcall(table.pushViewParams);
}

void VLXpopViewParams()
{
    if (!current)
        return;
    if (current->level > 0)
        current->level--;
    VLXcall(table.popViewParams);
}
