#include "kest/ios/core/control.h"

#include "kest/main/windows/vare/core/registry.h"

void IOSControl::SetState(int newState)
{
    if (UsesToggle())
        toggle = newState == 1;
    else
        state = newState;
}

void IOSControl::Switch(bool on)
{
    Press();
    SetState(on);
}

void IOSControl::SetVisible(bool isVisible)
{
    visible = isVisible;
    IBISshowHotspot("", name, !visible); // in every panel; true hides it
}

static void SetHoverFaces(VARE_PANEL& panel, const std::string& name, int face, int alternate)
{
    if (VARE_HOTSPOT* hotspot = FindByName(panel.hotspots, name)) {
        hotspot->hoverGroup = alternate;
        hotspot->normalGroup = face;
    }
    for (auto& subPanel : panel.subPanels)
        SetHoverFaces(*subPanel, name, face, alternate);
}

void IOSControl::ShowState(int face, int alternate)
{
    value = face;
    IBIShotspotAction("", name, hotspotShowFace, face, 0);
    if (alternate != -1 && panelSystem.root)
        SetHoverFaces(*panelSystem.root, name, face, alternate);
}
