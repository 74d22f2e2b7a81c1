// Where the machine's desktop really shows a window, whatever it was asked for.
#pragma once

#include <windef.h>

struct SDL_Window;

namespace Layer {

// In the desktop's z-order. False also where the desktop doesn't tell.
bool IsAbove(SDL_Window* upper, SDL_Window* lower);

// Puts the window just above the lower one, and no higher: raising it would also ask for the keyboard.
void PutAbove(SDL_Window* lower, SDL_Window* window);

POINT PlaceOf(SDL_Window* window);

// SDL notices only what the mouse does, not another program that moves the pointer.
POINT PlaceOfPointer(SDL_Window* anyWindow);

// Tells SDL which of these buttons are up by now, and answers which are still held. Without having heard of a
// release it would pass over the next press.
unsigned TellReleases(SDL_Window* anyWindow, unsigned held);

bool IsButtonHeld(SDL_Window* anyWindow); // also in another program's window

}
