// Showing windows without SDL's endless wait for the window manager: one that is only just starting loses
// what it is asked, and some never show a window.
#pragma once

struct SDL_Window;

namespace Layer {

// Asks the desktop to show the window. False when it hasn't for so many milliseconds; SDL hears of it later.
bool IsShownWithin(int patience, SDL_Window* window);

// Minimised, as people may have told the window manager to start the program.
bool IsIcon(SDL_Window* window);

}
