// A window that a person moves by its title.
#pragma once

#include <windef.h>

struct SDL_Window;

namespace Layer {

// Lets the desktop drag the window that the mouse has pressed there. SDL hears at once that the button is up.
// False where the desktop doesn't do that, or the button really is up by then.
bool LetDesktopMove(SDL_Window* window, POINT pressed);

}
