#include "platform/user/activation.h"

#include <algorithm>
#include <utility>

#include "platform/sync/queue.h"
#include "platform/user/arrange.h"
#include "platform/user/dialog.h"
#include "platform/user/hooks.h"
#include "platform/user/hotkeys.h"
#include "platform/user/input.h"

namespace Layer {

InputState& Input()
{
    static InputState& input = *new InputState;
    return input;
}

Window* KeyTarget()
{
    const HWND target = Input().focus ? Input().focus : Input().active;
    return target ? Lookup(target) : nullptr;
}

void NoteSwitch(BYTE& state, bool isDown)
{
    if (isDown && !(state & keyDown))
        state ^= keyToggled;
    state = BYTE((state & keyToggled) | (isDown ? keyDown : 0));
}

static void TellApplication(bool isActive)
{
    {
        WindowsLock lock;
        if (std::exchange(Input().isApplicationActive, isActive) == isActive)
            return;
    }
    for (HWND window : TopLevels())
        SendNotifyMessageA(window, WM_ACTIVATEAPP, isActive, 0);
}

static void Deactivate(HWND old, HWND next)
{
    if (!old)
        return;
    SendNotifyMessageA(old, WM_NCACTIVATE, FALSE, 0);
    SendNotifyMessageA(old, WM_ACTIVATE, WA_INACTIVE, reinterpret_cast<LPARAM>(next));
}

// When a window stops being active and has the focus itself, no control in it gets the focus back later.
static HWND ExchangeActive(HWND next)
{
    const HWND old = std::exchange(Input().active, next);
    if (Window* left = old && old == Input().focus ? Lookup(old) : nullptr)
        left->lastFocus = nullptr;
    return old;
}

// Messages about input go to windows of other threads without waiting: they may be busy for long.
static bool Activate(HWND topLevel, UINT how, bool raises)
{
    HWND old;
    bool isOwn;
    {
        WindowsLock lock;
        const Window* window = Lookup(topLevel);
        old = Input().active;
        if (!window || !window->IsTopLevel())
            return false;
        if (old == topLevel)
            return true;
        isOwn = window->thread == GetCurrentThreadId();
    }
    CBTACTIVATESTRUCT seen = { how == WA_CLICKACTIVE, old };
    if (isOwn
        && RunHooks(
            WH_CBT, HCBT_ACTIVATE, reinterpret_cast<WPARAM>(topLevel), reinterpret_cast<LPARAM>(&seen)))
        return false;
    {
        WindowsLock lock;
        if (!Lookup(topLevel))
            return false;
        old = ExchangeActive(topLevel);
    }
    Deactivate(old, topLevel);
    TellApplication(true);
    if (raises)
        Raise(topLevel);
    SendNotifyMessageA(topLevel, WM_NCACTIVATE, TRUE, 0);
    SendNotifyMessageA(topLevel, WM_ACTIVATE, how, reinterpret_cast<LPARAM>(old));
    return true;
}

bool Activate(HWND topLevel, UINT how) { return Activate(topLevel, how, true); }

void ActivateIfShown(HWND handle)
{
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (!window || !window->IsTopLevel() || window->IsChild() || !IsShown(*window))
            return;
    }
    Activate(handle, WA_ACTIVE);
}

static bool IsOwnedBy(HWND owner, const Window* window)
{
    while (window && window->owner != owner)
        window = window->owner ? Lookup(window->owner) : nullptr;
    return window != nullptr;
}

HWND BoxBefore(HWND waiting)
{
    WindowsLock lock;
    std::pair<int, HWND> best;
    for (const Window* window : Desktop().children) {
        const bool isUsable = IsShown(*window) && !window->Has(WS_DISABLED)
            && !IsPopUp(window->style, window->exStyle) && !(window->exStyle & WS_EX_NOACTIVATE);
        const int rank = (IsBox(window->handle) ? 2 : 0) + (IsOwnedBy(waiting, window) ? 1 : 0);
        if (isUsable && rank > 0)
            best = std::max(best, { rank, window->handle });
    }
    return best.second;
}

