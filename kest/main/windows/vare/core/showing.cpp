// Closing panels, showing them again and drawing them anew.
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

static bool IsLessonToolbar(const VARE_PANEL& panel)
{
    return IsOneOf(panel.name, { "LESSONTLB", "FREEPLAYTLB", "LESSONFREEPLAYTLB" });
}

bool IBISclosePanel(VARE_PANEL* panel, bool destroy)
{
    if (!panel || IsLessonToolbar(*panel))
        return false;
    if (!panel->parent)
        return true;

    IBISredrawPanel(panel); // its parent shows through
    panel->isVisible = false;
    if (panel->window && destroy) {
        panel->isFloating = false;
        DestroyPanelWindow(*panel);
    } else if (panel->window) {
        ShowWindow(panel->window, SW_HIDE);
    }
    for (auto& subPanel : panel->subPanels) {
        subPanel->isVisible = false;
        if (subPanel->window) // a hotspot has shown it
            ShowWindow(subPanel->window, SW_HIDE);
    }
    if (panel->parent->isVisible)
        UpdateWindow(panel->parent->window);
    RecordPanelEvent(panelClosed, panel);
    return true;
}

static void DrawWindowNow(HWND window)
{
    InvalidateRect(window, nullptr, FALSE);
    UpdateWindow(window);
}

static BOOL CALLBACK DrawChild(HWND window, LPARAM)
{
    DrawWindowNow(window);
    return TRUE;
}

static void ShowAgain(VARE_PANEL& panel)
{
    ShowCurrentStates(panel);
    panel.isVisible = true;
    if (panel.parent) {
        IBISplacePanelWindow(&panel);
        ShowWindow(panel.window, SW_SHOW);
    }
    if (panel.overlaps && !IBISisModalOpen())
        SetWindowPos(panel.window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOREDRAW);
    DrawWindowNow(panel.window);
    EnumChildWindows(panel.window, DrawChild, 0);
}

bool IBISrefreshPanel(Text name)
{
    VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    if (!panel)
        return false;
    VARE_LAYOUTPANEL* row = IBISfindLayoutRow(name);
    if (row && row->popup.HasSize() && panel->window && panel->parent) {
        // Its window is made anew at the pop-up's place, or back at its own.
        panel->isVisible = false;
        DestroyPanelWindow(*panel);
    }
    if (panel->window) {
        ShowAgain(*panel);
        return true;
    }
    if (row && panelSystem.config)
        ShowLayoutRow(*panelSystem.config, *row);
    return false;
}

void IBISredrawPanel(VARE_PANEL* panel)
{
    const RECT& rect = panel->rect.current;
    InvalidateArea(*panel, { 0, 0, Width(rect), Height(rect) });
    IBISrepaintPending |= panel->isVisible;
}

static void SetDim(VARE_PANEL& panel, int percent)
{
    panel.dimPercent = std::clamp(percent, 0, 100);
    IBISredrawPanel(&panel);
}

void IBISsetPanelDim(int percent, VARE_PANEL* panel)
{
    panel = panel ? panel : panelSystem.root;
    if (!panel)
        return;
    SetDim(*panel, percent);
    for (auto& subPanel : panel->subPanels)
        IBISsetPanelDim(percent, subPanel.get());
}

void IBISsetPanelDimByName(Text name, int percent)
{
    if (VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name))
        SetDim(*panel, percent);
}
