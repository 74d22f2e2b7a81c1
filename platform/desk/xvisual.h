#pragma once

struct SDL_Window;

namespace Layer {

// SDL can't draw with the 30 bits a pixel that some desktops use. Windows that are made from now on have 8
// bits a colour; false where the desktop has no such ones.
bool ChooseUsualColors(SDL_Window* window);

// SDL makes a colour table for each window, of 14 KB on the server, and leaves it there.
void DestroyWithColors(SDL_Window* window);

}
