// Giving a panel, or all of a layout, a percentage of its full size.
#include "kest/layout/editor/clayout.h"

#include "kest/generic/include/leadingnumber.h"
#include "kest/layout/editor/controls.h"

constexpr int percentDialog = 111, percentField = 1018, okButton = 1019, allPanelsBox = 1022;
constexpr INT_PTR noPanel = 0, thisPanel = 1, allPanels = 2; // its answers

// -1 asks for the percentage. The row may be the copy that the properties dialog works on.
void CLAYOUT::ScalePanels(VARE_LAYOUTPANEL& row, int percent)
{
    std::string text = percent < 0 ? "100" : std::to_string(percent);
    const INT_PTR answer = percent < 0
        ? RunDialog(percentDialog, panelPropsDialog ? panelPropsDialog : input.mainWindow,
            Bound<&CLAYOUT::PercentDialogProc>, &text)
        : thisPanel;
    VARE_LAYOUT* layout = CurrentLayout(config);
    if ((answer != thisPanel && answer != allPanels) || !layout)
        return;
    const double factor = LeadingNumber<double>(text) / 100;
    if (factor <= 0)
        return RefuseEmptyPanel();
    const bool isInProperties = &row == &panelProps.row; // whose OK or Cancel is still to come
    if (!isInProperties)
        SaveUndo();
    else if (answer == allPanels && panelProps.beforeScaling.name.empty())
        panelProps.beforeScaling = *layout;
    auto scale = [&](VARE_LAYOUTPANEL& each) {
        const SIZE size = Scale(FullSizeOf(each), factor, factor);
        SetRowSize(each, size.cx, size.cy);
    };
    const Box before = ShownPlace(row);
    scale(row);
    PublishRow(row);
    if (answer == allPanels) {
        for (VARE_LAYOUTPANEL& other : layout->panels) {
            if (&other != &row)
                scale(other);
        }
        RequestLayout(layout->name);
    }
    if (isInProperties)
        return;
    SetModified(true);
    if (answer == thisPanel)
        BringToFront(row, before);
}

INT_PTR CLAYOUT::PercentDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        SetWindowLongA(dialog, DWL_USER, lParam);
        SetDlgItemTextA(dialog, percentField, reinterpret_cast<std::string*>(lParam)->c_str());
        CentreDialog(dialog);
        return TRUE;
    }
    if (message == WM_COMMAND && wParam == okButton) {
        *reinterpret_cast<std::string*>(GetWindowLongA(dialog, DWL_USER))
            = ItemText(dialog, percentField).substr(0, 9);
        return EndDialog(dialog, IsDlgButtonChecked(dialog, allPanelsBox) ? allPanels : thisPanel);
    }
    return message == WM_COMMAND && wParam == IDCANCEL && EndDialog(dialog, noPanel);
}
