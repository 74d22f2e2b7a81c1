// What happens to the panels in each frame: blinking, animations, scrolling, zooming.
#include "kest/main/windows/vare/bitmaps/cache.h"
#include "kest/main/windows/vare/bitmaps/preload.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/panelwindow.h"
#include "kest/main/windows/vare/windows/scrolling.h"

#include <utility>

void HoldPanels(bool hold)
{
    bool ends = std::exchange(panelSystem.isOnHold, hold) && !hold;
    if (!ends || !panelSystem.root)
        return;
    EachPanelBelow(*panelSystem.root, [](const VARE_PANEL& panel) {
        bool isPartOfGroup = panel.parent->parent && panel.parent->isVisible;
        if (panel.isVisible && !isPartOfGroup)
            ShowWindow(panel.window, SW_SHOW);
    });
}

static bool IsShownInWindow(const VARE_PANEL& panel)
{
    return panel.isVisible && panel.window && IsWindowVisible(panel.window);
}

static void Blink(char mouseKind, VARE_PANEL& root)
{
    constexpr int64_t period = 250; // ms
    static int64_t last = 0;
    int64_t now = ProcessClockMs();
    if (now - last <= period)
        return;
    last = now;
    for (auto& panel : root.subPanels)
        IBISblinkStep(panel.get(), mouseKind);
}

static void ScrollAtEdge(VARE_PANEL& panel)
{
    if (panel.isVirtual && IsShownInWindow(panel) && IBISautoScroll(&panel))
        RefreshNavigatorMap();
}

static void ZoomStep(VARE_PANEL& panel, int& steps, float factor)
{
    if (steps <= 0)
        return;
    steps--;
    IBISzoomPanel(&panel, factor, factor, panel.zoomCentre.x, panel.zoomCentre.y);
    IBISredrawPanel(&panel);
    RefreshNavigatorMap();
}

static void Zoom(VARE_PANEL& panel)
{
    if (panelSystem.isOnHold)
        panel.zoomOutSteps = panel.zoomInSteps = 0;
    if (!IsShownInWindow(panel))
        return;
    ZoomStep(panel, panel.zoomOutSteps, 0.5);
    ZoomStep(panel, panel.zoomInSteps, 2);
}

void IBISrefresh(char mouseKind, VARE_PANEL* root)
{
    if (!root)
        return;
    FinishPreload(0);
    Blink(mouseKind, *root);
    IBISsyncNavigator();
    IBISstepAnimations(root);
    if (!panelSystem.isOnHold) {
        ScrollAtEdge(*root);
        for (auto& panel : root->subPanels)
            ScrollAtEdge(*panel);
    }
    Zoom(*root);
    for (auto& panel : root->subPanels)
        Zoom(*panel);
    if (!panelWindows.editMode)
        panelWindows.editPanel = nullptr;
    TellLostBitmaps();
}
