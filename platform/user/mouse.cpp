// Events of the mouse become messages of the window under it.
#include <cstdlib>
#include <utility>

#include "platform/user/activation.h"
#include "platform/user/create.h"
#include "platform/user/hooks.h"
#include "platform/user/places.h"
#include "platform/user/threads.h"

namespace Layer {

// Asks the windows of this thread what is at the point, innermost first. One that answers HTTRANSPARENT
// leaves the mouse to the windows behind it.
static HWND HitTest(HWND handle, POINT point, int* hit)
{
    std::vector<HWND> children;
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (!window)
            return nullptr;
        for (const Window* child : ChildrenAt(*window, point)) {
            if (child->thread == window->thread)
                children.push_back(child->handle);
        }
    }
    for (HWND child : children) {
        if (HWND found = HitTest(child, point, hit))
            return found;
    }
    *hit = int(SendMessageA(handle, WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y)));
    return *hit == HTTRANSPARENT ? nullptr : handle;
}

struct MouseTarget {
    DWORD thread = 0; // 0: there is no window
    HWND window = nullptr; // null when another thread has to find it, or no window wants the event
    int hit = HTCLIENT;
    bool isCaptured = false;
};

static MouseTarget FindTarget(const InputEvent& event)
{
    MouseTarget target;
    HWND outermost = nullptr;
    {
        WindowsLock lock;
        const InputState& input = Input();
        const Window* window = nullptr;
        if (event.message == WM_MOUSEWHEEL)
            window = KeyTarget();
        else if (input.capture)
            window = Lookup(input.capture);
        target.isCaptured = window != nullptr;
        if (!window)
            window = WindowAt(event.position);
        if (!window)
            return target;
        target.thread = window->thread;
        if (window->thread != GetCurrentThreadId())
            return target;
        if (target.isCaptured) {
            target.window = window->handle;
            return target;
        }
        while (window->parent->thread == window->thread)
            window = window->parent;
        outermost = window->handle;
    }
    target.window = HitTest(outermost, event.position, &target.hit);
    return target;
}

DWORD HeldButtons()
{
    constexpr std::pair<int, DWORD> buttons[] = { { VK_LBUTTON, MK_LBUTTON }, { VK_RBUTTON, MK_RBUTTON },
        { VK_MBUTTON, MK_MBUTTON }, { VK_SHIFT, MK_SHIFT }, { VK_CONTROL, MK_CONTROL } };
    DWORD held = 0;
    for (auto [key, flag] : buttons)
        held |= GetKeyState(key) < 0 ? flag : 0;
    return held;
}

struct Press {
    HWND window;
    UINT message;
    DWORD time;
    POINT position;
};
static Press lastPress; // guarded by the WindowsLock

static bool IsDoubleClick(const InputEvent& event, const MouseTarget& target)
{
    WindowsLock lock;
    const Window* window = Lookup(target.window);
    const bool wantsThem
        = window && (target.hit != HTCLIENT || window->windowClass->description.style & CS_DBLCLKS);
    return wantsThem && lastPress.window == target.window && lastPress.message == event.message
        && event.time - lastPress.time < GetDoubleClickTime()
        && std::abs(event.position.x - lastPress.position.x) <= GetSystemMetrics(SM_CXDOUBLECLK) / 2
        && std::abs(event.position.y - lastPress.position.y) <= GetSystemMetrics(SM_CYDOUBLECLK) / 2;
}

// The window's top-level window if that one is disabled, else null.
static HWND DisabledAround(HWND handle)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    const Window* top = window ? &TopLevelOf(*window) : nullptr;
    return top && top->Has(WS_DISABLED) ? top->handle : nullptr;
}

// Before a press: tells the target's parents and may activate its top-level window. False swallows the press.
static bool Announce(const InputEvent& event, const MouseTarget& target, UINT message)
{
    HWND topLevel;
    {
        WindowsLock lock;
        Window* window = Lookup(target.window);
        if (!window)
            return false;
        topLevel = TopLevelOf(*window).handle;
    }
    NotifyParentsOfPress(target.window, event.message, event.position);
    if (target.window == GetActiveWindow())
        return true;
    const LRESULT answer = SendMessageA(target.window, WM_MOUSEACTIVATE, reinterpret_cast<WPARAM>(topLevel),
        MAKELPARAM(target.hit, int(message)));
    if (answer != MA_NOACTIVATE && answer != MA_NOACTIVATEANDEAT)
        Activate(topLevel, WA_CLICKACTIVE);
    return answer != MA_ACTIVATEANDEAT && answer != MA_NOACTIVATEANDEAT;
}

static void NoteButton(const InputEvent& event)
{
    if (event.message == WM_MOUSEMOVE || event.message == WM_MOUSEWHEEL)
        return;
    WindowsLock lock;
    Input().keys[event.detail] = IsPress(event.message) ? keyDown : 0;
}

Fate TakeMouse(const InputEvent& event, MSG* message, const MessageFilter& filter, bool remove)
{
    const MouseTarget target = FindTarget(event);
    if (!target.window) {
        if (target.thread && target.thread != GetCurrentThreadId())
            GiveInput(target.thread, event);
        else
            NoteButton(event);
        return Fate::Gone;
    }
    if (const HWND disabled = target.isCaptured ? nullptr : DisabledAround(target.window)) {
        NoteButton(event);
        if (IsPress(event.message)) {
            MessageBeep(0);
            if (const HWND box = BoxBefore(disabled))
                Activate(box, WA_CLICKACTIVE);
        }
        return Fate::Gone;
    }

    UINT number = event.message;
    const bool isDouble = IsPress(number) && IsDoubleClick(event, target);
    if (isDouble)
        number += WM_LBUTTONDBLCLK - WM_LBUTTONDOWN;
    const bool isInClient = target.hit == HTCLIENT;
    if (!isInClient)
        number += WM_NCMOUSEMOVE - WM_MOUSEMOVE;
    if (!filter.Fits(target.window, number))
        return Fate::Waits;

    POINT position = event.position;
    if (isInClient && event.message != WM_MOUSEWHEEL)
        ScreenToClient(target.window, &position);
    if (remove) {
        ThisThread().lastPosition = event.position; // hooks and procedures called from here may ask
        ThisThread().lastTime = event.time;
        MOUSEHOOKSTRUCT seen = { event.position, target.window, UINT(target.hit) };
        if (RunHooks(WH_MOUSE, HC_ACTION, number, reinterpret_cast<LPARAM>(&seen)))
            return Fate::Gone;
        NoteButton(event);
        if (IsPress(event.message)) {
            {
                WindowsLock lock;
                lastPress = isDouble ? Press {}
                                     : Press { target.window, event.message, event.time, event.position };
            }
            if (!target.isCaptured && !Announce(event, target, number))
                return Fate::Gone;
        }
        if (!target.isCaptured)
            SendMessageA(target.window, WM_SETCURSOR, reinterpret_cast<WPARAM>(target.window),
                MAKELPARAM(target.hit, int(number)));
    }
    const int high = event.message == WM_MOUSEWHEEL ? event.detail : 0;
    *message
        = { target.window, number, isInClient ? MAKEWPARAM(int(HeldButtons()), high) : WPARAM(target.hit),
              MAKELPARAM(position.x, position.y) };
    return Fate::Taken;
}

}
