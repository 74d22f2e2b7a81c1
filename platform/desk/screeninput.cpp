// What a person does at the machine goes into the program's own input.
#include <algorithm>
#include <utility>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/desk/keys.h"
#include "platform/desk/screen.h"
#include "platform/desk/xname.h"
#include "platform/desk/xplace.h"
#include "platform/sync/queue.h"
#include "platform/user/activation.h"
#include "platform/user/arrange.h"
#include "platform/user/input.h"
#include "platform/user/places.h"

namespace Layer {

static int KeyOfButton(uint8_t button)
{
    switch (button) {
    case SDL_BUTTON_LEFT:
        return VK_LBUTTON;
    case SDL_BUTTON_RIGHT:
        return VK_RBUTTON;
    case SDL_BUTTON_MIDDLE:
        return VK_MBUTTON;
    }
    return 0;
}

// While a window moves, places relative to it are unsure, so the pointer's place on the desktop counts. That
// may be further on by now, so a button counts at the place in its event.
void Screen::FollowMouse() { MoveMouseTo(PlaceOfPointer(hidden)); }

void Screen::MoveMouseTo(POINT place)
{
    const POINT pixel = CurrentZoom().PixelAt(place);
    MoveMouse(pixel.x, pixel.y);
}

// Activates the program before a click on it chooses who gets the keys. Without a window manager nobody else
// raises the window or gives it the keyboard.
void Screen::Return(const ScreenWindow& window)
{
    if (window.window != SDL_GetKeyboardFocus())
        Raise(window.shown.handle);
    ApplicationActivated(window.shown.handle);
}

void Screen::HandleButton(const SDL_MouseButtonEvent& event)
{
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    const unsigned button = event.which == SDL_TOUCH_MOUSEID ? 0 : SDL_BUTTON(event.button);
    heldButtons = isDown ? heldButtons | button : heldButtons & ~button;
    isRearranged = false;
    const ScreenWindow* window = Find(event.windowID);
    if (isDown && window)
        MoveMouseTo({ window->Place().x + event.x, window->Place().y + event.y });
    else if (!isDown && event.which != SDL_TOUCH_MOUSEID)
        MoveMouseTo({ event.x, event.y }); // on the machine's desktop
    else
        FollowMouse();
    if (isDown && window) {
        isLeft = false;
        FollowRaise(*window);
        BringBoxForward(*window);
        if (!GetActiveWindow() && window->TakesFocus())
            Return(*window);
    }
    if (int key = KeyOfButton(event.button))
        PressButton(key, isDown);
}

// Once another program has taken the keyboard, it may be the one that hears how a button is let go.
void Screen::FollowButtons()
{
    if (heldButtons != 0 && (mayHaveFocus || !SDL_GetKeyboardFocus()))
        heldButtons = TellReleases(hidden, heldButtons);
    // A press on the desktop or on its panel may take no keyboard. It closes an open menu all the same.
    const bool isDragging = heldButtons != 0 || GetAsyncKeyState(VK_LBUTTON) < 0; // by touch only the latter
    if (!isDragging && !SDL_GetMouseFocus() && GetCapture() && IsButtonHeld(hidden))
        ReleaseCapture();
}

// Each mouse move asks the X server for the pointer's place; over a network that takes longer than the next
// move needs to arrive.
static bool HasMovedOn()
{
    SDL_Event next;
    return SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1
        && next.type == SDL_MOUSEMOTION;
}

void Screen::Handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_MOUSEMOTION:
        if (HasMovedOn())
            return;
        FollowMouse();
        if (const ScreenWindow* window = event.motion.state ? nullptr : Find(event.motion.windowID);
            window && IsUnexpected(*window))
            FollowRaise(*window);
        return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return HandleButton(event.button);
    case SDL_MOUSEWHEEL:
        if (const int turn = int(event.wheel.preciseY * WHEEL_DELTA)) // 0 when scrolled sideways
            TurnWheel(turn);
        return;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        FollowFocus(); // after the machine has hung, the focus may have come just before the key
        return HandleKey(event.key);
    case SDL_TEXTINPUT: // without SDL_KEYDOWN: from a dead key, an input method or a key unknown to SDL
        for (char character : FromUtf8(event.text.text)) {
            PressKeyFor(VK_PACKET, true, character);
            PressKeyFor(VK_PACKET, false, character);
        }
        return;
    case SDL_WINDOWEVENT:
        return HandleWindow(event.window);
    case SDL_SYSWMEVENT:
        return FollowMonitors();
    case SDL_QUIT:
        Lose();
    }
}

