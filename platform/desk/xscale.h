#pragma once

struct SDL_Window;

namespace Layer {

// How much larger than usual people have set the desktop on which this window lies: 2 for 200 %.
double DesktopScale(SDL_Window* window);

}
