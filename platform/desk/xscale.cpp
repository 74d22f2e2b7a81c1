// A file of its own: the X library's names collide with the layer's.
#include "platform/desk/xscale.h"

#include <SDL2/SDL_syswm.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>

constexpr double usualDpi = 96;

// Desktops offer quarters. What lies between comes from measured screens, and isn't worth blurred pixels.
static double NearestQuarter(double scale) { return std::max(std::round(scale * 4) / 4, 1.); }

double Layer::DesktopScale(SDL_Window* window)
{
    SDL_SysWMinfo native;
    SDL_VERSION(&native.version);
    if (!SDL_GetWindowWMInfo(window, &native) || native.subsystem != SDL_SYSWM_X11)
        return 1;
    const char* dpi = XGetDefault(native.info.x11.display, "Xft", "dpi");
    return dpi ? NearestQuarter(atof(dpi) / usualDpi) : 1;
}
