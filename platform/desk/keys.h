// The keys that a keyboard has: what the program calls them, a test's name for them, and SDL's.
#pragma once

#include <SDL2/SDL_keyboard.h>
#include <string_view>

namespace Layer {

int KeyNamed(std::string_view name); // "F4", "Return", "a"; in any case, 0 for no key
int KeyOfSdl(const SDL_Keysym& pressed); // 0 for a key that programs don't know

}
