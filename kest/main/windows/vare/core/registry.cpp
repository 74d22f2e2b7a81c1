#include "kest/main/windows/vare/core/registry.h"

#include "kest/main/windows/vare/bitmaps/preload.h"
#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/navigator/virtualnavigator.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <utility>

bool IBISinitPanels()
{
    if (panelSystem.isInitialised)
        return true;
    if (!IBISregisterClass())
        return false;
    panelSystem.isCursorShown = true;
    SetInputDevices(std::max(panelSettings.inputDevices, 1));
    IBISregisterVirtualNavigator();
    return panelSystem.isInitialised = true;
}

void IBISinit(HINSTANCE instance, HWND mainWindow)
{
    panelSystem.instance = instance;
    panelSystem.mainWindow = mainWindow;
}

void IBISsetScreenSize(int width, int height)
{
    panelSystem.screenWidth = width;
    panelSystem.screenHeight = height;
}

static void FreePanel(VARE_PANEL& panel)
{
    if (panel.parent)
        DestroyPanelWindow(panel); // and its child controls
    for (auto& subPanel : panel.subPanels)
        FreePanel(*subPanel);
    ForgetHeldHotspots(&panel);
    for (const ItemKind* kind : ItemKinds())
        kind->Free(panel);
    panel.backgroundKind = 0;
    panel.backgroundBitmaps = nullptr;
    panel.backgroundRect = nullptr;
    panel.isVisible = false;
}

static void EndPanelSystem()
{
    IBISdestroyVirtualNavigator();
    DestroyNavigator();
    EmptyHistory();
    ForgetModalPanels();
    EmptyMouseQueue();
    IBISfreeBitmapCache();
    if (!panelSystem.isCursorShown)
        ShowCursor(TRUE);
    UnregisterClassA(panelWindowClass, panelSystem.instance);
    delete panelSystem.root;
    panelSystem = {};
}

void IBISdestroyPanel(VARE_PANEL* panel)
{
    if (!panel)
        return;
    FinishPreload(INFINITE);
    bool wasBusy = std::exchange(panelSystem.isBusy, true);
    FreePanel(*panel);
    panelSystem.isBusy = wasBusy;
    if (panel == panelSystem.root)
        EndPanelSystem();
}

void IBISsortPanel(VARE_PANEL* panel)
{
    std::ranges::stable_sort(panel->subPanels, ComesBefore, &VARE_PANEL::name);
    for (const ItemKind* kind : ItemKinds())
        kind->Sort(*panel);
    for (auto& subPanel : panel->subPanels)
        IBISsortPanel(subPanel.get());
}

void IBISprepareTree()
{
    if (panelSystem.root)
        IBISsortPanel(panelSystem.root);
}

VARE_LAYOUTPANEL* IBISfindLayoutRow(Text name)
{
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    VARE_LAYOUT* layout = panelSystem.config ? IBIScfgCurrent(panelSystem.config) : nullptr;
    if (!panel || !layout)
        return nullptr;
    auto row = std::ranges::find(layout->panels, panel, &VARE_LAYOUTPANEL::panel);
    return row != layout->panels.end() ? &*row : nullptr;
}

bool HasPlaceOfItsOwn(const VARE_PANEL& panel)
{
    return panel.isVisible && IsWindowVisible(panel.window) && IBISfindLayoutRow(panel.name);
}
