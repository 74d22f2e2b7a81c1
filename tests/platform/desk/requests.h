#pragma once

struct SDL_Window;

// How often its program has asked the X server for something so far.
unsigned long RequestsOf(SDL_Window* window);
