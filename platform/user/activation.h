// Who has the input: the active window, the focus, the mouse. The whole program shares one state, so that a
// window, its parent on another thread and a box on a third never disagree.
#pragma once

#include "platform/user/window.h"

namespace Layer {

constexpr BYTE keyDown = 0x80, keyToggled = 1; // of keys and mouse buttons, as in GetKeyState's low byte

struct InputState {
    HWND active = nullptr, focus = nullptr, capture = nullptr;
    bool isApplicationActive = false;
    HWND returning = nullptr; // active again after another program, but no control has the keys yet
    POINT cursor = {};
    std::optional<RECT> cursorLimits; // on the desktop
    DWORD fetching = 0; // the thread that downloads: Escape goes there, whoever has the keyboard
    HWND pressed = nullptr; // gets the mouse until all buttons are released, also outside it
    HWND clicked = nullptr; // gets the keys until it has taken the click, which may activate it
    BYTE held[256] = {}; // as of now
    BYTE keys[256] = {}; // as of the message taken last
    int lastKey = 0; // the key pressed last, for Alt and F10: on their own they lead to the menu bar; 0: none
    char characters[256] = {}; // what each key typed last
    HCURSOR pointer = nullptr; // what the mouse looks like; null: nothing
    int pointerHidden = 0; // how often it was hidden, less the showings

    // While this is false, keys wait in the queue.
    bool HasKeyboard() const { return isApplicationActive && active && active != returning; }
};

InputState& Input();

// The window that keys and the wheel go to: the one with the focus, else the active one.
Window* KeyTarget();

// Changes one of held or keys as a press or a release does.
void NoteSwitch(BYTE& state, bool isDown);

// how: WA_ACTIVE or WA_CLICKACTIVE. False when a hook forbids it.
bool Activate(HWND topLevel, UINT how);
void ActivateIfShown(HWND window);
// What a disabled top-level window waits for: the newest modal box that it owns, directly or through other
// windows. Without one, another window's box, such as the lesson editor's question before the trainer ends;
// else the newest window that it owns. Null when none of them can be used.
HWND BoxBefore(HWND waiting);
// The window was an icon until now. What had the keyboard in it before has it again.
void ReturnKeyboard(HWND restored);

// The window was hidden, or is about to end: whatever input it had goes elsewhere.
void LeaveWindow(HWND window);
// The window is no more.
void ForgetInput(HWND window);

}
