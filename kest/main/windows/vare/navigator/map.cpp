#include "kest/main/windows/vare/navigator/map.h"

#include "kest/main/windows/vare/bitmaps/draw.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/draw/frame3d.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/navigator/layoutlist.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/scrolling.h"

#include <climits>
#include <utility>

constexpr int margin = 7, buttonRow = 30, buttonSize = 25;

static VARE_PANEL* MappedPanelOf(const VARE_LAYOUT& layout)
{
    if (!layout.isVirtual || layout.panels.empty())
        return nullptr;
    // Rows that overlap are written from back to front, so the virtual panel's needn't be the first.
    const auto row = std::ranges::find(layout.panels, virtualPanel, &VARE_LAYOUTPANEL::kind);
    return (row == layout.panels.end() ? layout.panels.front() : *row).panel;
}

void NavigatorMap::Create(HWND navigator, int width)
{
    *this = NavigatorMap(*list);
    window = navigator;
    area = layoutNavigator.hasMap ? RECT { margin, margin, width - margin, 2 * width / 3 - 2 }
                                  : RECT { 0, 0, width, 0 };
    std::span layouts = OwnLayouts();
    auto navigable = std::ranges::find_if(layouts, MappedPanelOf);
    if (navigable == layouts.end())
        return;
    panel = MappedPanelOf(*navigable);
    layout = int(navigable - layouts.begin());
    Refresh();
}

Box NavigatorMap::PlaceBelow() const
{
    return { area.left, area.bottom + (layoutNavigator.hasMap ? buttonRow : 0), Width(area), 0 };
}

static RECT Grown(RECT rect)
{
    InflateRect(&rect, 2, 2);
    return rect;
}

RECT NavigatorMap::RectOf(Button button) const
{
    const int lefts[] = { area.left, area.right - 79, area.right - 52, area.right - 25 };
    return ToRect({ lefts[button], area.bottom + 2, buttonSize, buttonSize });
}

static void DrawStoredPicture(const char* name, POINT at, HDC dc)
{
    HRSRC resource = FindResourceA(panelSystem.instance, name, RT_RCDATA);
    if (!resource)
        return;
    auto bytes = static_cast<const char*>(LockResource(LoadResource(panelSystem.instance, resource)));
    VARE_BITMAP picture;
    if (IBISbmpFromMemory({ bytes, SizeofResource(panelSystem.instance, resource) }, &picture))
        VARE_Draw(at.x, at.y, picture.width, picture.height, 0, 0, picture, dc);
}

void NavigatorMap::DrawButton(Button button, HDC dc) const
{
    const char* const pictures[]
        = { layoutNavigator.isCollapsed ? "NAVIGATOR_DOWN" : "NAVIGATOR_UP", "NAVIGATOR_ZOOMIN",
              "NAVIGATOR_ZOOMOUT", layoutNavigator.isLocked ? "NAVIGATOR_LOCKED" : "NAVIGATOR_UNLOCKED" };
    bool isDown = button == lockButton ? layoutNavigator.isLocked : pressed == button;
    bool givesWay = isDown && (button == zoomInButton || button == zoomOutButton);
    int inset = givesWay ? 6 : 4;
    RECT rect = RectOf(button);
    DrawStoredPicture(pictures[button], { rect.left + inset, rect.top + inset }, dc);
    IBISdraw3DFrame(dc, rect, 2, isDown ? Bevel::sunken : Bevel::raised);
}

static int NarrowestFrame(const VARE_PANEL& panel)
{
    if (!panel.backgroundBitmaps)
        return -1;
    const auto& frames = panel.backgroundBitmaps->frames;
    auto narrowest = std::ranges::min_element(frames, {},
        [](const VARE_BITMAPFRAME& frame) { return frame.bitmap ? frame.Shown().width : INT_MAX; });
    return narrowest == frames.end() ? -1 : int(narrowest - frames.begin());
}

void NavigatorMap::Draw(HDC dc) const
{
    RECT client;
    GetClientRect(window, &client);
    FillWith(dc, client, frameGray);
    FrameRect(dc, &client, static_cast<HBRUSH>(GetStockObject(BLACK_BRUSH)));
    IBISdraw3DFrame(dc, Grown(area), 3, Bevel::sunken);
    if (panel) {
        DrawMiniature(*panel, NarrowestFrame(*panel), area, dc);
        DrawViewFrame(view, dc);
    }
    for (Button button : buttons)
        DrawButton(button, dc);
}

