#include "platform/user/keyboard.h"

#include <cctype>

#include "platform/user/activation.h"
#include "platform/user/hooks.h"
#include "platform/user/threads.h"

namespace Layer {

struct KeyCap {
    int key;
    char plain, shifted;
};

// All but the letters and digits, which are their own key codes.
constexpr KeyCap keyCaps[] = {
    { VK_OEM_1, ';', ':' },
    { VK_OEM_PLUS, '=', '+' },
    { VK_OEM_COMMA, ',', '<' },
    { VK_OEM_MINUS, '-', '_' },
    { VK_OEM_PERIOD, '.', '>' },
    { VK_OEM_2, '/', '?' },
    { VK_OEM_3, '`', '~' },
    { VK_OEM_4, '[', '{' },
    { VK_OEM_5, '\\', '|' },
    { VK_OEM_6, ']', '}' },
    { VK_OEM_7, '\'', '"' },
    { VK_SPACE, ' ', ' ' },
    { VK_TAB, '\t', '\t' },
    { VK_RETURN, '\r', '\r' },
    { VK_BACK, '\b', '\b' },
    { VK_ESCAPE, 0x1B, 0x1B },
    { VK_MULTIPLY, '*', '*' },
    { VK_ADD, '+', '+' },
    { VK_SUBTRACT, '-', '-' },
    { VK_DECIMAL, '.', '.' },
    { VK_DIVIDE, '/', '/' },
};

constexpr char shiftedDigits[] = ")!@#$%^&*(";

char CharacterFor(int key, bool shift, bool control, bool capitals)
{
    if (key >= 'A' && key <= 'Z') {
        if (control)
            return char(key - 'A' + 1);
        return char(shift != capitals ? key : tolower(key));
    }
    if (control)
        return 0;
    if (key >= '0' && key <= '9')
        return shift ? shiftedDigits[key - '0'] : char(key);
    if (key >= VK_NUMPAD0 && key <= VK_NUMPAD9)
        return char('0' + key - VK_NUMPAD0);
    for (const KeyCap& cap : keyCaps) {
        if (cap.key == key)
            return shift ? cap.shifted : cap.plain;
    }
    return 0;
}

int KeyFor(char character)
{
    for (int key = 1; key < 256; key++) {
        for (bool shift : { false, true }) {
            if (CharacterFor(key, shift, false, false) == character)
                return key;
        }
    }
    return VK_PACKET;
}

char CharacterOf(const MSG& message)
{
    WindowsLock lock;
    return Input().characters[message.wParam & 0xFF];
}

static bool IsDown(const InputState& input, int key) { return input.keys[key] & keyDown; }

// The lParam of a key's message: repeat count, scan code and flags.
static LPARAM DetailsOf(const InputEvent& event, bool wasDown, bool isAlt)
{
    const bool isUp = event.message == WM_KEYUP;
    const uint32_t details = 1u | uint32_t(event.detail) << 16 | uint32_t(event.isExtended) << 24
        | uint32_t(isAlt) << 29 | uint32_t(wasDown) << 30 | uint32_t(isUp) << 31;
    return LPARAM(details);
}

static char OwnCharacter(const InputState& input, int key)
{
    return CharacterFor(
        key, IsDown(input, VK_SHIFT), IsDown(input, VK_CONTROL), input.keys[VK_CAPITAL] & keyToggled);
}

// On many keyboards the right Alt key, AltGr, only makes other keys type a further character, such as '@'.
static bool IsAltHeld(const InputState& input, const InputEvent& event)
{
    const bool typesOther = event.character && event.character != OwnCharacter(input, event.detail);
    return IsDown(input, VK_MENU) && !IsDown(input, VK_CONTROL) && !typesOther;
}

// A key goes to the window that has the focus when the key is taken, as after Tab. But what was typed before
// another thread's window got the keyboard still goes to the window that had it.
static const Window* TargetOf(const InputEvent& event)
{
    Window* const now = KeyTarget();
    Window* const then = Lookup(event.target);
    const bool isLeft = now && then && then->thread != now->thread && &TopLevelOf(*then) != &TopLevelOf(*now);
    return isLeft ? then : now;
}

Fate TakeKey(const InputEvent& event, MSG* message, const MessageFilter& filter, bool remove)
{
    const int key = event.detail;
    const bool isDown = event.message == WM_KEYDOWN;
    HWND target;
    LPARAM details;
    UINT number = event.message;
    auto note = [&](InputState& input) {
        NoteSwitch(input.keys[key], isDown);
        if (!isDown)
            return;
        input.lastKey = key;
        input.characters[key] = event.character ? event.character : OwnCharacter(input, key);
    };
    {
        WindowsLock lock;
        InputState& input = Input();
        if (!input.HasKeyboard())
            return Fate::Waits; // until the other program gives the keyboard back
        const Window* window = TargetOf(event);
        if (!window) {
            note(input);
            input.lastKey = 0;
            return Fate::Gone;
        }
        target = window->handle;
        if (window->thread != GetCurrentThreadId()) {
            if (key == VK_ESCAPE && input.fetching == GetCurrentThreadId())
                return Fate::Waits;
            GiveInput(window->thread, event);
            return Fate::Gone;
        }
        const bool isAlt = IsAltHeld(input, event);
        if (isAlt || key == VK_MENU || key == VK_F10 || !input.focus)
            number += WM_SYSKEYDOWN - WM_KEYDOWN;
        details = DetailsOf(event, IsDown(input, key), isAlt);
    }
    if (!filter.Fits(target, number))
        return Fate::Waits;
    if (event.isQuiet) { // waits its turn too, else Alt would be released before it is pressed
        WindowsLock lock;
        note(Input());
        Input().lastKey = 0;
        return Fate::Gone;
    }
    if (remove) {
        {
            WindowsLock lock;
            note(Input());
        }
        if (RunHooks(WH_KEYBOARD, HC_ACTION, WPARAM(key), details))
            return Fate::Gone;
    }
    *message = { target, number, WPARAM(key), details };
    return Fate::Taken;
}

}
