// What has to be painted.
#pragma once

#include "platform/user/window.h"

namespace Layer {

struct MessageFilter;

// area: in surface coordinates. flags: RDW_ERASE, RDW_FRAME, RDW_ALLCHILDREN; others are ignored.
void Invalidate(Window& window, const Region& area, UINT flags);

// The next window of a thread to be painted: parents before children, and the lowest of siblings first.
HWND NextToPaint(DWORD thread, const MessageFilter& filter);

// Draws the frame when only that is due. False when the window needs a WM_PAINT.
bool DrawFrameOnly(HWND window);

// Gives a program's region handle new content. False for a handle that is no region.
bool StoreRegion(HRGN handle, const Region& region);

}
