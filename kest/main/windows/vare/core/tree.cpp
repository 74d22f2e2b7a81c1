#include "kest/main/windows/vare/core/tree.h"

VARE_SETTINGS panelSettings;
PanelSystem panelSystem;

static VARE_PANEL* FindSubPanel(const VARE_PANEL& panel, std::string_view name)
{
    auto found = std::ranges::lower_bound(panel.subPanels, name, ComesBefore, &VARE_PANEL::name);
    return found != panel.subPanels.end() && SameIgnoringCase((*found)->name, name) ? found->get() : nullptr;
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
