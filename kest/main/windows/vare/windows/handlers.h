// What panel windows do with mouse, keys, scroll bars and their child controls.
#pragma once

#include <windows.h>

struct VARE_PANEL;

struct VARE_MOUSEEVENT {
    char source = 0; // 0 left button, 1 right
    char kind = 0; // 0 move, 1 down, 2 up
    short x = 0, y = 0; // in the window
    HWND window = nullptr;
};

// Mouse messages wait here; the panel system takes one each frame.
bool TakeMouseEvent(VARE_MOUSEEVENT* event);
void EmptyMouseQueue();

int IBISqueueMouseMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
int IBISdispatchKey(VARE_PANEL* panel, UINT message, unsigned key);
void IBISonScroll(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
void IBISonCommand(HWND window, WPARAM wParam, LPARAM lParam);
LRESULT IBISonNotify(HWND window, WPARAM wParam, NMHDR* header);
void IBISonMoveSize(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
void IBISkeepAspect(RECT* rect, const RECT& design);
void IBISwheelZoom(int towardsUser); // the panel under the pointer

void IBISdrawListItem(HWND window, WPARAM wParam, const DRAWITEMSTRUCT* item);
void IBISdrawComboItem(HWND window, WPARAM wParam, const DRAWITEMSTRUCT* item);
void IBISmeasureListItem(HWND window, WPARAM wParam, MEASUREITEMSTRUCT* item);
void IBISmeasureComboItem(HWND window, WPARAM wParam, MEASUREITEMSTRUCT* item);

// Raised here, taken and cleared by the frame.
struct WindowSignals {
    bool doubleClick = false, rightButton = false, navigator = false;
    bool dragStarts = false; // the next press on a caption is the program's own
};
extern WindowSignals windowSignals;
