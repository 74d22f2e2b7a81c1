// Hooks that put the system's message boxes and file dialogs in the middle, and can keep the instructor in
// the folder that is offered.
#pragma once

#include "kest/ios/core/stationpart.h"

class DialogHooks : StationPart<AsksDisplay> {
public:
    using StationPart::StationPart;

    static constexpr LPARAM unrestrictedDialog = 99; // as a file dialog's custom data

    void HookMessageBox(); // the next one of this thread
    void UnhookMessageBox(); // in case it never came up

    LRESULT OnCbtHook(int code, WPARAM wParam, LPARAM lParam);
    UINT_PTR OnOpenFileDialogHook(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT OnCallWndProcHook(int code, WPARAM wParam, LPARAM lParam);

    static LRESULT CALLBACK CbtHookEntry(int code, WPARAM wParam, LPARAM lParam);
    static UINT_PTR CALLBACK OpenFileDialogHookEntry(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
    static LRESULT CALLBACK CallWndProcHookEntry(int code, WPARAM wParam, LPARAM lParam);

private:
    void TakeAwayWaysOut(HWND window);

    HHOOK boxHook = nullptr, restrictingHook = nullptr;
    bool isCentringOff = false, isRestricting = false;
    HWND dialogToolbar = nullptr;
};

BOOL CALLBACK RestrictFileDialogControl(HWND control, LPARAM);
