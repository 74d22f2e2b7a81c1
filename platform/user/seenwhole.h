// Windows of the class style CS_SEENWHOLE keep their size: the desktop is scaled until they are seen whole.
#pragma once

#include "platform/user/window.h"

namespace Layer {

bool IsSeenWhole(const Window& window);
void FitDesktop(Window& window); // scales the desktop for a new window
RECT FillDesktop(const Window& window); // the same for a maximized one; returns the window's frame

}
