// A window that a person moves by its title.
#pragma once

#include <windef.h>

struct SDL_Window;

namespace Layer {

// Leaves the window, which was pressed there, to the desktop: that moves it with the mouse, and SDL hears of
// a release at once. False where the desktop doesn't do that, or the button is up by then.
bool LetDesktopMove(SDL_Window* window, POINT pressed);

}
