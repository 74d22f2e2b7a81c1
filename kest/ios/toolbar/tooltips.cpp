// The toolbar always has its tips; the cockpit's panels have theirs while the option is on.
#include "kest/main/windows/vare/windows/tooltips.h"

#include "kest/ios/toolbar/toolbar.h"
#include "kest/main/windows/vare/core/registry.h"

#include <utility>

// Changes when a panel comes, goes, moves or scrolls.
static size_t DigestOfPlaces(const VARE_PANEL& root)
{
    size_t digest = 1;
    EachPanelBelow(root, [&](const VARE_PANEL& panel) {
        if (!panel.isVisible)
            return;
        const RECT& rect = panel.rect.current;
        for (size_t part : { reinterpret_cast<size_t>(panel.window), size_t(rect.left), size_t(rect.top),
                 size_t(rect.right), size_t(rect.bottom), size_t(panel.scroll.x), size_t(panel.scroll.y) })
            digest = digest * 1'000'003 + part;
    });
    return digest;
}

static void AddCockpitTips(const VARE_PANEL& parent)
{
    for (const auto& panel : parent.subPanels) {
        if (SameIgnoringCase(Text(panel->name).substr(0, 2), "TI"))
            continue;
        IBISsetPanelTooltips(panel->name);
        if (SameIgnoringCase(panel->name, "VFD"))
            AddCockpitTips(*panel);
    }
}

void Toolbar::UpdateTooltips()
{
    if (!items.tooltip.visible || !panelSystem.root)
        return;
    const bool isOn = controls.tooltips.IsOn();
    systemsPage.SetElement("TOOLTIP", isOn);
    const size_t places = DigestOfPlaces(*panelSystem.root);
    if (places == tippedPanels && isOn == hasPanelTips)
        return;
    tippedPanels = places;
    if (std::exchange(hasPanelTips, isOn) && !isOn)
        IBISdestroyTooltips();
    IBIScreateTooltips(inputs.mainWindow);
    UpdateToolbarTooltips(toolbarPanel.Name());
    if (isOn)
        AddCockpitTips(*panelSystem.root);
}

void Toolbar::UpdateToolbarTooltips(Text name)
{
    const VARE_PANEL* panel = PanelItems(name).Find();
    for (size_t i = 0; panel && panel->window && i < panel->hotspots.size(); i++) {
        const VARE_HOTSPOT& hotspot = panel->hotspots[i];
        const RECT& rect = hotspot.rect.current;
        if (!hotspot.tooltip.empty() && !hotspot.isHidden)
            IBISaddTooltip(panel->window, i, rect.left, rect.top, rect.right, rect.bottom, hotspot.tooltip);
    }
}

void Toolbar::SetToolbarTip(Text panel, Text name, Text text)
{
    VARE_HOTSPOT* hotspot = IBISfindHotspot(panelSystem.root, panel, name);
    if (!hotspot || hotspot->tooltip == text)
        return;
    hotspot->tooltip = text;
    UpdateToolbarTooltips(toolbarPanel.Name());
}
