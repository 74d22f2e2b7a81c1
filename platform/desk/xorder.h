// Which of two windows the machine's desktop shows above the other.
#pragma once

struct SDL_Window;

namespace Layer {

// False also where the desktop doesn't tell.
bool IsAbove(SDL_Window* upper, SDL_Window* lower);

}
