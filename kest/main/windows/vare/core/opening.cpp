// How a panel comes to the screen.
#include "kest/components/warning.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

static SIZE BackgroundSize(const VARE_PANEL& panel)
{
    if (panel.backgroundBitmaps)
        return panel.backgroundBitmaps->DrawnSize();
    const RECT& rect = panel.backgroundRect->rect.current;
    return { rect.right, rect.bottom };
}

static void Hide(VARE_PANEL& panel)
{
    panel.isVisible = false;
    ShowWindow(panel.window, SW_HIDE);
    RecordPanelEvent(panelClosed, &panel);
}

// Spares the toolbar: without its keys there would be no way back.
static void CloseWhatLiesBelow(VARE_PANEL& panel)
{
    for (int number = 0; (number = IBISpanelOverlaps(&panel, number)) > 0;) {
        VARE_PANEL& covered = *panel.parent->subPanels[number - 1];
        if (!SameIgnoringCase(covered.name, "TIMTLB"))
            IBISclosePanel(&covered, false);
    }
}

// Sub-panels open with the panel, inside its window, unless the layout places them beside it.
static void OpenSubPanels(VARE_PANEL& panel)
{
    for (auto& subPanel : panel.subPanels) {
        if (HasPlaceOfItsOwn(*subPanel))
            continue;
        IBISclosePanel(subPanel.get(), false);
        PlaceInParent(*subPanel);
        ShowCurrentStates(*subPanel);
        subPanel->isVisible = true;
    }
}

bool IBISnew(VARE_PANEL* panel, int x, int y, int width, int height, bool show)
{
    if (!panel->backgroundBitmaps && !panel->backgroundRect) {
        ShowMessage("WARNING Message", "IBISnew(): Invalid VARE data");
        return false;
    }
    const HWND group = IBISisInParentWindow(panel, nullptr) ? panel->parent->window : nullptr;
    if (panel->isVisible && panel->window && panel->parent)
        Hide(*panel);

    SIZE size = BackgroundSize(*panel);
    panel->rect.current = { x, y, x + size.cx, y + size.cy };
    bool hasSize = width > 0 && height > 0;
    panel->placement = { x, y, hasSize ? width : size.cx, hasSize ? height : size.cy };
    if (!panel->overlaps)
        CloseWhatLiesBelow(*panel);
    ShowCurrentStates(*panel);
    if (panel->parent)
        OpenSubPanels(*panel);

    if (!IBIScreatePanelWindow(panel, panelSystem.instance, panelSystem.mainWindow, show)) {
        ShowMessage("WARNING Message", "IBISnew(): unable to display bitmap");
        return false;
    }
    if (group) // the panel has left that window
        InvalidateRect(group, nullptr, FALSE);
    ShowPanelsOfHotspots(*panel);
    IBISpushHistory(panel, x, y);
    return true;
}
