// What the desktop is told of a window.
#pragma once

struct SDL_Window;

namespace Layer {

// The name under which task bars list the window. Without it they take the program file's.
void SetProgramName(SDL_Window* window);

// Marks a window, before it is shown, as a menu: desktops give these a shadow of their own.
void CallMenu(SDL_Window* window);

// Marks a window, before it is shown, as one that leaves the keyboard where it is.
void ShowWithoutFocus(SDL_Window* window);

// Sets the focus past the window manager, for there may be none. SDL 3 would only ask the window manager.
void GiveKeyboard(SDL_Window* window);

}
