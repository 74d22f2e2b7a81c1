// The dialog for a layout's name and options.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"

#include <utility>

constexpr int frameDialog = 187, generalDialog = 188, optionDialog = 189;
constexpr int tabControl = 1293, nameField = 1292;
constexpr int scalableBox = 1296, virtualBox = 1297, defaultBox = 1298, invisibleBox = 1299;

bool CLAYOUT::ShowLayoutProperties()
{
    int index;
    const VARE_LAYOUT* current = CurrentLayout(config, &index);
    if (!current)
        return false;
    SaveUndo();
    editedLayout = *current;
    defaultLayoutEdit = config->defaultLayout;
    isEditedLayoutDefault = SameIgnoringCase(current->name, defaultLayoutEdit);
    if (RunDialog(frameDialog, window, Bound<&CLAYOUT::LayoutPropsProc>) != IDOK) {
        ClearUndo();
        return true;
    }
    VARE_LAYOUT& layout = config->layouts[size_t(index)];
    if (editedLayout.isScalable != layout.isScalable) // its rows stand for other places now
        RequestLayout(editedLayout.name);
    layout = std::exchange(editedLayout, {});
    SelectLayout(config, index, layout.name);
    config->defaultLayout = isEditedLayoutDefault ? layout.name : defaultLayoutEdit;
    defaultLayoutEdit.clear();
    ListLayouts();
    SetModified(true);
    return true;
}

// A new name must read back from the file, and must find this layout and no other.
bool CLAYOUT::AcceptsLayoutName()
{
    const std::string& name = editedLayout.name;
    if (SameIgnoringCase(name, config->currentName))
        return true;
    const char* problem = name.empty()           ? "A layout needs a name."
        : name.find_first_of(",:}") != name.npos ? "A layout's name can't hold ',', ':' or '}'."
        : IBISfindConfig(name, config)           ? "Another layout has this name."
                                                 : nullptr;
    if (!problem)
        return true;
    Ask(layoutPropsDialog, problem, MB_ICONWARNING);
    layoutTabs.Choose(generalPage);
    ShowLayoutTab();
    return false;
}

bool CLAYOUT::InitLayoutTabs(HWND dialog)
{
    return layoutTabs.Init(GetDlgItem(dialog, tabControl), generalDialog, optionDialog);
}

void CLAYOUT::ShowLayoutTab()
{
    layoutTabs.Show(instance, Bound<&CLAYOUT::LayoutPageProc>);
    if (layoutTabs.Chosen() == generalPage)
        Send(layoutPropsDialog, WM_NEXTDLGCTL, LONG_PTR(GetDlgItem(layoutTabs.Page(generalPage), nameField)),
            TRUE);
}

INT_PTR CLAYOUT::LayoutPropsProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_INITDIALOG:
        focusBeforeLayoutProps = GetFocus();
        layoutPropsDialog = dialog;
        CentreDialog(dialog);
        if (InitLayoutTabs(dialog))
            ShowLayoutTab();
        break;
    case WM_COMMAND:
        if (wParam == IDCANCEL || (wParam == IDOK && AcceptsLayoutName()))
            EndDialog(dialog, INT_PTR(wParam));
        break;
    case WM_NOTIFY:
        if (reinterpret_cast<const NMHDR*>(lParam)->code == TCN_SELCHANGE)
            ShowLayoutTab();
        break;
    case WM_DESTROY:
        layoutPropsDialog = nullptr;
        layoutTabs = {};
        if (IsWindow(focusBeforeLayoutProps))
            SetFocus(focusBeforeLayoutProps);
        break;
    }
    return FALSE;
}

INT_PTR CLAYOUT::LayoutPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_COMMAND) {
        OnLayoutPageCommand(page, LOWORD(wParam), HIWORD(wParam));
    } else if (message == WM_INITDIALOG && lParam == generalPage) {
        SendDlgItemMessageA(page, nameField, EM_LIMITTEXT, 254, 0);
        SetDlgItemTextA(page, nameField, std::string(editedLayout.name).c_str());
    } else if (message == WM_INITDIALOG) {
        CheckDlgButton(page, scalableBox, editedLayout.isScalable);
        CheckDlgButton(page, virtualBox, editedLayout.isVirtual);
        CheckDlgButton(page, invisibleBox, !editedLayout.isVisible);
        CheckDlgButton(page, defaultBox, isEditedLayoutDefault);
    }
    return FALSE;
}

void CLAYOUT::OnLayoutPageCommand(HWND page, int id, int code)
{
    const bool isChecked = id != nameField && IsDlgButtonChecked(page, id);
    if (id == nameField && code == EN_CHANGE) {
        editedLayout.name = WithoutBlanks(ItemText(page, id));
    } else if (id == scalableBox) {
        editedLayout.isScalable = isChecked;
    } else if (id == virtualBox) {
        editedLayout.isVirtual = isChecked;
    } else if (id == invisibleBox) {
        editedLayout.isVisible = !isChecked;
    } else if (id == defaultBox) {
        isEditedLayoutDefault = isChecked;
        defaultLayoutEdit = isChecked ? editedLayout.name : "";
    }
}
