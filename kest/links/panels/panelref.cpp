#include "kest/links/panels/panelref.h"

#include "kest/components/nav/novalue.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/items/sliders.h"

bool PanelRef::Resolve()
{
    if (!panel)
        panel = IBISfindPanel(panelSystem.root, name);
    return panel != nullptr;
}

const VARE_HOTSPOT* PanelRef::FindHotspot(const std::string& hotspot)
{
    return Resolve() ? IBISfindHotspot(panel, name, hotspot) : nullptr;
}

const VARE_SLIDER* PanelRef::FindSlider(const std::string& slider)
{
    return Resolve() ? IBISfindSlider(panel, name, slider) : nullptr;
}

bool PanelRef::SetSliderValue(const std::string& slider, float value)
{
    if (!FindSlider(slider))
        return false;
    IBISsetSliderInPanels(panel, name, slider, value, false);
    return true;
}

float PanelRef::GetSliderValue(const std::string& slider)
{
    const VARE_SLIDER* found = FindSlider(slider);
    return found ? found->value : noData;
}

bool PanelRef::PlaceHotspotOnSlider(const std::string& hotspot, const std::string& slider)
{
    return Resolve() && IBISplaceHotspotOnSlider(panel, name, hotspot, slider, nullptr);
}
