#include "kest/ios/pages/switchpages.h"

#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/panel.h"

constexpr PanelItems switchPanel("TIDRCLS01");

enum KeyFace { faceReset, faceDoorClosed = 2, faceDoorOpen };

void SwitchPages::Prepare(
    const std::vector<IOSItem>& rows, const char* title, const char* allLabel, const char* defaultLabel)
{
    switchPanel.SetText("DESCRIPTION", title);
    switchPanel.SetText("SETALL", allLabel);
    rowOfKey.clear();
    for (size_t row = 0; row < rows.size(); row++) {
        if (rows[row].visible)
            rowOfKey.push_back(int(row));
    }
    for (size_t key = 0; key < controls.systemKeys.size(); key++) {
        const IOSItem* item = key < rowOfKey.size() ? &rows[rowOfKey[key]] : nullptr;
        std::string label = item ? item->description : "";
        if (item && label.empty())
            label = defaultLabel + std::to_string(rowOfKey[key] + 1);
        switchPanel.SetText(Printed("BUTTON%.2zu", key), label);
        controls.systemKeys[key].ShowOnUpdate(item);
        controls.systemKeys[key].SetEnabled(item && item->enable);
    }
    if (!items.keyboard.visible) {
        switchPanel.SetElement("KEYBOARD", PanelItems::blank);
        switchPanel.SetText("KEYBOARD", "");
        switchPanel.Hold("KEYBOARD");
    }
}

void SwitchPages::Open(IOSCommand command, const std::array<IOSControl, 15>& states)
{
    constexpr SIZE usual { 850, 610 }; // the panel is placed as if it had this size, whatever its own
    if (!switchPanel.Find())
        return;
    for (size_t key = 0; key < rowOfKey.size(); key++) {
        controls.systemKeys[key].SetState(states[rowOfKey[key]].GetState());
        controls.systemKeys[key].SetValue(faceReset);
    }
    activeCommand = shownPage = command;
    const Box& area = display.area;
    const VARE_PANEL* page = SimControlPages::FirstPage();
    display.ShowPanelObject(switchPanel.Find(), showModal, area.x + (area.width - usual.cx) / 2,
        page ? page->rect.current.top : area.y + (area.height - usual.cy) / 2);
    display.SetSimControlPagesModal(false);
    switchPanel.Focus();
}

void SwitchPages::Close()
{
    if (!switchPanel.Shown())
        return;
    display.HidePanel(switchPanel.Name());
    display.SetSimControlPagesModal(true);
    entry.Forget();
}

bool SwitchPages::IsOpenFor(IOSCommand command) const { return shownPage == command && switchPanel.Shown(); }

bool SwitchPages::TakeClosingKey() { return keys.TakeOnPanel(VK_RETURN) || keys.Take(VK_ESCAPE); }

void SwitchPages::DoorPage(DoorPageMode mode)
{
    if (!items.doors.visible)
        return;
    if (items.doors.enable)
        controls.doorMenu.SetEnabled(true);
    if (config.doors.empty()) { // their key on the pages works all doors at once
        controls.doorMenu.SetValue(inputs.allDoorsOpen);
        published.allDoorsOpen = controls.doorMenu.IsOn();
        for (IOSControl& door : controls.doors)
            door.SetState(published.allDoorsOpen);
        return;
    }

    if (mode == doorsPrepare || mode == doorsOpen)
        Prepare(config.doors, "Door Close", "Open/Close All Doors", "Door ");
    if (mode == doorsOpen)
        Open(commandDoors, controls.doors);
    if (!IsOpenFor(commandDoors))
        return;
    FollowDoorKeys();
    if (mode == doorsClose || (mode == doorsFrame && TakeClosingKey()))
        Close();
}

void SwitchPages::FollowDoorKeys()
{
    const std::span doorKeys(controls.systemKeys.data(), rowOfKey.size());
    const bool isAnyClosed
        = std::ranges::any_of(doorKeys, [](const IOSControl& key) { return key.IsEnabled() && !key.IsOn(); });
    for (size_t i = 0; i < doorKeys.size(); i++) {
        IOSControl& key = doorKeys[i];
        if (controls.setAll.IsPressed() && key.IsEnabled())
            key.SetState(isAnyClosed);
        if (key.IsPressed())
            host.CallHostSetState(hostIdFirstDoor + int(i), 1);
        controls.doors[rowOfKey[i]].SetState(key.IsOn());
        key.SetValue(key.IsOn() ? faceDoorOpen : faceDoorClosed);
    }
}

void SwitchPages::CloseAllDoors()
{
    published.allDoorsOpen = false;
    controls.doorMenu.SetState(0);
    for (IOSControl& door : controls.doors)
        door.SetState(0);
}

void SwitchPages::SystemResetPage(ResetPageMode mode)
{
    switch (mode) {
    case resetsPrepare:
        PrepareResets();
        break;
    case resetsOpen:
        PrepareResets();
        Open(commandSystemReset, controls.resetSystems);
        break;
    case resetsFrame:
    case resetsClose:
        FollowResets(mode == resetsClose);
        break;
    case resetsPublish:
        PublishResets();
    }
}

void SwitchPages::PrepareResets()
{
    Prepare(config.resetSystems, "System Reset", "Reset All Systems", "System Reset ");
    std::ranges::copy(config.resetSystems, published.resetSystems.begin());
}

// Also while the page is closed: a reset lasts one frame.
void SwitchPages::FollowResets(bool closesPage)
{
    for (IOSControl& system : controls.resetSystems)
        system.SetState(0);
    if (config.resetSystems.empty()) { // one key resets all; the ninth flag is for a listed system only
        published.systemResetDone.fill(controls.systemReset.IsPressed());
        std::fill_n(published.resetSystemFlags.begin(), 8, controls.systemReset.IsPressed());
        return;
    }
    published.systemReset = false;
    if (!IsOpenFor(commandSystemReset))
        return;
    FollowResetKeys();
    if (closesPage || TakeClosingKey())
        Close();
}

void SwitchPages::FollowResetKeys()
{
    published.systemReset = controls.setAll.IsPressed();
    for (size_t i = 0; i < rowOfKey.size(); i++) {
        IOSControl& key = controls.systemKeys[i];
        if (key.IsPressed())
            host.CallHostNotify(hostIdSystemReset, int(i) + 1);
        controls.resetSystems[rowOfKey[i]].SetState(key.IsOn() || (published.systemReset && key.IsEnabled()));
        key.SetState(0);
    }
}

void SwitchPages::PublishResets()
{
    published.systemResetCount = int(config.resetSystems.size());
    for (size_t i = 0; i < config.resetSystems.size(); i++) {
        published.systemResetDone[i] = controls.resetSystems[i].IsOn();
        if (i < published.resetSystemFlags.size())
            published.resetSystemFlags[i] = published.systemResetDone[i];
    }
}

void SwitchPages::RefreshSystemReset()
{
    if (config.resetSystems.empty())
        published.systemReset = controls.systemReset.IsOn();
    else
        PublishResets();
}