// The window that takes over from a top-level one: its owner, or the uppermost that is left.
static HWND Successor(const Window& window)
{
    auto isFit = [&](const Window* other) {
        return other && other != &window && IsShown(*other) && !other->Has(WS_DISABLED) && !other->isDestroyed
            && !IsPopUp(other->style, other->exStyle);
    };
    const Window* owner = window.owner ? Lookup(window.owner) : nullptr;
    if (isFit(owner))
        return owner->handle;
    const auto& others = Desktop().children;
    auto next = std::ranges::find_if(others, isFit);
    return next == others.end() ? nullptr : (*next)->handle;
}

static bool IsInside(HWND outer, HWND window)
{
    WindowsLock lock;
    const Window* found = outer && window ? Lookup(outer) : nullptr;
    return found && IsWithin(*found, Lookup(window));
}

void LeaveWindow(HWND handle)
{
    bool wasActive;
    HWND next;
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (!window)
            return;
        wasActive = Input().active == handle;
        next = wasActive ? Successor(*window) : window->IsTopLevel() ? nullptr : window->parent->handle;
    }
    if (IsInside(handle, GetCapture()))
        ReleaseCapture();
    if (wasActive && !(next && Activate(next, WA_ACTIVE)))
        ApplicationDeactivated();
    else if (IsInside(handle, GetFocus()))
        SetFocus(next);
}

void ForgetInput(HWND window)
{
    ForgetHotKeys(window);
    InputState& input = Input();
    for (HWND* holder :
        { &input.active, &input.returning, &input.focus, &input.capture, &input.pressed, &input.clicked }) {
        if (*holder == window)
            *holder = nullptr;
    }
}

static HWND LastFocusIn(HWND topLevel)
{
    WindowsLock lock;
    const Window* window = Lookup(topLevel);
    return window ? window->lastFocus : nullptr;
}

// Keys that had to wait are handled now, also those typed before the other program took the keyboard.
static void LetKeysCount()
{
    WindowsLock lock;
    Input().returning = nullptr;
    if (const Window* target = KeyTarget())
        WakeForNews(target->thread, QS_KEY);
}

// When the window itself has the focus after its activation, the control that had it last gets it back. That
// is decided on the window's thread, after the activation's messages: by then their handlers, or the click
// that has brought the user back, may have chosen another control.
static void GiveFocusBack(HWND topLevel)
{
    TellThread(GetWindowThreadProcessId(topLevel, nullptr), [topLevel] {
        const HWND last = LastFocusIn(topLevel);
        if (GetFocus() == topLevel && IsChild(topLevel, last) && IsWindowVisible(last))
            SetFocus(last);
        LetKeysCount();
    });
}

void ReturnKeyboard(HWND restored)
{
    if (GetActiveWindow() != restored)
        return;
    if (!GetFocus()) // it became active as an icon, which has no use for the keyboard
        SetFocus(restored);
    GiveFocusBack(restored);
}

void ApplicationActivated(HWND topLevel)
{
    {
        WindowsLock lock;
        if (!Input().isApplicationActive)
            Input().returning = topLevel;
    }
    Activate(topLevel, WA_ACTIVE, false);
    GiveFocusBack(topLevel);
}

void ApplicationDeactivated()
{
    HWND old;
    {
        WindowsLock lock;
        old = ExchangeActive(nullptr);
    }
    ClipCursor(nullptr); // the mouse is another program's now
    SetFocus(nullptr);
    Deactivate(old, nullptr);
    TellApplication(false);
}

}

using namespace Layer;

HWND GetFocus()
{
    WindowsLock lock;
    return Input().focus;
}

static bool IsDisabled(const Window& window)
{
    for (const Window* at = &window; at; at = at->parent) {
        if (at->Has(WS_DISABLED))
            return true;
    }
    return false;
}

