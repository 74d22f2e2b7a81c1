// What surrounds a client area: borders, caption, the window's own scroll bars.
#pragma once

#include "platform/user/window.h"

namespace Layer {

// Counted from the frame's corner; empty where the window has none.
struct FrameParts {
    RECT caption, close, maximize, minimize, menu;
    RECT bars[2]; // SB_HORZ, SB_VERT
    RECT corner; // between the bars
};

FrameParts PartsOf(const Window& window);

// A hit code for a point of the desktop.
int HitCode(const Window& window, POINT point);

void DrawFrame(HWND window);

// What a press on a part of the frame starts.
void PressFrame(HWND window, int hit, POINT point);

// Lets the mouse move or size the window: hit is HTCAPTION or one of the borders.
void RunMoveSize(HWND window, int hit, POINT start);

}
