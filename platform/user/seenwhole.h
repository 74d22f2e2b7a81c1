// What a window of the class style CS_SEENWHOLE does to the desktop.
#pragma once

#include "platform/user/window.h"

namespace Layer {

bool IsSeenWhole(const Window& window);
void FitDesktop(Window& window); // when the window is created
RECT FillDesktop(const Window& window); // its frame when maximized: as large as usual, in the middle

}
