#pragma once

#include "platform/gdi/pixels.h"
#include "platform/gl/drawlist.h"

namespace Layer {

// Draws the list on black, with the machine's OpenGL; false where there is none. From one thread at a time.
bool Paint(const DrawList& list, const Pixels& picture);

}
