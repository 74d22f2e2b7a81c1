// What a window of the class style CS_SEENWHOLE does to the desktop.
#pragma once

#include "platform/user/window.h"

namespace Layer {

bool IsSeenWhole(const Window& window);
void FitDesktop(Window& window); // scales it for a new window
RECT FillDesktop(const Window& window); // scales it instead of the maximized window; returns its frame

}
