// What the machine's desktop shows of a window, and the sleep until it has something to tell.
#pragma once

struct SDL_Window;

namespace Layer {

// Whether other windows cover this one whole. A compositing desktop never says so.
void HearOfCovers(SDL_Window* window);
bool IsCovered(SDL_Window* window);

// Until it is presented in its new size, a window that is sized keeps its picture, instead of going black.
void KeepPictureWhenSized(SDL_Window* window);

// Sleeps until the desktop has an event, the file can be read or the time (ms; -1: no limit) is over.
void AwaitEvents(SDL_Window* anyWindow, int file, int longest);

}
