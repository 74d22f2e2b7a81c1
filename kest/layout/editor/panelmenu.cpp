// The pop-up menu of the selected panel.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/commands.h"
#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/designpixels.h"
#include "kest/main/windows/vare/core/panel.h"

enum PanelCommand {
    firstSize = 2,
    percent = 10101,
    doubleSize,
    halfSize,
    panelPopup,
    iconPopup,
    hide,
    showAll,
    centreAcross,
    centreDown,
    centreBoth,
    sendToBack,
    bigSizeToBack,
};

int ComparePanelWidth(const VARE_LAYOUTPANEL& a, const VARE_LAYOUTPANEL& b)
{
    return (a.rect.pixels.width < b.rect.pixels.width) - (a.rect.pixels.width > b.rect.pixels.width);
}

HMENU CLAYOUT::BuildPanelMenu(const VARE_LAYOUTPANEL* row, const std::vector<SIZE>& sizes) const
{
    const HMENU menu = CreatePopupMenu();
    const Box place = row ? ShownPlace(*row) : Box {};
    for (int command = firstSize; const SIZE& size : sizes) {
        const bool isPresent = size.cx == place.width && size.cy == place.height;
        AppendMenuItem(menu, command++, SizeText(size).c_str(), isPresent ? MF_CHECKED : MF_UNCHECKED);
    }
    AppendMenuItem(menu, doubleSize, "2X");
    AppendMenuItem(menu, halfSize, "Half");
    AppendMenuItem(menu, percent, "Percent...");
    AppendSeparator(menu);
    AppendMenuItem(menu, panelPopup, "Panel Popup");
    AppendMenuItem(menu, iconPopup, "Icon Popup");
    if (row && row->popup.editPopup) {
        CheckMenuCommand(menu, panelPopup, row->kind == popupPanel);
        CheckMenuCommand(menu, iconPopup, row->kind == popupIconPanel);
    }
    if (GetKeyState(VK_SHIFT) < 0) {
        AppendSeparator(menu);
        AppendMenuItem(menu, sendToBack, "Send to Back");
        AppendSeparator(menu);
        AppendMenuItem(menu, centreAcross, "Center Horizontally");
        AppendMenuItem(menu, centreDown, "Center Vertically");
        AppendMenuItem(menu, centreBoth, "Center Both");
    }
    AppendSeparator(menu);
    AppendMenuItem(menu, bigSizeToBack, "Big Size to Back");
    AppendSeparator(menu);
    AppendMenuItem(menu, hide, "Hide");
    AppendMenuItem(menu, showAll, "Show All Panels");
    AppendSeparator(menu);
    AppendMenuItem(menu, commandDeletePanel, "&Delete");
    AppendSeparator(menu);
    AppendMenuItem(menu, commandPanelProperties, "&Properties");
    return menu;
}

void CLAYOUT::PanelPopupMenu()
{
    const std::vector<SIZE> sizes = SizesOf(input.selectedPanel);
    const HMENU menu = BuildPanelMenu(FindPanelRow(input.selectedPanel, config), sizes);
    POINT cursor;
    GetCursorPos(&cursor);
    const int command
        = TrackPopupMenu(menu, TPM_RETURNCMD | TPM_RIGHTBUTTON, cursor.x, cursor.y, 0, window, nullptr);
    const bool wasChecked = GetMenuState(menu, UINT(command), MF_BYCOMMAND) & MF_CHECKED;
    DestroyMenu(menu);

    VARE_LAYOUTPANEL* row = FindPanelRow(input.selectedPanel, config);
    if (command == commandDeletePanel || command == commandPanelProperties) {
        OnCommand(command);
    } else if (command == showAll) {
        SwitchToLayout(IBIScfgIndexOf(config->currentName, config));
    } else if (command == bigSizeToBack) {
        SortBySize();
    } else if (row && command >= percent) {
        RunRowCommand(command, *row);
    } else if (row && command >= firstSize && !wasChecked) {
        const SIZE size = sizes[size_t(command - firstSize)];
        const Box place = ShownPlace(*row);
        SaveUndo();
        MoveRow(*row, { place.x, place.y, size.cx, size.cy });
    }
}

