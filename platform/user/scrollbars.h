// Scroll bars, those in a window's frame and those that are windows themselves (SB_CTL).
#pragma once

#include "platform/user/window.h"

namespace Layer {

constexpr DWORD verticalStyle = 1; // of a window that is a scroll bar
void DrawScrollBar(HDC dc, const ScrollBarState& state, const RECT& bar, bool isVertical);

// From a press at a point of the desktop to the release: tells the window, or a scroll bar's parent, by
// WM_HSCROLL and WM_VSCROLL.
void TrackScrollBar(HWND window, int bar, POINT point);

}
