// The system's file dialogs, kept to the panel folder.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/controls.h"

#include <commdlg.h>
#include <utility>

static HHOOK callWndHook; // while a dialog is open
static HWND fileDialogToolBar;

std::optional<std::string> CLAYOUT::ChooseFile(bool forSaving, const char* title)
{
    char path[MAX_PATH] = "", fileTitle[MAX_PATH] = "";
    OPENFILENAMEA request { .lStructSize = sizeof request,
        .hwndOwner = window,
        .lpstrFilter = "Config File (*.cfg)\0*.cfg\0",
        .lpstrFile = path,
        .nMaxFile = sizeof path,
        .lpstrFileTitle = fileTitle,
        .nMaxFileTitle = sizeof fileTitle,
        .lpstrInitialDir = settings.panelFolder.c_str(),
        .lpstrTitle = title,
        .Flags = OFN_EXPLORER | OFN_ENABLEHOOK | OFN_PATHMUSTEXIST | OFN_FILEMUSTEXIST | OFN_OVERWRITEPROMPT,
        .lpstrDefExt = "cfg",
        .lpfnHook = [](HWND hook, UINT message, WPARAM wParam, LPARAM lParam) {
            return UINT_PTR(only->FileDialogHook(hook, message, wParam, lParam));
        } };
    const bool isChosen = forSaving ? GetSaveFileNameA(&request) : GetOpenFileNameA(&request);
    RemoveCallWndHook();
    return isChosen ? std::optional(path) : std::nullopt;
}

LRESULT CLAYOUT::FileDialogHook(HWND hook, UINT message, WPARAM, LPARAM)
{
    if (message != WM_INITDIALOG)
        return 0;
    const HWND dialog = GetParent(hook);
    const SIZE client = ClientSize(dialog);
    MoveTo(dialog, (input.screenWidth - client.cx) / 2, (input.screenHeight - client.cy) / 2);
    EnumChildWindows(dialog, HideFileDialogControl, 0);
    RemoveCallWndHook();
    callWndHook = SetWindowsHookExA(
        WH_CALLWNDPROC,
        [](int code, WPARAM wParam, LPARAM lParam) { return only->CallWndHook(code, wParam, lParam); },
        nullptr, GetCurrentThreadId());
    return 0;
}

BOOL CLAYOUT::HideFileDialogControl(HWND control, LPARAM)
{
    constexpr int folderBox = 1137, readOnlyBox = 1040, folderLabel = 1091;
    const int id = GetDlgCtrlID(control);
    if (id == folderBox)
        EnableWindow(control, FALSE);
    if (id == folderBox || id == readOnlyBox || id == folderLabel)
        ShowWindow(control, SW_HIDE);
    return TRUE;
}

// The dialog's tool bar gets its buttons only after the dialog's own hook has run.
LRESULT CLAYOUT::CallWndHook(int code, WPARAM wParam, LPARAM lParam)
{
    constexpr int upButton = 40961, newFolderButton = 40962;
    const HWND target = reinterpret_cast<const CWPSTRUCT*>(lParam)->hwnd;
    char className[32] = "";
    GetClassNameA(target, className, sizeof className);
    if (SameIgnoringCase(className, "toolbarwindow32") && !IsChild(window, target))
        fileDialogToolBar = target;
    if (SameIgnoringCase(className, "syslistview32") && fileDialogToolBar) {
        const TBBUTTONINFOA hidden {
            .cbSize = sizeof hidden, .dwMask = TBIF_STATE, .fsState = TBSTATE_HIDDEN | TBSTATE_INDETERMINATE
        };
        for (int button : { upButton, newFolderButton })
            Send(fileDialogToolBar, TB_SETBUTTONINFOA, button, &hidden);
    }
    return CallNextHookEx(callWndHook, code, wParam, lParam);
}

void CLAYOUT::RemoveCallWndHook()
{
    fileDialogToolBar = nullptr;
    if (callWndHook)
        UnhookWindowsHookEx(std::exchange(callWndHook, nullptr));
}
