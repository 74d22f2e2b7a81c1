// The bytes of the flight display's texture and font files.
#pragma once

#include "tools/displayart/canvas.h"

std::string TextureFile(const Canvas& canvas);
std::string FontFile(const Canvas& canvas);
