#include "kest/VIWIN/suddenquestion.h"

#include <utility>
#include <vector>

static thread_local HHOOK awaited; // the hook that waits for the box; null once it is there
static thread_local const char* yesLabel;

static thread_local std::vector<HWND> deafButtons;

static void DisableButtons(HWND box)
{
    for (HWND item = GetWindow(box, GW_CHILD); item; item = GetWindow(item, GW_HWNDNEXT)) {
        if (SendMessageA(item, WM_GETDLGCODE, 0, 0) & DLGC_BUTTON && !EnableWindow(item, FALSE))
            deafButtons.push_back(item);
    }
}

static void Listen(HWND box, UINT, UINT_PTR timer, DWORD)
{
    KillTimer(box, timer);
    for (HWND button : std::exchange(deafButtons, {}))
        EnableWindow(button, TRUE);
    const int usual = LOWORD(SendMessageA(box, DM_GETDEFID, 0, 0));
    if (GetActiveWindow() == box)
        SendMessageA(box, WM_NEXTDLGCTL, WPARAM(GetDlgItem(box, usual)), TRUE);
}

static LRESULT Deafen(int code, WPARAM window, LPARAM lParam)
{
    constexpr UINT_PTR timer = 0x5EC;
    constexpr UINT deafTime = 1000; // ms
    const HWND box = HWND(window);
    if (code == HCBT_ACTIVATE && awaited && GetDlgItem(box, IDYES)) { // its owner may come forward first
        UnhookWindowsHookEx(std::exchange(awaited, nullptr));
        DisableButtons(box);
        SetDlgItemTextA(box, IDYES, yesLabel);
        SetTimer(box, timer, deafTime, Listen);
    }
    return CallNextHookEx(nullptr, code, window, lParam);
}

SuddenQuestion::SuddenQuestion(const char* yes)
{
    yesLabel = yes;
    awaited = SetWindowsHookExA(WH_CBT, Deafen, nullptr, GetCurrentThreadId());
}

SuddenQuestion::~SuddenQuestion()
{
    if (awaited)
        UnhookWindowsHookEx(std::exchange(awaited, nullptr));
}
