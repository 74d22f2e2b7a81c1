#pragma once

#include "platform/gdi/surface.h"

struct SDL_Surface;

namespace Layer {

// Copies what a part of the target, counted in its own pixels, shows of the surface.
void ShowScaled(const Surface& surface, double scale, const RECT& part, SDL_Surface& target);

}
