// Where input from outside enters, besides the calls of <layertest.h>: keys with the character that the
// desktop's keyboard gives them, and the focus of the whole program.
#pragma once

#include <layertest.h>
#include <winuser.h>

#pragma GCC visibility push(default)

namespace Layer {

// character: 0 lets the layer find it as an American keyboard would.
void PressKeyFor(int key, bool down, char character);
void NoteKey(int key, bool down); // without telling any window

// The desktop gave the focus to one of the program's windows, or took it away. The order of the windows
// stays: the focus may only have followed the pointer.
void ApplicationActivated(HWND topLevel);
void ApplicationDeactivated();

}

#pragma GCC visibility pop

namespace Layer {

struct MessageFilter;

struct InputEvent {
    UINT message; // WM_MOUSEMOVE, a button's message, WM_MOUSEWHEEL, WM_KEYDOWN or WM_KEYUP
    int detail; // the button or key, the turn of the wheel
    POINT position; // on the desktop
    DWORD time;
    char character;
    bool isQuiet; // a key that no window is told of
    bool isExtended; // a key that keyboards have twice: the right one, or the one beside the number block
    HWND target; // the window that it was meant for when it came
};

bool IsPress(UINT message); // of a mouse button
DWORD HeldButtons(); // as MK_ flags, with Shift and Ctrl

// Turns the next input that passes the filter into a message. Input that a hook or a window takes for itself
// is dropped on the way.
bool TakeInput(MSG* message, const MessageFilter& filter, bool remove);

// Takes the presses of a key since a tick count out of the calling thread's input. False when there are none.
bool TakeBackKey(int key, DWORD since);

// What became of one event: the message is made, the event waits for another loop, or it is used up.
enum class Fate { Taken, Waits, Gone };
Fate TakeMouse(const InputEvent& event, MSG* message, const MessageFilter& filter, bool remove);
Fate TakeKey(const InputEvent& event, MSG* message, const MessageFilter& filter, bool remove);

}
