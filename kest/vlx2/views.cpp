#include "kest/vlx2/views.h"

#include "kest/vlx2/text/stroketext.h"

#include <cmath>
#include <cstring>

constexpr size_t longestName = 99;

static std::list<VLXview> views;
static VLXview* current;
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

const std::list<VLXview>& VLXviews() { return views; }

VLXview* VLXcurrentView() { return current; }

VLXview* VLXfindView(const char* name)
{
    for (VLXview& view : views) {
        if (name && view.name == name)
            return &view;
    }
    return nullptr;
}

VLXview* VLXnewView(const char* name, int mode)
{
    if (VLXview* view = VLXfindView(name))
        return view;
    if (!name || strlen(name) > longestName || !VLXtableOf(mode))
        return nullptr;
    return &views.emplace_front(VLXview { name, mode, *VLXtableOf(mode) });
}

void VLXinitViewRecord(VLXview* view) { *view = {}; }

void VLXselectView(VLXview* view)
{
    current = view;
    if (view)
        table = view->backEnd;
}

void VLXremoveView(const char* name)
{
    VLXview* view = VLXfindView(name);
    if (view == current)
        current = nullptr;
    views.remove_if([view](const VLXview& other) { return &other == view; });
}

// Selects a view and drops its translations and regions, as the back end does in the call that follows.
static bool Begin(VLXview* view)
{
    if (!view)
        return false;
    VLXselectView(view);
    view->translations = {};
    view->translationDepth = 0;
    view->clipDepth = 0;
    return true;
}

int VLXcreateView(HWND window, const char* name, int x, int y, int width, int height, int mode)
{
    if (width <= 0 || height <= 0 || !Begin(VLXnewView(name, mode)))
        return 0;
    scale = { 1, 1 };
    return VLXcall(table.createView, window, name, x, y, width, height);
}

void VLXdestroyView(const char* name)
{
    if (VLXview* view = VLXfindView(name))
        VLXcall(view->backEnd.destroyView, name);
    VLXremoveView(name);
}

void VLXfreeViews()
{
    current = nullptr;
    views.clear();
    table = {};
}

int VLXmodifyView(const char* name, HWND window, int x, int y, double scaleX, double scaleY)
{
    VLXview* view = VLXfindView(name);
    return view ? VLXcall(view->backEnd.modifyView, name, window, x, y, scaleX, scaleY) : 0;
}

int VLXrotateView(const char* name, double angle)
{
    VLXview* view = VLXfindView(name);
    if (view)
        VLXcall(view->backEnd.rotateView, name, angle);
    return view != nullptr;
}

int VLXsetViewLum(const char* name, double luminance)
{
    VLXview* view = VLXfindView(name);
    return view ? VLXcall(view->backEnd.setViewLum, name, luminance) : 0;
}

int VLXsetView(const char* name, double scaleX, double scaleY)
{
    if (!Begin(VLXfindView(name)))
        return 0;
    scale = { 1, 1 };
    VLXsetCharSpacing(vlxUsualCharSpacing);
    VLXsetTextOffset(0, 0);
    if (isMovePending)
        VLXcall(table.moveView, pendingMove.x, pendingMove.y);
    isMovePending = false;
    return VLXcall(table.setView, name, scaleX, scaleY);
}

int VLXsetViewInit(const char* name, double scaleX, double scaleY)
{
    return Begin(VLXfindView(name)) ? VLXcall(table.setViewInit, name, scaleX, scaleY) : 0;
}

int VLXsetViewInternal(const char* name, char* previous, int size)
{
    VLXview* view = VLXfindView(name);
    if (!view)
        return 0;
    VLXselectView(view);
    return VLXcall(table.setViewInternal, name, previous, size);
}

void VLXdrawView()
{
    if (current && current->clipDepth > 0) {
        VLXmessage("VLX Warning: In view " + current->name + ". clipping region(s) not stopped.");
        for (; current->clipDepth > 0; current->clipDepth--)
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

VLXpoint VLXpixelsPerUnit()
{
    VLXpoint unit;
    VLXgetScale(&unit.x, &unit.y);
    return unit;
}

// Where there is no scale, units are pixels.
static double Usable(double factor) { return factor && std::isfinite(factor) ? factor : 1; }

double VLXviewWidthUnits() { return VLXviewWidth() / Usable(scale.x); }
double VLXviewHeightUnits() { return VLXviewHeight() / Usable(scale.y); }

void VLXgetViewRect(VLXrect* rect) { *rect = { 0, 0, VLXviewWidthUnits(), VLXviewHeightUnits() }; }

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
    current->translations[current->translationDepth] = { x, y };
    double scaleX, scaleY;
    VLXgetScale(&scaleX, &scaleY);
    VLXcall(table.translate, x * scaleX, y * scaleY);
}

void VLXtranslatePoint(const VLXpoint& point) { VLXtranslate(point.x, point.y); }

void VLXgetTranslation(VLXpoint* point)
{
    *point = current ? current->translations[current->translationDepth] : VLXpoint {};
}

void VLXresetTranslation()
{
    if (!current)
        return;
    current->translations[current->translationDepth] = {};
    VLXcall(table.resetTranslation);
}

void VLXpushViewParams()
{
    if (!current || current->translationDepth + 1 == current->translations.size())
        return;
    current->translationDepth++;
    current->translations[current->translationDepth] = current->translations[current->translationDepth - 1];
    VLXcall(table.pushViewParams);
}

void VLXpopViewParams()
{
    if (!current)
        return;
    if (current->translationDepth > 0)
        current->translationDepth--;
    VLXcall(table.popViewParams);
}
