#include "kest/main/windows/vare/windows/geometry.h"

#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/core/registry.h"

void PlaceInParent(VARE_PANEL& panel)
{
    RECT rect = Scale(panel.rect.design, panel.parent->scaleX, panel.parent->scaleY);
    IBISsetSize(&panel, rect.left, rect.top, rect.right, rect.bottom);
}

static void RescaleSubPanels(VARE_PANEL& panel)
{
    for (auto& subPanel : panel.subPanels) {
        bool standsAlone = IsWindowVisible(subPanel->window); // in a size of its own
        if (!standsAlone)
            PlaceInParent(*subPanel);
    }
}

void IBISsetSize(VARE_PANEL* panel, double left, double top, double right, double bottom)
{
    if (panel->designSize.cx == 0 || panel->designSize.cy == 0) {
        ShowMessage("WARNING Message", "IBISsetSize(): Division by zero");
        return;
    }
    double scaleX = (right - left) / panel->designSize.cx, scaleY = (bottom - top) / panel->designSize.cy;
    bool isSameScale = scaleX == panel->scaleX && scaleY == panel->scaleY;
    panel->scaleX = scaleX;
    panel->scaleY = scaleY;
    panel->rect.current = { Pixels(left), Pixels(top), Pixels(right), Pixels(bottom) };
    if (!isSameScale) {
        for (const ItemKind* kind : ItemKinds())
            kind->Rescale(*panel);
    }
    if (panel->parent) // the root's sub-panels keep their sizes
        RescaleSubPanels(*panel);
}

POINT MainWindowScroll()
{
    return { GetScrollPos(panelSystem.mainWindow, SB_HORZ), GetScrollPos(panelSystem.mainWindow, SB_VERT) };
}

RECT ClientInMainWindow(HWND window)
{
    RECT rect {};
    GetClientRect(window, &rect);
    IBISclientToScreenRect(window, &rect);
    IBISscreenToClientRect(panelSystem.mainWindow, &rect);
    return rect;
}

RECT WindowInMainWindow(HWND window)
{
    RECT rect {};
    GetWindowRect(window, &rect);
    IBISscreenToClientRect(panelSystem.mainWindow, &rect);
    return rect;
}

POINT PointerIn(HWND window)
{
    POINT pointer;
    GetCursorPos(&pointer);
    ScreenToClient(window, &pointer);
    return pointer;
}

void IBISclientToScreenRect(HWND window, RECT* rect)
{
    MapWindowPoints(window, nullptr, reinterpret_cast<POINT*>(rect), 2);
}

void IBISscreenToClientRect(HWND window, RECT* rect)
{
    MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(rect), 2);
}
