// The monitors that make up the machine's desktop.
#pragma once

#include <SDL2/SDL_events.h>
#include <vector>

#include "platform/desk/monitor.h"

namespace Layer {

std::vector<Monitor> MonitorsOfMachine(SDL_Window* window); // the main one first

// From now on an event of type SDL_SYSWMEVENT tells that they may have changed.
void HearOfMonitors(SDL_Window* window);

// With what the filter has written into it. SDL 3, which may be behind SDL 2, forgets that.
bool TakeEvent(SDL_Event& event);

}