// The character that the keyboard's layout gives a key comes as an event of its own, before any other key.
static char TakeCharacter()
{
    SDL_Event next;
    if (SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_KEYDOWN, SDL_TEXTINPUT) != 1
        || next.type != SDL_TEXTINPUT)
        return 0;
    SDL_PeepEvents(&next, 1, SDL_GETEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT);
    return FromUtf8(next.text.text)[0];
}

// With Ctrl a key is a command and types nothing, unless AltGr is held. On some layouts the left Alt key
// types characters too; where the code page lacks the character ('?'), the key is a command.
static bool IsCommand(unsigned modifiers, char typed)
{
    return (modifiers & KMOD_CTRL && !(modifiers & (KMOD_RALT | KMOD_MODE)))
        || (modifiers & KMOD_LALT && typed == '?');
}

constexpr std::pair<SDL_Scancode, unsigned> modifierKeys[] = {
    { SDL_SCANCODE_LALT, KMOD_LALT },
    { SDL_SCANCODE_LCTRL, KMOD_LCTRL },
    { SDL_SCANCODE_RCTRL, KMOD_RCTRL },
    { SDL_SCANCODE_LSHIFT, KMOD_LSHIFT },
    { SDL_SCANCODE_RSHIFT, KMOD_RSHIFT },
};

// The release of a modifier key may have gone unreported.
void Screen::LetGoOfModifiers(const SDL_Keysym& now)
{
    for (const auto& [place, modifier] : modifierKeys) {
        if (heldKeys[place] && place != now.scancode && !(now.mod & modifier))
            NoteKey(std::exchange(heldKeys[place], 0), false);
    }
}

void Screen::HandleKey(const SDL_KeyboardEvent& event)
{
    LetGoOfModifiers(event.keysym);
    const bool isDown = event.type == SDL_KEYDOWN;
    const char typed = isDown ? TakeCharacter() : '\0';
    const char character = IsCommand(event.keysym.mod, typed) ? '\0' : typed;
    // Num Lock or the keyboard's layout may have changed since the press.
    int& held = heldKeys[event.keysym.scancode];
    const bool isNew = isDown && !held;
    const int key = isNew || (isDown && !event.repeat) ? KeyOfSdl(event.keysym) : held;
    held = isDown ? key : 0;
    // xmonitors.cpp marks as repeated what nobody pressed or released: the focus came while the key was held,
    // or went while Alt was held, whose release would open a menu.
    if (event.repeat && !typed && (isNew || (!isDown && (key == VK_LMENU || key == VK_RMENU))))
        NoteKey(key, isDown);
    else if (key || character)
        PressKeyFor(key, isDown, character);
}

void Screen::HandleWindow(const SDL_WindowEvent& event)
{
    ScreenWindow* window = Find(event.windowID);
    if (!window)
        return;
    const ShownWindow& shown = window->shown;
    switch (event.event) {
    case SDL_WINDOWEVENT_SHOWN:
        if (!window->HasArrived())
            return;
        NoteRaised(*window);
        if (shown.handle == active)
            BringForward(*window);
        return;
    case SDL_WINDOWEVENT_EXPOSED:
        return window->Damage();
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        lastFocus = shown.handle;
        [[fallthrough]];
    case SDL_WINDOWEVENT_FOCUS_LOST:
        mayHaveFocus = true;
        return;
    case SDL_WINDOWEVENT_LEAVE:
        mayHaveFocus |= !window->TakesFocus() && !SDL_GetKeyboardFocus();
        return;
    case SDL_WINDOWEVENT_CLOSE:
        PostMessageA(shown.handle, WM_CLOSE, 0, 0);
        return;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
        return window->Restore();
    case SDL_WINDOWEVENT_MOVED:
        window->Follow();
        if (isRearranged && HasLostPlace(*window)) // it may lie across two monitors, or show just an edge
            window->StayWithinReach();
        return;
    }
}