void NavigatorMap::InvalidateButtons() const
{
    RECT row { area.left, area.bottom, area.right + 1, PlaceBelow().y };
    InvalidateRect(window, &row, FALSE);
}

void NavigatorMap::SetView(RECT rect)
{
    IBISnavClampView(area, &rect, Width(rect), Height(rect));
    if (layoutNavigator.hasMap && !EqualRect(&rect, &view)) {
        for (const RECT& changed : { Grown(view), Grown(rect) })
            InvalidateRect(window, &changed, FALSE);
    }
    view = rect;
}

void NavigatorMap::ViewFromCopy()
{
    RECT rect;
    IBISnavViewFromPanel(copy, area, &rect);
    SetView(rect);
}

void NavigatorMap::Refresh()
{
    if (!panel)
        return;
    copy = CopyOf(*panel);
    if (!anchor) // else the user is dragging it
        ViewFromCopy();
}

void NavigatorMap::ShowViewOnPanel()
{
    IBISnavPanelFromView(panel, area, view);
    if (panel->window && IsWindowVisible(panel->window))
        InvalidateRect(panel->window, nullptr, FALSE);
    else
        list->Apply(layout);
    list->Select(layout);
    IBISshowNavigator(navigatorRaiseOnly);
}

static POINT MiddleOfView(const VARE_PANEL& panel) { return { panel.view.cx / 2, panel.view.cy / 2 }; }

// The map may have been zoomed while another layout was shown.
void NavigatorMap::TakeZoomOfCopy()
{
    if (copy.scale == panel->scaleX || panel->scaleX <= 0)
        return;
    float factor = float(copy.scale / panel->scaleX);
    panel->zoomCentre = MiddleOfView(*panel);
    panel->isHalved = !panel->isHalved;
    IBISzoomPanel(panel, factor, factor, panel->zoomCentre.x, panel->zoomCentre.y);
}

void NavigatorMap::PrepareFor(int chosenLayout)
{
    if (!layoutNavigator.hasMap || !panel || MappedPanelOf(OwnLayouts()[chosenLayout]) != panel)
        return;
    if (chosenLayout == layout)
        TakeZoomOfCopy();
    IBISnavPanelFromView(panel, area, view);
    layout = chosenLayout;
}

bool NavigatorMap::IsLayoutShown() const
{
    const VARE_LAYOUT* current = IBIScfgCurrent(panelSystem.config);
    return list->Selected() == layout
        || (current && SameIgnoringCase(current->name, OwnLayouts()[layout].name));
}

void NavigatorMap::Zoom(double factor)
{
    if (!CanZoom(panel) || (copy.scale < 1) != (factor > 1))
        return;
    panel->zoomCentre = MiddleOfView(*panel);
    if (IsLayoutShown()) {
        ToggleZoom(*panel, panel->zoomCentre);
        return;
    }
    copy.full = Scale(copy.full, factor, factor);
    copy.scroll = Scale(copy.scroll, factor, factor);
    copy.scale *= factor;
    ViewFromCopy();
}

void NavigatorMap::Act(Button button)
{
    if (button == collapseButton)
        layoutNavigator.isCollapsed = !layoutNavigator.isCollapsed;
    else if (button == lockButton)
        layoutNavigator.isLocked = !layoutNavigator.isLocked;
    else
        Zoom(button == zoomInButton ? 2 : 0.5);
    InvalidateButtons();
}

void NavigatorMap::Press(POINT at)
{
    if (!layoutNavigator.hasMap)
        return;
    if (panel && IsOnOrInside(view, at)) {
        anchor = at;
    } else if (panel && IsOnOrInside(area, at)) {
        SetView(CentredOn(view, at));
        TakeZoomOfCopy();
        ShowViewOnPanel();
    }
    for (Button button : buttons) {
        if (!IsOnOrInside(RectOf(button), at))
            continue;
        if (button == lockButton)
            Act(button); // the others wait for the release
        else
            pressed = button;
        InvalidateButtons();
    }
}

// The panel follows only when the button is let go.
void NavigatorMap::Move(POINT to)
{
    if (!anchor)
        return;
    RECT moved = view;
    OffsetRect(&moved, to.x - anchor->x, to.y - anchor->y);
    anchor = to;
    SetView(moved);
}

void NavigatorMap::Release()
{
    if (std::exchange(anchor, std::nullopt)) {
        TakeZoomOfCopy();
        ShowViewOnPanel();
        Refresh();
    }
    if (std::optional<Button> button = std::exchange(pressed, std::nullopt))
        Act(*button);
}
