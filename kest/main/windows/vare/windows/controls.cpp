#include "kest/main/windows/vare/windows/controls.h"

#include "kest/main/windows/vare/core/registry.h"

static Box PlaceInWindow(const Box& box, const VARE_PANEL& panel)
{
    POINT scroll = panel.ShownFrom();
    return { box.x - scroll.x, box.y - scroll.y, box.width, box.height };
}

HWND CreateControlWindow(
    const Box& box, bool isVisible, bool isEnabled, const VARE_PANEL& panel, const ControlClass& control)
{
    Box place = PlaceInWindow(box, panel);
    DWORD style = control.style | WS_CHILD | (isVisible ? WS_VISIBLE : 0) | (isEnabled ? 0 : WS_DISABLED);
    return CreateWindowExA(0, control.name, "", style, place.x, place.y, place.width, place.height,
        panel.window, reinterpret_cast<HMENU>(intptr_t(control.id)), panelSystem.instance, nullptr);
}

void PlaceControl(HWND window, const Box& box, const VARE_PANEL& panel)
{
    Box place = PlaceInWindow(box, panel);
    if (window)
        MoveWindow(window, place.x, place.y, place.width, place.height, FALSE);
}

void PlaceControls(const VARE_PANEL& panel)
{
    for (const VARE_EDIT& edit : panel.edits)
        PlaceControl(edit.window, edit.box.current, panel);
    for (const VARE_LIST& list : panel.lists)
        PlaceControl(list.window, list.box.current, panel);
    for (const VARE_COMBO& combo : panel.combos)
        PlaceControl(combo.window, WithList(combo.box.current), panel);
}

void ForgetControls(VARE_PANEL& panel)
{
    auto forget = [](auto& items) {
        for (auto& item : items)
            item.window = nullptr;
    };
    forget(panel.edits);
    forget(panel.lists);
    forget(panel.combos);
    for (VARE_EDIT& edit : panel.edits)
        edit.isActive = false;
}

std::string TextOf(HWND window)
{
    std::string text(GetWindowTextLengthA(window), '\0');
    GetWindowTextA(window, text.data(), int(text.size()) + 1);
    return text;
}
