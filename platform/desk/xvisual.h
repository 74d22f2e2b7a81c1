#pragma once

struct SDL_Window;

namespace Layer {

// SDL can't draw with the 30 bits a pixel that some desktops use. Windows that are made from now on have 8
// bits a colour; false where the desktop has no such ones.
bool ChooseUsualColors(SDL_Window* window);

}
