#include "kest/ios/core/keypresses.h"

#include "kest/main/windows/vare/core/registry.h"

#include <utility>

static KeyPresses* listener;

void KeyPresses::Start(HWND window)
{
    Stop();
    mainWindow = window;
    listener = this;
    hook = SetWindowsHookExA(WH_GETMESSAGE, Listen, nullptr, GetCurrentThreadId());
}

void KeyPresses::Stop()
{
    if (hook)
        UnhookWindowsHookEx(std::exchange(hook, nullptr));
    coming = current = {};
}

LRESULT KeyPresses::Listen(int code, WPARAM removal, LPARAM message)
{
    if (code == HC_ACTION && removal & PM_REMOVE)
        listener->Note(*reinterpret_cast<const MSG*>(message));
    return CallNextHookEx(nullptr, code, removal, message);
}

void KeyPresses::Note(const MSG& message)
{
    constexpr LPARAM wasDownBefore = 1 << 30;
    if (message.message != WM_KEYDOWN || message.lParam & wasDownBefore)
        return;
    if (message.hwnd != mainWindow && !IsChild(mainWindow, message.hwnd))
        return;
    const uint8_t key = uint8_t(message.wParam);
    coming.anywhere[key] = true;
    coming.onPanel[key] = message.hwnd == mainWindow || IBISgetPanelFromWindow(message.hwnd);
}

void KeyPresses::NextFrame() { current = std::exchange(coming, {}); }

bool KeyPresses::Take(int key)
{
    const bool wasPressed = current.anywhere[uint8_t(key)];
    current.anywhere[uint8_t(key)] = current.onPanel[uint8_t(key)] = false;
    return wasPressed;
}

bool KeyPresses::TakeOnPanel(int key) { return current.onPanel[uint8_t(key)] && Take(key); }
