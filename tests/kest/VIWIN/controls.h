// A window that controls stand in. It remembers the last command that it heard.
#pragma once

#include <gtest/gtest.h>

#include <utility>
#include <windows.h>

class Controls : public testing::Test {
protected:
    Controls()
    {
        WNDCLASSA description = { .lpfnWndProc = Remember, .hInstance = instance, .lpszClassName = "Plain" };
        RegisterClassA(&description);
        parent
            = CreateWindowExA(0, "Plain", "", WS_POPUP, 0, 0, 200, 100, nullptr, nullptr, instance, nullptr);
    }
    ~Controls() override
    {
        DestroyWindow(parent);
        UnregisterClassA("Plain", instance);
    }

    // What a control has told its parent since the last call: its id and the event.
    static std::pair<int, int> TakeCommand() { return std::exchange(command, {}); }

    const HINSTANCE instance = GetModuleHandleA(nullptr);
    HWND parent;

private:
    static LRESULT Remember(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        if (message == WM_COMMAND)
            command = { LOWORD(wParam), HIWORD(wParam) };
        return DefWindowProcA(window, message, wParam, lParam);
    }

    static inline std::pair<int, int> command;
};
