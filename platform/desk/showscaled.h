#pragma once

#include "platform/gdi/surface.h"

struct SDL_Surface;

namespace Layer {

// Fills this part of the target, counted in the target's pixels, with what the scaled surface has there.
void ShowScaled(const Surface& surface, double scale, const RECT& part, SDL_Surface& target);

}
