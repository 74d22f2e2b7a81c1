#pragma once

struct SDL_Window;

namespace Layer {

// The name under which task bars list the window, in place of the program file's. Before it is shown.
void SetProgramName(SDL_Window* window);

}
