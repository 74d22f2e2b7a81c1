// Names, places and scales of panels.
#include "kest/main/windows/vare/core/registry.h"

int IBISgetVisiblePanelName(int from, char* name)
{
    if (!panelSystem.root)
        return -1;
    const auto& panels = panelSystem.root->subPanels;
    for (int i = std::max(from, 0); i < int(panels.size()); i++) {
        const VARE_PANEL& panel = *panels[i];
        if (!panel.isVirtual || !panel.isVisible || !panel.window || !IsWindowVisible(panel.window))
            continue;
        const std::string& found = panel.name.empty() ? panel.fileName : panel.name;
        found.copy(name, found.size());
        name[found.size()] = '\0';
        return i;
    }
    return -1;
}

const char* IBISgetPanelName(int number)
{
    const VARE_PANEL* root = panelSystem.root;
    if (!root || number < 0 || number > int(root->subPanels.size()))
        return "";
    return number == 0 ? root->name.c_str() : root->subPanels[number - 1]->name.c_str();
}

HWND IBISgetPanelScreenRect(Text name, RECT* rect)
{
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    if (!panel)
        return nullptr;
    const VARE_PANEL* parent = panel->parent;
    if (panel->isVirtual) {
        *rect = { panel->scroll.x, panel->scroll.y, panel->scroll.x + panel->view.cx - 1,
            panel->scroll.y + panel->view.cy - 1 };
        return panel->window;
    }
    *rect = panel->rect.current;
    if (!IBISisInParentWindow(panel, nullptr) || !parent->isVirtual)
        return panel->window;
    OffsetRect(rect, -parent->scroll.x, -parent->scroll.y);
    return parent->window;
}

bool IBISgetPanelScale(Text name, int* x, int* y, float* scaleX, float* scaleY)
{
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    if (!panel)
        return false;
    if (IBISisInParentWindow(panel, nullptr))
        panel = panel->parent;
    *x = panel->scroll.x;
    *y = panel->scroll.y;
    *scaleX = float(panel->scaleX);
    *scaleY = float(panel->scaleY);
    return true;
}
