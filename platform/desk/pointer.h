// What the mouse looks like on the machine's desktop.
#pragma once

#include <SDL2/SDL_mouse.h>
#include <windef.h>

namespace Layer {

SDL_Cursor* MakePointer(HCURSOR cursor, double scale);

}
