// The dialog for a layout's name and options.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"

#include <utility>

constexpr int frameDialog = 187, generalDialog = 188, optionDialog = 189;
constexpr int tabControl = 1293, nameField = 1292;
constexpr int scalableBox = 1296, virtualBox = 1297, defaultBox = 1298, invisibleBox = 1299;

// What the open dialog works on. The configuration takes it over on OK.
struct LayoutProperties {
    VARE_LAYOUT layout;
    std::string defaultLayoutEdit; // the default layout's name; empty when the box was cleared
    bool isDefault; // this layout, under whatever name
    TabPages tabs {};
    HWND focusBefore = nullptr;
};

static LayoutProperties* edited;

bool CLAYOUT::ShowLayoutProperties()
{
    int index;
    const VARE_LAYOUT* current = CurrentLayout(config, &index);
    if (!current)
        return false;
    SaveUndo();
    LayoutProperties properties { *current, config->defaultLayout,
        SameIgnoringCase(current->name, config->defaultLayout) };
    edited = &properties;
    const bool isAccepted = RunDialog(frameDialog, window, Bound<&CLAYOUT::LayoutPropsProc>) == IDOK;
    edited = nullptr;
    VARE_LAYOUT& layout = config->layouts[size_t(index)];
    const std::string defaultLayout
        = properties.isDefault ? properties.layout.name : properties.defaultLayoutEdit;
    if (!isAccepted || (properties.layout == layout && defaultLayout == config->defaultLayout)) {
        ClearUndo();
        return true;
    }
    if (properties.layout.isScalable != layout.isScalable) // its rows stand for other places now
        RequestLayout(properties.layout.name);
    layout = std::move(properties.layout);
    SelectLayout(config, index, layout.name);
    config->defaultLayout = defaultLayout;
    ListLayouts();
    SetModified(true);
    return true;
}

// A new name must read back from the file, and must find this layout and no other.
bool CLAYOUT::AcceptsLayoutName()
{
    const std::string& name = edited->layout.name;
    if (SameIgnoringCase(name, config->currentName))
        return true;
    const char* problem = name.empty()           ? "A layout needs a name."
        : name.find_first_of(",:}") != name.npos ? "A layout's name can't hold ',', ':' or '}'."
        : IBISfindConfig(name, config)           ? "Another layout has this name."
                                                 : nullptr;
    if (!problem)
        return true;
    Ask(layoutPropsDialog, problem, MB_ICONWARNING);
    edited->tabs.Choose(generalPage);
    ShowLayoutTab();
    return false;
}

bool CLAYOUT::InitLayoutTabs(HWND dialog)
{
    return edited->tabs.Init(GetDlgItem(dialog, tabControl), generalDialog, optionDialog);
}

void CLAYOUT::ShowLayoutTab()
{
    edited->tabs.Show(input.instance, Bound<&CLAYOUT::LayoutPageProc>);
    if (edited->tabs.Chosen() == generalPage)
        Send(layoutPropsDialog, WM_NEXTDLGCTL,
            LONG_PTR(GetDlgItem(edited->tabs.Page(generalPage), nameField)), TRUE);
}

INT_PTR CLAYOUT::LayoutPropsProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_INITDIALOG:
        edited->focusBefore = GetFocus();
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
        edited->tabs = {};
        if (IsWindow(edited->focusBefore))
            SetFocus(edited->focusBefore);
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
        const std::string name = edited->layout.name; // a copy, for setting the text writes into that name
        SetDlgItemTextA(page, nameField, name.c_str());
    } else if (message == WM_INITDIALOG) {
        CheckDlgButton(page, scalableBox, edited->layout.isScalable);
        CheckDlgButton(page, virtualBox, edited->layout.isVirtual);
        CheckDlgButton(page, invisibleBox, !edited->layout.isVisible);
        CheckDlgButton(page, defaultBox, edited->isDefault);
    }
    return FALSE;
}

void CLAYOUT::OnLayoutPageCommand(HWND page, int id, int code)
{
    const bool isChecked = id != nameField && IsDlgButtonChecked(page, id);
    if (id == nameField && code == EN_CHANGE) {
        edited->layout.name = WithoutBlanks(ItemText(page, id));
    } else if (id == scalableBox) {
        edited->layout.isScalable = isChecked;
    } else if (id == virtualBox) {
        edited->layout.isVirtual = isChecked;
    } else if (id == invisibleBox) {
        edited->layout.isVisible = !isChecked;
    } else if (id == defaultBox) {
        edited->isDefault = isChecked;
        edited->defaultLayoutEdit = isChecked ? edited->layout.name : "";
    }
}
