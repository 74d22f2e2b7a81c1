// A window that a person moves by its title.
#pragma once

#include <windef.h>

struct SDL_Window;

namespace Layer {

// Lets the desktop drag the window that the mouse has pressed there. SDL is told at once that the button is
// up, for the desktop keeps the release. False where it doesn't drag, or the person has let go already.
bool LetDesktopMove(SDL_Window* window, POINT pressed);

}
