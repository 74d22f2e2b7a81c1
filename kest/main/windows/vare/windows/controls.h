// Child windows that stand on panels: entries, lists, combo boxes, views.
#pragma once

#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/files/record.h"

#include <string>

constexpr auto controlSeparators = ":,{}"; // in their records

struct ControlClass {
    const char* name;
    DWORD style;
    int id = 0; // for other aircraft's modules: nothing here asks for it
};

// In the panel's window, where the item has its place.
template <typename Item> void CreateControl(Item& item, const VARE_PANEL& panel, const ControlClass& control);
HWND WindowForControls(const VARE_PANEL& panel); // its own, or that of the group that it is drawn in
Box PlaceInWindow(const Box& box, const VARE_PANEL& panel); // which may have scrolled
void PlaceControl(HWND window, const Box& box, const VARE_PANEL& panel);

void GiveControls(VARE_PANEL& panel); // and the sub-panels drawn in its window
void PlaceControls(const VARE_PANEL& panel); // after scrolling
void ForgetControls(VARE_PANEL& panel); // they went with the panel's window
VARE_LIST* ListBeingMade(HWND window); // the first that has no window of its own yet
VARE_PANEL* PanelOfControl(HWND window, HWND control); // the one whose item the control is

std::string TextOf(HWND window);

// Owner-drawn items of lists and combo boxes. The window is the panel's.
HBRUSH IBISgetListGround(HWND window, HWND control); // the background, also below the last item; or null
void IBISdrawListItem(HWND window, WPARAM id, const DRAWITEMSTRUCT* item);
void IBISdrawComboItem(HWND window, WPARAM id, const DRAWITEMSTRUCT* item);
void IBISmeasureListItem(HWND window, WPARAM id, MEASUREITEMSTRUCT* item);
void IBISmeasureComboItem(HWND window, WPARAM id, MEASUREITEMSTRUCT* item);

template <typename Item> Item* FindByWindow(std::vector<Item>& items, HWND window)
{
    auto item = std::ranges::find(items, window, &Item::window);
    return window && item != items.end() ? &*item : nullptr;
}

HWND CreateControlWindow(
    const Box& box, bool isVisible, bool isEnabled, const VARE_PANEL& panel, const ControlClass& control);

template <typename Item> void CreateControl(Item& item, const VARE_PANEL& panel, const ControlClass& control)
{
    item.window = CreateControlWindow(item.box.current, item.isVisible, item.isEnabled, panel, control);
}

template <typename Item> void PlaceItemControl(const Item& item, const VARE_PANEL& panel)
{
    PlaceControl(item.window, item.box.current, panel);
}

template <typename Item> void ForgetWindow(Item& item) { item.window = nullptr; }

template <typename Item> void ForgetView(Item& item)
{
    item.view.Unsubclass();
    item.view.Attach(item.window = nullptr);
}

// name:x,y,width,height
template <typename Item> void ReadNameAndPlace(PanelRecord& record, Item& item, size_t longestName)
{
    Box box;
    record.Read(item.name, longestName, controlSeparators);
    record.Read(box, controlSeparators);
    item.box.Set(box);
}

// visible,enabled: both unless the record says otherwise
template <typename Item> void ReadFlags(PanelRecord& record, Item& item)
{
    int isVisible = 1, isEnabled = 1;
    record.Read(isVisible, controlSeparators);
    record.Read(isEnabled, controlSeparators);
    item.isVisible = isVisible != 0;
    item.isEnabled = isEnabled != 0;
}

// Marks tell callers what the user has done; the callers clear them.
template <typename Item> int GetMark(const Item* item, int Item::*mark) { return item ? item->*mark : 0; }
template <typename Item> int SetMark(Item* item, int Item::*mark, int value)
{
    if (item)
        item->*mark = value;
    return item != nullptr;
}

// What callers change on a control whether or not it has a window yet.
template <typename Item> int ShowControl(Item* item, bool show)
{
    if (!item)
        return 0;
    item->isVisible = show;
    ShowWindow(item->window, show ? SW_SHOW : SW_HIDE);
    return 1;
}

template <typename Item> int EnableControl(Item* item, bool enable)
{
    if (!item)
        return 0;
    item->isEnabled = enable;
    EnableWindow(item->window, enable);
    return 1;
}
