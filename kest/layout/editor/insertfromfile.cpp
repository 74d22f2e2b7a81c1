// Taking one layout out of another configuration's file.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"
#include "kest/layout/editor/designpixels.h"
#include "kest/layout/editor/orderdialog.h"

constexpr int overwriteDialog = 106, overwriteText = 1013, overwriteButton = 1012, newButton = 3;

bool CLAYOUT::InsertLayoutFromFile()
{
    const auto path = ChooseFile(false, "Open - Insert From File");
    VARE_CONFIG other;
    if (!path || IBISloadConfig(*path, &other) != 0)
        return false;
    GivePixels(other);

    // The panel system shows only the editor's configuration: for the preview the other takes its place.
    std::swap(*config, other);
    const bool isAccepted
        = RunDialog(orderDialog, input.mainWindow, Bound<&CLAYOUT::InsertFromFileProc>) == IDOK;
    std::swap(*config, other);
    if (const VARE_LAYOUT* chosen = isAccepted ? FindDefaultLayout(&other) : nullptr)
        TakeLayout(*chosen);
    RequestLoad(config->fileName);
    RequestLayout(config->currentName);
    return isAccepted;
}

void CLAYOUT::TakeLayout(VARE_LAYOUT layout)
{
    // The file was read without the editor's limits.
    std::erase_if(layout.panels, [](const VARE_LAYOUTPANEL& row) { return !row.panel; });
    layout.panels.resize(std::min<size_t>(layout.panels.size(), panelCapacity));

    const int index = IBIScfgIndexOf(layout.name, config);
    const INT_PTR answer = index < 0
        ? newButton
        : RunDialog(overwriteDialog, window, Bound<&CLAYOUT::OverwriteProc>, "Configuration already exist.");
    if (answer == overwriteButton) {
        RenewFractions(layout, *config);
        config->layouts[size_t(index)] = std::move(layout);
        SelectLayout(config, index, config->layouts[size_t(index)].name);
        ClearUndo();
        SetModified(true);
    } else if (answer == newButton && HasRoomForLayout()) {
        if (index >= 0)
            layout.name = NameOfCopy(layout.name);
        AppendAndShow(std::move(layout));
    }
}

INT_PTR CLAYOUT::InsertFromFileProc(HWND dialog, UINT message, WPARAM wParam, LPARAM)
{
    const int id = LOWORD(wParam), code = HIWORD(wParam);
    switch (message) {
    case WM_INITDIALOG:
        InitInsertDialog(dialog);
        return TRUE;
    case WM_SHOWWINDOW:
        SetFocus(GetDlgItem(dialog, defaultCombo));
        break;
    case WM_TIMER:
        RunFrame();
        break;
    case WM_COMMAND:
        if (id == IDOK || id == IDCANCEL)
            EndDialog(dialog, id);
        else if (id == defaultCombo && code == CBN_SELCHANGE)
            ChooseInsertedLayout(int(SendDlgItemMessageA(dialog, id, CB_GETCURSEL, 0, 0)));
        else if (id == orderList && code == LBN_SELCHANGE)
            ChooseInsertedLayout(int(SendDlgItemMessageA(dialog, id, LB_GETCURSEL, 0, 0)));
        else if (code == EN_CHANGE)
            TakeDesignSize(dialog, id, *config);
        break;
    case WM_DESTROY:
        insertDialog = nullptr;
        break;
    }
    return FALSE;
}

void CLAYOUT::InitInsertDialog(HWND dialog)
{
    insertDialog = dialog;
    const int first = FirstLayoutToShow(*config);
    RequestLoad(config->fileName);
    FillOrderDialog(dialog, *config, first);
    ChooseInsertedLayout(first);

    const int top = ToRect(FrameInParent(GetDlgItem(dialog, defaultGroup))).bottom + 5;
    for (int id : { IDOK, IDCANCEL })
        MoveTo(GetDlgItem(dialog, id), FrameInParent(GetDlgItem(dialog, id)).x, top);
    const Box frame = FrameOf(dialog);
    Resize(dialog, frame.width, ToRect(FrameOf(GetDlgItem(dialog, IDOK))).bottom + 10 - frame.y);
    SetDlgItemTextA(dialog, defaultGroup, "Layouts");
    for (int id : { widthLabel, widthField, heightLabel, heightField, sizeGroup, orderGroup, orderList,
             moveUpButton, moveDownButton })
        ShowWindow(GetDlgItem(dialog, id), SW_HIDE);
    SetWindowTextA(
        dialog, ("Insert from file - [" + FileTitle(config->fileName).substr(0, 50) + "]").c_str());
    CentreDialog(dialog);
    SetTimer(dialog, previewTimer, 100, nullptr);
}

// InsertLayoutFromFile finds the choice as the other configuration's default layout.
void CLAYOUT::ChooseInsertedLayout(int index)
{
    if (index < 0 || index >= int(config->layouts.size()))
        return;
    SendDlgItemMessageA(insertDialog, defaultCombo, CB_SETCURSEL, WPARAM(index), 0);
    config->defaultLayout = config->layouts[size_t(index)].name;
    RequestLayout(config->defaultLayout);
}

INT_PTR CLAYOUT::OverwriteProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        SetDlgItemTextA(dialog, overwriteText, reinterpret_cast<const char*>(lParam));
        CentreDialog(dialog);
        return TRUE;
    }
    const bool isAnswer = wParam == overwriteButton || wParam == newButton || wParam == IDCANCEL;
    return message == WM_COMMAND && isAnswer && EndDialog(dialog, INT_PTR(wParam));
}
