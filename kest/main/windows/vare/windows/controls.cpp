#include "kest/main/windows/vare/windows/controls.h"

#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

HWND WindowForControls(const VARE_PANEL& panel)
{
    return IBISisInParentWindow(&panel, nullptr) ? panel.parent->window : panel.window;
}

static HWND FirstControl(const VARE_PANEL& panel)
{
    HWND first = nullptr;
    auto look = [&](const auto& items) {
        for (const auto& item : items)
            first = first ? first : item.window;
    };
    look(panel.edits);
    look(panel.lists);
    look(panel.combos);
    look(panel.listViews);
    look(panel.treeViews);
    return first;
}

Box PlaceInWindow(const Box& box, const VARE_PANEL& panel)
{
    const bool isInGroup = IBISisInParentWindow(&panel, nullptr);
    const POINT scroll = (isInGroup ? *panel.parent : panel).ShownFrom();
    const POINT corner = isInGroup ? POINT { panel.rect.current.left, panel.rect.current.top } : POINT {};
    return box.Moved(corner.x - scroll.x, corner.y - scroll.y);
}

constexpr auto ownProcedure = "VARE_CONTROL"; // window property: the procedure that the control had before

// While layouts are edited, a panel can be dragged by its entries and lists, too.
static LRESULT ControlWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_NCHITTEST && panelWindows.editMode)
        return HTTRANSPARENT;
    auto own = reinterpret_cast<WNDPROC>(GetPropA(window, ownProcedure));
    return CallWindowProcA(own, window, message, wParam, lParam);
}

// Also for the inner windows of a combo box.
static void GiveProcedure(HWND window)
{
    SetPropA(window, ownProcedure, reinterpret_cast<HANDLE>(GetWindowLongA(window, GWL_WNDPROC)));
    SetWindowLongA(window, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(ControlWindowProc));
    for (HWND inner = GetWindow(window, GW_CHILD); inner; inner = GetWindow(inner, GW_HWNDNEXT))
        GiveProcedure(inner);
}

HWND CreateControlWindow(
    const Box& box, bool isVisible, bool isEnabled, const VARE_PANEL& panel, const ControlClass& control)
{
    Box place = PlaceInWindow(box, panel);
    DWORD style = control.style | WS_CHILD | (isVisible ? WS_VISIBLE : 0) | (isEnabled ? 0 : WS_DISABLED);
    HWND window = CreateWindowExA(0, control.name, "", style, place.x, place.y, place.width, place.height,
        WindowForControls(panel), reinterpret_cast<HMENU>(intptr_t(control.id)), panelSystem.instance,
        nullptr);
    if (window)
        GiveProcedure(window);
    return window;
}

void PlaceControl(HWND window, const Box& box, const VARE_PANEL& panel)
{
    if (!window)
        return;
    if (HWND parent = WindowForControls(panel); parent && GetParent(window) != parent)
        SetParent(window, parent);
    Box place = PlaceInWindow(box, panel);
    MoveWindow(window, place.x, place.y, place.width, place.height, TRUE);
}

static void GiveOwnControls(VARE_PANEL& panel)
{
    const bool hasControls = FirstControl(panel) != nullptr;
    for (const ItemKind* kind : ItemKinds()) {
        if (hasControls)
            kind->PlaceControls(panel);
        else
            kind->CreateControls(panel);
    }
}

void GiveControls(VARE_PANEL& panel)
{
    GiveOwnControls(panel);
    for (auto& subPanel : panel.subPanels) {
        if (IBISisInParentWindow(subPanel.get(), nullptr))
            GiveOwnControls(*subPanel);
    }
}

// The panel, and the members of its group whose controls stand in its window.
static void EachPanelInWindow(auto& panel, auto act)
{
    act(panel);
    for (auto& subPanel : panel.subPanels) {
        if (HWND control = FirstControl(*subPanel); control && GetParent(control) == panel.window)
            act(*subPanel);
    }
}

void PlaceControls(const VARE_PANEL& panel)
{
    EachPanelInWindow(panel, [](const VARE_PANEL& each) {
        for (const ItemKind* kind : ItemKinds())
            kind->PlaceControls(each);
    });
}

void ForgetControls(VARE_PANEL& panel)
{
    EachPanelInWindow(panel, [&](VARE_PANEL& each) {
        if (HWND control = FirstControl(each); control && GetParent(control) != panel.window)
            return; // a group's window has them
        for (const ItemKind* kind : ItemKinds())
            kind->ForgetControls(each);
    });
}

VARE_PANEL* PanelOfControl(HWND window, HWND control)
{
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    VARE_PANEL* owner = panel;
    auto look = [&](VARE_PANEL& each) {
        if (FindByWindow(each.edits, control) || FindByWindow(each.lists, control)
            || FindByWindow(each.combos, control) || FindByWindow(each.listViews, control)
            || FindByWindow(each.treeViews, control))
            owner = &each;
    };
    if (panel)
        EachPanelInWindow(*panel, look);
    return owner;
}

VARE_LIST* ListBeingMade(HWND window)
{
    auto isMade = [](const VARE_LIST& list) { return list.window != nullptr; };
    auto find = [&](VARE_PANEL& panel) -> VARE_LIST* {
        auto list = std::ranges::find_if_not(panel.lists, isMade);
        return WindowForControls(panel) == window && list != panel.lists.end() ? &*list : nullptr;
    };
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    VARE_LIST* made = panel ? find(*panel) : nullptr;
    for (size_t i = 0; panel && !made && i < panel->subPanels.size(); i++)
        made = find(*panel->subPanels[i]);
    return made;
}

std::string TextOf(HWND window)
{
    std::string text(GetWindowTextLengthA(window), '\0');
    GetWindowTextA(window, text.data(), int(text.size()) + 1);
    return text;
}
