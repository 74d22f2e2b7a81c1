// What is kept for each thread that has to do with windows.
#pragma once

#include <deque>
#include <optional>
#include <vector>
#include <winuser.h>

#include "platform/user/input.h"

namespace Layer {

struct Window;

struct WindowTimer {
    HWND window;
    UINT_PTR id;
    int64_t period, due; // milliseconds, unlike the layer's own clock
    TIMERPROC procedure;
};

struct WindowThread {
    DWORD id;
    std::optional<int> exitCode; // of a quit that no loop has taken yet
    std::deque<InputEvent> input;
    std::vector<WindowTimer> timers;
    bool mayHavePaint = false;
    POINT lastPosition = {}; // of the mouse, at the message taken last
    DWORD lastTime = 0;
};

// The calling thread's. Its windows, timers and hooks end with the thread.
WindowThread& ThisThread();
// Null for a thread that has ended or never had to do with windows.
WindowThread* FindThread(DWORD thread);

void AnnouncePaint(DWORD thread);

// Which messages a loop asks for: those of a window and all in it, of the numbers from first to last; a null
// window and 0, 0 stand for all.
struct MessageFilter {
    MessageFilter(HWND window, UINT first, UINT last);
    bool Fits(HWND target, UINT message) const; // needs no lock
    bool TakesAll() const { return windows.empty() && !first && !last; }

    UINT first, last;
    std::vector<HWND> windows;
};

// The first timer of this thread that has run out and fits; taking it sets it to its next turn.
bool TakeTimer(MSG* message, const MessageFilter& filter, bool remove);
void ForgetTimers(const Window& window);

void GiveInput(DWORD thread, const InputEvent& event);
void LeaveInput(const WindowThread& thread); // the thread ends: GetKeyState follows what it hasn't taken

}
