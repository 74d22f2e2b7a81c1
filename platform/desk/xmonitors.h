// The monitors that make up the machine's desktop.
#pragma once

#include <SDL2/SDL_events.h>
#include <vector>

#include "platform/desk/monitor.h"

namespace Layer {

std::vector<Monitor> MonitorsOfMachine(SDL_Window* window); // the main one first

// From now on an event of type SDL_SYSWMEVENT tells that they may have changed.
void HearOfMonitors(SDL_Window* window);

// The next event with what this file's filter has added: SDL 3, which may be behind SDL 2, drops that.
bool TakeEvent(SDL_Event& event);

}
