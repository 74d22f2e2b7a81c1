#include "kest/ios/core/keypresses.h"

#include "kest/ios/pages/simcontrolpages.h"
#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/navigator/navigator.h"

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

// Fields and lists are the student's, but for the instructor's panels, the page in use and the navigator.
static bool IsStudentsField(HWND field)
{
    for (HWND window = field; window; window = GetParent(window)) {
        if (const VARE_PANEL* panel = IBISgetPanelFromWindow(window))
            return window != field && !IsInstructorsPanel(panel) && panel != SimControlPages::PageInUse();
    }
    return field != layoutNavigator.window;
}

void KeyPresses::Note(const MSG& message)
{
    constexpr LPARAM wasDownBefore = 1 << 30;
    if (message.message == WM_LBUTTONDOWN)
        studentsPanel = nullptr;
    if (message.message != WM_KEYDOWN || message.lParam & wasDownBefore)
        return;
    const bool isOnMain = message.hwnd == mainWindow;
    if (!isOnMain && !IsChild(mainWindow, message.hwnd))
        return;
    const uint8_t key = uint8_t(message.wParam);
    if (!isOnMain && IsStudentsField(message.hwnd)) {
        studentsPanel = GetParent(message.hwnd);
    } else if (isOnMain || message.hwnd != studentsPanel) {
        coming.anywhere[key] = true;
        coming.onPanel[key] = isOnMain || IBISgetPanelFromWindow(message.hwnd);
    }
}

void KeyPresses::NextFrame() { current = std::exchange(coming, {}); }

bool KeyPresses::Take(int key)
{
    const bool wasPressed = current.anywhere[uint8_t(key)];
    current.anywhere[uint8_t(key)] = current.onPanel[uint8_t(key)] = false;
    return wasPressed;
}

bool KeyPresses::TakeOnPanel(int key) { return current.onPanel[uint8_t(key)] && Take(key); }