HWND SetFocus(HWND handle)
{
    HWND old, topLevel = nullptr;
    {
        WindowsLock lock;
        old = Input().focus;
        if (handle == old)
            return old;
        if (handle) {
            Window* window = Lookup(handle);
            if (!window || !window->parent || IsDisabled(*window))
                return nullptr;
            topLevel = TopLevelOf(*window).handle;
        }
    }
    if (RunHooks(WH_CBT, HCBT_SETFOCUS, reinterpret_cast<WPARAM>(handle), reinterpret_cast<LPARAM>(old)))
        return nullptr;
    if (topLevel && !Activate(topLevel, WA_ACTIVE))
        return nullptr;
    {
        WindowsLock lock;
        if (handle && !Lookup(handle))
            return nullptr;
        if (handle && handle != topLevel) {
            NoteFocus(topLevel, handle);
            Input().returning = nullptr;
            Lookup(topLevel)->lastFocus = handle;
        }
        if (handle && IsDisabled(*Lookup(handle))) // by a handler of the activation
            return nullptr;
        const HWND latest = std::exchange(Input().focus, handle);
        if (latest == handle)
            return old;
        old = latest;
    }
    if (old)
        SendNotifyMessageA(old, WM_KILLFOCUS, reinterpret_cast<WPARAM>(handle), 0);
    if (handle && GetFocus() == handle)
        SendNotifyMessageA(handle, WM_SETFOCUS, reinterpret_cast<WPARAM>(old), 0);
    return old;
}

HWND GetActiveWindow()
{
    WindowsLock lock;
    return Input().active;
}

HWND SetActiveWindow(HWND window)
{
    const HWND old = GetActiveWindow();
    return Activate(window, WA_ACTIVE) ? old : nullptr;
}

HWND GetForegroundWindow()
{
    WindowsLock lock;
    return Input().HasKeyboard() ? Input().active : nullptr;
}

BOOL SetForegroundWindow(HWND window) { return Activate(window, WA_ACTIVE); }

HWND GetCapture()
{
    WindowsLock lock;
    return Input().capture;
}

HWND SetCapture(HWND window)
{
    HWND old;
    {
        WindowsLock lock;
        if (window && !Lookup(window))
            return nullptr;
        old = std::exchange(Input().capture, window);
    }
    if (old && old != window)
        SendNotifyMessageA(old, WM_CAPTURECHANGED, 0, reinterpret_cast<LPARAM>(window));
    return old;
}

BOOL ReleaseCapture()
{
    SetCapture(nullptr);
    return TRUE;
}

static bool IsButton(HWND control) { return SendMessageA(control, WM_GETDLGCODE, 0, 0) & DLGC_BUTTON; }

// The next control; but for a button the nearest before it that isn't one, mostly the list that the buttons
// work on, so that pressing Space once too often presses no other button.
static HWND HeirOfFocus(HWND dialog, HWND disabled)
{
    const bool backwards = IsButton(disabled);
    const HWND nearest = NextTabStop(dialog, disabled, backwards);
    HWND heir = nearest;
    while (backwards && heir && IsButton(heir)) {
        heir = NextTabStop(dialog, heir, true);
        if (heir == nearest) // there are only buttons
            break;
    }
    return heir;
}

// In a dialog another control gets the focus, or Tab would lead nowhere.
static void TakeFocusFrom(HWND disabled, HWND topLevel)
{
    const bool isInDialog = disabled != topLevel && IsDialog(topLevel);
    if (const HWND heir = isInDialog ? HeirOfFocus(topLevel, disabled) : nullptr)
        FocusControl(topLevel, heir);
    else
        SetFocus(nullptr);
}

BOOL EnableWindow(HWND handle, BOOL enable)
{
    bool wasDisabled, hadFocus;
    HWND topLevel;
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return FALSE;
        topLevel = TopLevelOf(*window).handle;
        wasDisabled = window->Has(WS_DISABLED);
        window->style = enable ? window->style & ~WS_DISABLED : window->style | WS_DISABLED;
        hadFocus = Input().focus == handle;
    }
    if (wasDisabled == !enable)
        return wasDisabled;
    if (!enable && hadFocus)
        TakeFocusFrom(handle, topLevel);
    if (!enable && GetCapture() == handle)
        ReleaseCapture();
    SendNotifyMessageA(handle, WM_ENABLE, enable, 0);
    return wasDisabled;
}
