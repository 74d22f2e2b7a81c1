#include "kest/main/windows/vare/core/registry.h"

#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

#include <utility>

VARE_SETTINGS panelSettings;
PanelSystem panelSystem;

bool IBISinitPanels()
{
    if (panelSystem.isInitialised)
        return true;
    if (!IBISregisterClass())
        return false;
    panelSystem.isCursorShown = true;
    SetInputDevices(std::max(panelSettings.inputDevices, 1));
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

static const std::string& NameOf(const std::unique_ptr<VARE_PANEL>& panel) { return panel->name; }

static void FreePanel(VARE_PANEL& panel)
{
    if (panel.parent)
        DestroyPanelWindow(panel); // and its child controls
    for (auto& subPanel : panel.subPanels)
        FreePanel(*subPanel);
    ForgetHeldHotspots(&panel);
    for (const ItemKind& kind : ItemKinds())
        kind.free(panel);
    panel.backgroundKind = 0;
    panel.backgroundBitmaps = nullptr;
    panel.backgroundRect = nullptr;
    panel.isVisible = false;
}

static void EndPanelSystem()
{
    EmptyHistory();
    ForgetModalPanels();
    EmptyMouseQueue();
    IBISfreeBitmapCache();
    if (!panelSystem.isCursorShown)
        ShowCursor(TRUE);
    UnregisterClassA("VARE_WINDOW", panelSystem.instance);
    delete panelSystem.root;
    panelSystem = {};
}

void IBISdestroyPanel(VARE_PANEL* panel)
{
    if (!panel)
        return;
    bool wasBusy = std::exchange(panelSystem.isBusy, true);
    FreePanel(*panel);
    panelSystem.isBusy = wasBusy;
    if (panel == panelSystem.root)
        EndPanelSystem();
}

void IBISsortPanel(VARE_PANEL* panel)
{
    std::ranges::stable_sort(panel->subPanels, ComesBefore, NameOf);
    for (const ItemKind& kind : ItemKinds()) {
        if (kind.sort)
            kind.sort(*panel);
    }
    for (auto& subPanel : panel->subPanels)
        IBISsortPanel(subPanel.get());
}

void IBISprepareTree()
{
    if (panelSystem.root)
        IBISsortPanel(panelSystem.root);
}

static VARE_PANEL* FindSubPanel(const VARE_PANEL& panel, std::string_view name)
{
    auto found = std::ranges::lower_bound(panel.subPanels, name, ComesBefore, NameOf);
    return found != panel.subPanels.end() && SameIgnoringCase(NameOf(*found), name) ? found->get() : nullptr;
}

VARE_PANEL* IBISfindPanel(VARE_PANEL* start, Text names)
{
    std::string_view name = names.substr(0, names.find(','));
    if (!start || name.empty())
        return nullptr;
    if (SameIgnoringCase(start->name, name) || SameIgnoringCase(start->fileName, name))
        return start;
    if (VARE_PANEL* found = FindSubPanel(*start, name))
        return found;
    for (const auto& subPanel : start->subPanels) {
        if (VARE_PANEL* found = FindSubPanel(*subPanel, name))
            return found;
    }
    return nullptr;
}

VARE_PANEL* IBISgetVisiblePanel(Text name)
{
    VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    return panel && panel->isVisible ? panel : nullptr;
}

static VARE_PANEL* FindByWindow(VARE_PANEL* panel, HWND window)
{
    if (panel->window == window)
        return panel;
    for (auto& subPanel : panel->subPanels) {
        if (VARE_PANEL* found = FindByWindow(subPanel.get(), window))
            return found;
    }
    return nullptr;
}

VARE_PANEL* IBISgetPanelFromWindow(HWND window)
{
    bool canLook = window && panelSystem.root && !panelSystem.isBusy;
    return canLook ? FindByWindow(panelSystem.root, window) : nullptr;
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

bool IBISisInParentWindow(const VARE_PANEL* panel, HWND window)
{
    const VARE_PANEL* parent = panel->parent;
    if (!panel->isVisible || !parent || !parent->parent || !parent->isVisible || !parent->window)
        return false;
    bool hasOwnWindow = panel->window && IsWindowVisible(panel->window);
    return !hasOwnWindow || window == parent->window;
}

int IBISpanelOverlaps(const VARE_PANEL* panel, int after)
{
    if (!panel->parent || !panel->subPanels.empty())
        return 0;
    const Box& own = panel->placement;
    int number = 0;
    for (const auto& sibling : panel->parent->subPanels) {
        number++;
        const Box& other = sibling->placement;
        if (number > after && sibling.get() != panel && sibling->isVisible && sibling->window
            && other.x + 1 < own.x + own.width && other.y + 1 < own.y + own.height
            && own.x < other.x + other.width - 1 && own.y < other.y + other.height - 1)
            return number;
    }
    return 0;
}

bool IBISanyPanelOversize(const VARE_PANEL* panel)
{
    if (!panel)
        return false;
    const RECT& rect = panel->rect.current;
    if (panel->parent
        && (Width(rect) > panelSettings.screenWidth * 3 / 2
            || Height(rect) > panelSettings.screenHeight * 3 / 2))
        return true;
    return std::ranges::any_of(
        panel->subPanels, [](const auto& subPanel) { return IBISanyPanelOversize(subPanel.get()); });
}
