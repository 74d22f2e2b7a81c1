#include "kest/main/windows/vare/windows/controls.h"

#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/core/registry.h"

Box PlaceInWindow(const Box& box, const VARE_PANEL& panel)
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
    for (const ItemKind& kind : ItemKinds()) {
        if (kind.placeControls)
            kind.placeControls(panel);
    }
}

void ForgetControls(VARE_PANEL& panel)
{
    for (const ItemKind& kind : ItemKinds()) {
        if (kind.forgetControls)
            kind.forgetControls(panel);
    }
}

std::string TextOf(HWND window)
{
    std::string text(GetWindowTextLengthA(window), '\0');
    GetWindowTextA(window, text.data(), int(text.size()) + 1);
    return text;
}