// Whether a change of focus only answers the program's own request: then nothing follows from it, unless the
// program has lost its active window since. Until the answer comes, perhaps no window has the focus.
bool Screen::IsOwnWish(const ScreenWindow* focus)
{
    const HWND had = std::exchange(lastFocus, nullptr); // it may have lost the focus again at once
    const auto answered = std::ranges::find(awaited, focus ? focus->shown.handle : had);
    const bool isAnswer = answered != awaited.end();
    if (isAnswer || focus)
        awaited.erase(awaited.begin(), isAnswer ? answered + 1 : answered);
    return focus ? isAnswer && GetActiveWindow() : !awaited.empty();
}

// Where the focus strictly follows the mouse, no window has it over a menu or a list: these mustn't close.
bool Screen::IsOverPopUp()
{
    SDL_Window* pointed = SDL_GetMouseFocus();
    const ScreenWindow* window = pointed ? Find(SDL_GetWindowID(pointed)) : nullptr;
    return window && !window->TakesFocus();
}

// Between two windows of the program nobody has the focus for a moment: only the end counts.
void Screen::FollowFocus()
{
    if (!std::exchange(mayHaveFocus, false))
        return;
    SDL_Window* focus = SDL_GetKeyboardFocus();
    const ScreenWindow* window = focus ? Find(SDL_GetWindowID(focus)) : nullptr;
    if (IsOwnWish(window))
        return;
    if (!window) {
        if (!IsOverPopUp()) {
            // A program without a window can't be left, and may open the next one.
            isLeft |= std::ranges::any_of(windows, [](const auto& one) { return one->TakesFocus(); });
            active = nullptr;
            ApplicationDeactivated();
        }
        return;
    }
    isLeft = false;
    if (!window->TakesFocus()) { // without a window manager a menu may get the focus
        if (const ScreenWindow* real = Find(active))
            GiveKeyboard(real->window);
        return;
    }
    active = window->shown.handle;
    FollowRaise(*window);
    if (IsWindowEnabled(active))
        ApplicationActivated(active);
    else
        BringBoxForward(*window);
}

// Whether another window lies under the mouse by the program's own z-order
bool Screen::IsUnexpected(const ScreenWindow& underMouse)
{
    WindowsLock lock;
    Window* window = WindowAt(Input().cursor);
    return window && TopLevelOf(*window).handle != underMouse.shown.handle;
}

// Where the desktop has raised a window by itself, the program follows, unless a box disables the window.
void Screen::FollowRaise(const ScreenWindow& window)
{
    const auto above = std::ranges::find(windows, &window, &std::unique_ptr<ScreenWindow>::get) + 1;
    const bool isRaised = std::any_of(
        above, windows.end(), [&](const auto& other) { return IsAbove(window.window, other->window); });
    if (!isRaised || !IsWindowEnabled(window.shown.handle))
        return;
    NoteRaised(window);
    Raise(window.shown.handle);
}

// The desktop has raised this window: those that belong above it have to be raised again.
void Screen::NoteRaised(const ScreenWindow& window)
{
    auto raised = std::ranges::find(windows, &window, &std::unique_ptr<ScreenWindow>::get);
    std::rotate(raised, raised + 1, windows.end());
    Change();
}

// A window that waits for a modal box takes neither clicks nor keys: the box comes to the front in its place.
// Where the box is another window's, the active window stays in front.
void Screen::BringBoxForward(const ScreenWindow& window)
{
    const HWND handle = window.shown.handle, front = GetActiveWindow();
    if (IsWindowEnabled(handle))
        return;
    HWND next = BoxBefore(handle);
    if (!next && IsWindowEnabled(front))
        next = front;
    for (const auto& other : windows) { // coming back from another program, there is no active window
        if (!next && !IsWindowEnabled(other->shown.handle))
            next = BoxBefore(other->shown.handle);
    }
    if (!next)
        next = handle;
    active = handle;
    NoteRaised(window);
    Raise(next);
    ApplicationActivated(next);
}

}
