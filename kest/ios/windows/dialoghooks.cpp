#include "kest/ios/windows/dialoghooks.h"

#include "kest/ios/core/cios.h"

#include <commdlg.h>
#include <utility>

static void Unhook(HHOOK& hook)
{
    if (hook)
        UnhookWindowsHookEx(std::exchange(hook, nullptr));
}

void DialogHooks::HookMessageBox()
{
    Unhook(boxHook);
    isCentringOff = config.VPT;
    boxHook = SetWindowsHookExA(WH_CBT, CbtHookEntry, nullptr, GetCurrentThreadId());
}

void DialogHooks::UnhookMessageBox() { Unhook(boxHook); }

static void CentreOverForeground(HWND box)
{
    HWND foreground = GetForegroundWindow();
    RECT desktop, below, own;
    if (!foreground || !box || !GetWindowRect(GetDesktopWindow(), &desktop)
        || !GetWindowRect(foreground, &below) || !GetWindowRect(box, &own))
        return;
    int left = std::max<int>(below.left + Width(below) / 2 - Width(own) / 2, 0);
    int top = std::max<int>(below.top + Height(below) / 2 - Height(own) / 2, 0);
    MoveWindow(box, std::min<int>(left, desktop.right - Width(own)),
        std::min<int>(top, desktop.bottom - Height(own)), Width(own), Height(own), FALSE);
}

LRESULT DialogHooks::OnCbtHook(int code, WPARAM wParam, LPARAM lParam)
{
    if (code != HCBT_ACTIVATE) {
        CallNextHookEx(boxHook, code, wParam, lParam);
        return 0;
    }
    if (!isCentringOff)
        CentreOverForeground(reinterpret_cast<HWND>(wParam));
    Unhook(boxHook);
    return 0;
}

BOOL CALLBACK RestrictFileDialogControl(HWND control, LPARAM)
{
    constexpr int readOnlyBox = 1040, folderLabel = 1091, folderBox = 1137;
    const int id = GetDlgCtrlID(control);
    if (id == folderBox)
        EnableWindow(control, FALSE);
    if (id == readOnlyBox || id == folderLabel || id == folderBox)
        ShowWindow(control, SW_HIDE);
    return TRUE;
}

// A path that names a file changes nothing.
static void FollowFolder(HWND dialog)
{
    char path[MAX_PATH] = "";
    LRESULT length = SendMessageA(dialog, CDM_GETFILEPATH, sizeof path, reinterpret_cast<LPARAM>(path));
    if (length > 0 && length <= MAX_PATH)
        SetCurrentDirectoryA(path);
}

// The hook's window is a child of the dialog that is seen.
UINT_PTR DialogHooks::OnOpenFileDialogHook(HWND window, UINT message, WPARAM, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        display.CenterDialog(window);
        if (!config.SNAPPATHEXPLORE
            && reinterpret_cast<OPENFILENAMEA*>(lParam)->lCustData != unrestrictedDialog) {
            EnumChildWindows(GetParent(window), RestrictFileDialogControl, 0);
            restrictingHook
                = SetWindowsHookExA(WH_CALLWNDPROC, CallWndProcHookEntry, nullptr, GetCurrentThreadId());
        }
    } else if (message == WM_NOTIFY) {
        UINT code = reinterpret_cast<NMHDR*>(lParam)->code;
        if (code == 1 || code == CDN_FOLDERCHANGE)
            FollowFolder(GetParent(window));
    } else if (message == WM_DESTROY) {
        Unhook(restrictingHook);
        dialogToolbar = nullptr;
    }
    return 1;
}

// The keys for the folder above and for a new one, and the list that completes a typed path.
void DialogHooks::TakeAwayWaysOut(HWND window)
{
    char name[64] = "";
    GetClassNameA(window, name, sizeof name);
    if (SameIgnoringCase(name, "toolbarwindow32")) {
        dialogToolbar = window;
    } else if (SameIgnoringCase(name, "auto-suggest dropdown")) {
        EnableWindow(window, FALSE);
        ShowWindow(window, SW_HIDE);
    } else if (SameIgnoringCase(name, "syslistview32") && dialogToolbar) {
        PanelDisplay::HideDialogToolbarButtons(dialogToolbar);
    }
}

static void RefusePath(HWND dialog, int control)
{
    char buffer[255] = "";
    GetDlgItemTextA(dialog, control, buffer, sizeof buffer);
    const std::string_view text = buffer;
    if (text.find_first_of(":/\\") != text.npos || text.find("..") != text.npos)
        SetDlgItemTextA(dialog, control, "");
}

LRESULT DialogHooks::OnCallWndProcHook(int code, WPARAM wParam, LPARAM lParam)
{
    const CWPSTRUCT& sent = *reinterpret_cast<CWPSTRUCT*>(lParam);
    if (!std::exchange(isRestricting, true)) { // what is sent from here comes through here too
        TakeAwayWaysOut(sent.hwnd);
        if (HIWORD(sent.wParam) == EN_CHANGE)
            RefusePath(sent.hwnd, LOWORD(sent.wParam));
        isRestricting = false;
    }
    return CallNextHookEx(restrictingHook, code, wParam, lParam);
}

LRESULT CALLBACK DialogHooks::CbtHookEntry(int code, WPARAM wParam, LPARAM lParam)
{
    return CIOS::Instance().hooks.OnCbtHook(code, wParam, lParam);
}

UINT_PTR CALLBACK DialogHooks::OpenFileDialogHookEntry(
    HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    return CIOS::Instance().hooks.OnOpenFileDialogHook(dialog, message, wParam, lParam);
}

LRESULT CALLBACK DialogHooks::CallWndProcHookEntry(int code, WPARAM wParam, LPARAM lParam)
{
    return CIOS::Instance().hooks.OnCallWndProcHook(code, wParam, lParam);
}
