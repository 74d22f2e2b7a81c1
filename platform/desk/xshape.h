// Windows that aren't rectangles.
#pragma once

#include <span>
#include <windef.h>

struct SDL_Window;

namespace Layer {

// Only these parts of it show. SDL 3, which may be behind SDL 2, would leave the others black.
void ShowOnly(std::span<const RECT> parts, SDL_Window* window);

}
