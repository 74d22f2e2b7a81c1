// How a test hears, also where the machine has no sound.
#pragma once

#include <string>
#include <vector>

#pragma GCC visibility push(default)

namespace Layer {

// By the layer's clock, the oldest first: files as their callers named them, and "beep".
std::vector<std::string> SoundsPlaying();

}

#pragma GCC visibility pop
