// The bytes of the display's files.
#pragma once

#include "tools/displayart/canvas.h"

std::string TextureFile(const Canvas& canvas);
std::string FontFile(const Canvas& canvas);
