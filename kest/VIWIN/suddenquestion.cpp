#include "kest/VIWIN/suddenquestion.h"

#include <utility>

static thread_local HHOOK awaited; // null once the box is there

static void EnableButtons(HWND box, bool enable)
{
    for (HWND item = GetWindow(box, GW_CHILD); item; item = GetWindow(item, GW_HWNDNEXT)) {
        if (SendMessageA(item, WM_GETDLGCODE, 0, 0) & DLGC_BUTTON)
            EnableWindow(item, enable);
    }
}

static void Listen(HWND box, UINT, UINT_PTR timer, DWORD)
{
    KillTimer(box, timer);
    EnableButtons(box, true);
    const int usual = LOWORD(SendMessageA(box, DM_GETDEFID, 0, 0));
    if (GetActiveWindow() == box)
        SendMessageA(box, WM_NEXTDLGCTL, WPARAM(GetDlgItem(box, usual)), TRUE);
}

static LRESULT Deafen(int code, WPARAM window, LPARAM lParam)
{
    constexpr UINT_PTR timer = 0x5EC;
    constexpr UINT deafTime = 1000; // ms
    const HWND box = HWND(window);
    if (code == HCBT_ACTIVATE && awaited) {
        UnhookWindowsHookEx(std::exchange(awaited, nullptr));
        EnableButtons(box, false);
        if (GetDlgItem(box, IDYES))
            SetDlgItemTextA(box, IDYES, "Yes");
        SetTimer(box, timer, deafTime, Listen);
    }
    return CallNextHookEx(nullptr, code, window, lParam);
}

SuddenQuestion::SuddenQuestion()
{
    awaited = SetWindowsHookExA(WH_CBT, Deafen, nullptr, GetCurrentThreadId());
}

SuddenQuestion::~SuddenQuestion()
{
    if (awaited)
        UnhookWindowsHookEx(std::exchange(awaited, nullptr));
}
