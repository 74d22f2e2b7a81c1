// SDL waits for a window manager's answer for as long as it takes. One that is only just starting loses what
// it is asked, and some never show a window.
#pragma once

struct SDL_Window;

namespace Layer {

// Asks the desktop to show the window. False when it hasn't for so many milliseconds; SDL hears of it later.
bool IsShownWithin(int patience, SDL_Window* window);

// Somebody wants to begin with it in the task bar.
bool IsIcon(SDL_Window* window);

}
