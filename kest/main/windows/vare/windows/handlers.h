// What panel windows do with mouse, keys, scroll bars and their child controls.
#pragma once

#include <windows.h>

struct VARE_PANEL;

enum MouseKind : char { mouseMoved, mousePressed, mouseReleased };
enum MouseSource : char { leftButton, rightButton };

struct VARE_MOUSEEVENT {
    MouseSource source = leftButton;
    MouseKind kind = mouseMoved;
    short x = 0, y = 0; // in the window
    HWND window = nullptr;
};

// Mouse messages wait here; the panel system takes one each frame.
bool TakeMouseEvent(VARE_MOUSEEVENT* event);
void EmptyMouseQueue();
int IBISqueueMouseMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam); // whether it was taken

inline POINT PointOf(LPARAM lParam) { return { short(LOWORD(lParam)), short(HIWORD(lParam)) }; }

int IBISdispatchKey(VARE_PANEL* panel, UINT message, unsigned key);
void IBISonScroll(HWND window, UINT message, WPARAM wParam);
void IBISonCommand(HWND window, WPARAM wParam, LPARAM lParam);
void IBISonMoveSize(HWND window, UINT message, WPARAM wParam);
void IBISkeepAspect(RECT* rect, const RECT& design);
void IBISwheelZoom(int towardsUser); // the panel under the pointer

// An item of a list or combo box whose looks are the panel's or the program's.
void DrawControlItem(VARE_PANEL* panel, const DRAWITEMSTRUCT& item);

// Raised here, taken and cleared by the frame.
struct WindowSignals {
    bool doubleClick = false, rightButton = false, navigator = false;
    bool dragStarts = false; // the next press on a caption is the program's own
};
extern WindowSignals windowSignals;
