// Device contexts of windows. They follow their window: who keeps one goes on drawing in the right place.
#pragma once

#include "platform/user/window.h"

namespace Layer {

HDC OpenWindowDC(Window& window, bool hasFrame, std::optional<Region> limit = {});
void CloseWindowDCs(Window& window);
HWND WindowOfContext(HDC dc); // null for any other context

// To be called for a top-level window when anything in it was moved, shown, hidden or covered.
void RetargetContexts(Window& topLevel);

}
