#include "kest/ios/toolbar/freezemenu.h"

#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/geometry.h"

#include <utility>

constexpr PanelItems menuPanel("TIFREEZEMENU");
constexpr const char* menuKey = "TBFZMENU";

void FreezeMenu::UpdateFreezeMenu()
{
    if (!items.freezeMenu.visible || inputs.editing)
        return;
    if (const VARE_PANEL* menu = menuPanel.Shown())
        CloseWhenLeft(*menu);
    else
        lastVisit.reset();

    if (controls.freezeMenu.IsPressed())
        menuPanel.Shown() ? Close() : Open();
    else if (countdown.navigator > 0)
        Close();
    FollowTotalFreeze();
    FollowFreezes();
    if (!menuPanel.Shown() && std::exchange(hidNavigator, false))
        Navigation::Show();
}

void FreezeMenu::Open()
{
    const VARE_PANEL* panel = toolbarPanel.Shown();
    const VARE_HOTSPOT* key = IBISfindHotspot(panelSystem.root, toolbarPanel.Name(), menuKey);
    if (!panel || !key)
        return;
    const RECT bar = config.VPT ? ClientInMainWindow(panel->window) : panel->rect.current;
    const RECT& place = key->rect.current;
    if (!display.ShowPopupObject(menuPanel.Find(), showOnly, bar.left + place.left, bar.top + place.bottom))
        return;
    toolbar.UpdateToolbarTooltips(menuPanel.Name());
    hidNavigator |= Navigation::Hide();
}

void FreezeMenu::Close() { display.HidePopupObject(menuPanel.Shown()); }

void FreezeMenu::CloseWhenLeft(const VARE_PANEL& menu)
{
    RECT near = menu.rect.current;
    near.top -= 10; // the pointer comes down from the key
    const DWORD now = GetTickCount();
    if (!lastVisit || IsInside(near, PointerIn(inputs.mainWindow)))
        lastVisit = now;
    if (now - *lastVisit > items.freezeMenu.maximum)
        Close();
}

// The total freeze is the four others together.
void FreezeMenu::FollowTotalFreeze()
{
    IOSControl& total = controls.totalFreeze;
    bool areAllOn = true;
    for (IOSControl* part : { &controls.altitudeFreeze, &controls.flightFreeze, &controls.fuelFreeze,
             &controls.positionFreeze }) {
        if (total.IsJustClicked())
            part->SetState(total.IsOn());
        areAllOn &= part->IsOn();
    }
    total.SetState(areAllOn);
}

// The menu's key blinks for the freezes that are out of sight.
void FreezeMenu::FollowFreezes()
{
    bool isAnyOn = false, isAnyClicked = false;
    for (const IOSControl* key :
        { &controls.altitudeFreeze, &controls.fuelFreeze, &controls.positionFreeze, &controls.totalFreeze }) {
        isAnyOn |= key->IsOn();
        isAnyClicked |= key->IsPressed();
    }
    if (isAnyClicked)
        Close();
    if (std::exchange(isBlinking, isAnyOn) != isAnyOn)
        IBIShotspotAction("", menuKey, isAnyOn ? hotspotBlink : hotspotStopBlinking, 0, 1);
}
