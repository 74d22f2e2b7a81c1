// Mouse messages on their way to the panels.
#pragma once

#include <windows.h>

enum MouseKind : char { mouseMoved, mousePressed, mouseReleased };
enum MouseSource : char { leftButton, rightButton };

struct VARE_MOUSEEVENT {
    MouseSource source = leftButton;
    MouseKind kind = mouseMoved;
    short x = 0, y = 0; // in the window
    HWND window = nullptr;
};

// A press on a child window counts as one on its panel too, but left of it, where no hotspot is. Lists and
// entries, unlike the glass of a display, take it for themselves. No real place has these numbers.
constexpr LPARAM pressOnControl = -1, pressOnGlass = -2;

int IBISqueueMouseMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam); // whether it was taken
bool TakeMouseEvent(VARE_MOUSEEVENT* event); // one each frame
bool IsPressWaiting();
bool IsClickWaiting(); // its press, its release or what the panels have made of them
void EmptyMouseQueue();

void IBISwheelZoom(int towardsUser); // the panel under the pointer

inline POINT PointOf(LPARAM lParam) { return { short(LOWORD(lParam)), short(HIWORD(lParam)) }; }

// Raised by the messages, taken and cleared by the frame.
struct WindowSignals {
    bool doubleClick = false, rightButton = false, navigator = false;
    bool dragStarts = false; // the next press on a caption is the program's own
};
extern WindowSignals windowSignals;
