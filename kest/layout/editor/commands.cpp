// Adding and deleting layouts and panels.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/designpixels.h"

#include <algorithm>

constexpr int offsetDialog = 112, offsetXField = 1021, offsetYField = 1020;

// The layout may come from a configuration of another design size.
void CLAYOUT::AppendLayout(VARE_LAYOUT layout)
{
    RenewFractions(layout, *config);
    config->layouts.push_back(std::move(layout));
    ListLayouts();
    SetModified(true);
}

void CLAYOUT::AppendAndShow(VARE_LAYOUT layout, int framesLater)
{
    SelectLayout(config, int(config->layouts.size()), layout.name);
    RequestLayout(layout.name, framesLater);
    AppendLayout(std::move(layout));
    ClearUndo();
}

void CLAYOUT::DeletePanel()
{
    SaveUndo();
    published.panelName = input.selectedPanel;
    requests.removePanelCountdown = requestFrames;
    RemovePanelRow();
    SetShowPanelCoords(false);
    SetModified(true);
}

// Whether this is the only visible layout: the trainer couldn't begin in one of the others.
static bool IsLastToBeginIn(const VARE_CONFIG& config, const VARE_LAYOUT* layout)
{
    return layout && layout->isVisible && config.layouts.size() > 1
        && std::ranges::count(config.layouts, true, &VARE_LAYOUT::isVisible) == 1;
}

bool CLAYOUT::DeleteLayout()
{
    if (IsLastToBeginIn(*config, CurrentLayout(config))) {
        Ask(window, "[" + config->currentName + "] is the last layout that can be chosen, and stays.",
            MB_ICONINFORMATION);
        return false;
    }
    const std::string question = "Delete [" + config->currentName + "] layout. Do you want to proceed?";
    if (Ask(window, question, MB_ICONINFORMATION | MB_YESNO) != IDYES)
        return true;
    ClearUndo();
    int index;
    const VARE_LAYOUT* layout = CurrentLayout(config, &index);
    if (!layout)
        return false;
    if (layout->name == config->defaultLayout)
        config->defaultLayout.clear();
    std::vector<VARE_LAYOUT>& layouts = config->layouts;
    layouts.erase(layouts.begin() + index);
    if (layouts.empty())
        layouts.push_back({ .name = "LAYOUT 1", .isScalable = false });
    ListLayouts();
    index = std::min(index, int(layouts.size()) - 1);
    SwitchToLayout(layouts[size_t(index)].isVisible ? index : FirstLayoutToShow(*config));
    SetModified(true);
    return true;
}

void CLAYOUT::InsertLayout()
{
    if (!HasRoomForLayout())
        return;
    std::string name;
    for (int number = 1; name.empty() || IBISfindConfig(name, config); number++)
        name = "LAYOUT " + std::to_string(number);
    requests.hideAllCountdown = requestFrames;
    SetShowPanelCoords(false);
    AppendAndShow({ .name = name, .isScalable = false }, 1);
}

void CLAYOUT::SetAsDefault()
{
    config->defaultLayout = config->currentName;
    SetModified(true);
}

void CLAYOUT::OpenLayoutOffset()
{
    RunDialog(offsetDialog, panelPropsDialog ? panelPropsDialog : window, Bound<&CLAYOUT::LayoutOffsetProc>);
}

INT_PTR CLAYOUT::LayoutOffsetProc(HWND dialog, UINT message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG) {
        CentreDialog(dialog);
        return TRUE;
    }
    if (message != WM_COMMAND || (wParam != IDOK && wParam != IDCANCEL))
        return FALSE;
    if (wParam == IDOK)
        AppendOffsetLayout(ItemNumber(dialog, offsetXField), ItemNumber(dialog, offsetYField));
    return EndDialog(dialog, INT_PTR(wParam));
}

void CLAYOUT::AppendOffsetLayout(int x, int y)
{
    const VARE_LAYOUT* current = CurrentLayout(config);
    if (!current || !HasRoomForLayout())
        return;
    VARE_LAYOUT moved = *current;
    moved.name += " Offset " + std::to_string(x) + "X" + std::to_string(y);
    if (IBISfindConfig(moved.name, config))
        moved.name = NameOfCopy(moved.name);
    moved.isVisible = true;
    for (VARE_LAYOUTPANEL& row : moved.panels) {
        row.popup.editPopup = false;
        SetPlacement(row, ShownPlace(row).Moved(x, y));
    }
    AppendLayout(std::move(moved));
}