void CLAYOUT::RunRowCommand(int command, VARE_LAYOUTPANEL& row)
{
    switch (command) {
    case percent:
        return ScalePanels(row, -1);
    case doubleSize:
        return ScalePanels(row, 200);
    case halfSize:
        return ScalePanels(row, 50);
    case panelPopup:
        return TogglePopup(row, popupPanel);
    case iconPopup:
        return TogglePopup(row, popupIconPanel);
    case hide:
        return HidePanel(row.panel);
    case centreAcross:
    case centreDown:
    case centreBoth:
        return CentreRow(row, command != centreDown, command != centreAcross);
    case sendToBack:
        return SendToBack(row);
    }
}

// Switches between editing the row's own place and its pop-up's.
void CLAYOUT::TogglePopup(VARE_LAYOUTPANEL& row, LayoutPanelKind kind)
{
    VAREPopupPlacement& popup = row.popup;
    popup.editPopup = !popup.editPopup;
    if (popup.editPopup && row.kind != virtualPanel) // only that kind keeps its window in the file
        row.kind = kind;
    if (popup.editPopup && popup.rect.pixels.width == 0 && popup.rect.pixels.height == 0) {
        popup.rect = row.rect;
        popup.windowRect = row.windowRect;
    }
    PublishRow(row);
    SetModified(true);
}

void CLAYOUT::CentreRow(VARE_LAYOUTPANEL& row, bool across, bool down)
{
    const SIZE client = ClientSize(input.mainWindow);
    const Box room = ToDesignPixels({ 0, 0, client.cx, client.cy }, *config, *CurrentLayout(config));
    Box place = ShownPlace(row);
    place.x = across ? (room.width - place.width) / 2 : place.x;
    place.y = down ? (room.height - place.height) / 2 : place.y;
    SaveUndo();
    MoveRow(row, place);
}

// Panels open in the order of their rows, each in front of those before it.
void CLAYOUT::SortBySize()
{
    int index;
    VARE_LAYOUT* layout = CurrentLayout(config, &index);
    if (!layout)
        return;
    std::ranges::stable_sort(layout->panels, [](auto& a, auto& b) { return ComparePanelWidth(a, b) < 0; });
    SwitchToLayout(index);
    SetModified(true);
}

static int64_t CommonArea(const Box& a, const Box& b)
{
    const RECT one = ToRect(a), other = ToRect(b);
    RECT common;
    if (!IntersectRect(&common, &one, &other))
        return 0;
    return int64_t(common.right - common.left) * (common.bottom - common.top);
}

// The order of the rows is the z-order: the moved panel's row goes after the rows of all panels that it
// covers more than twice as much as at the place before. A pop-up is in front of all panels anyway.
void CLAYOUT::BringToFront(const VARE_LAYOUTPANEL& moved, const Box& before)
{
    if (moved.popup.editPopup)
        return;
    std::vector<VARE_LAYOUTPANEL>& rows = CurrentLayout(config)->panels;
    const auto row = rows.begin() + (&moved - rows.data());
    const auto covered
        = std::find_if(rows.rbegin(), std::reverse_iterator(row + 1), [&](const VARE_LAYOUTPANEL& other) {
              const Box place = ShownPlace(other);
              return CommonArea(place, ShownPlace(*row)) > 2 * CommonArea(place, before);
          });
    std::rotate(row, row + 1, covered.base());
}

void CLAYOUT::SendToBack(const VARE_LAYOUTPANEL& sent)
{
    SetWindowPos(sent.panel->window, HWND_BOTTOM, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    std::vector<VARE_LAYOUTPANEL>& rows = CurrentLayout(config)->panels;
    const auto row = rows.begin() + (&sent - rows.data());
    const auto covering = std::find_if(rows.begin(), row,
        [&](const VARE_LAYOUTPANEL& other) { return CommonArea(ShownPlace(other), ShownPlace(*row)) > 0; });
    if (covering == row)
        return;
    SaveUndo();
    std::rotate(covering, row, row + 1);
    SetModified(true);
}

void CLAYOUT::HidePanel(VARE_PANEL* panel)
{
    if (std::ranges::count(hiddenPanels, panel) == 0)
        hiddenPanels.push_back(panel);
    ShowWindow(panel->window, SW_HIDE);
}
