#include "platform/desk/xscale.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "platform/desk/xnative.h"

constexpr double usualDpi = 96;

// Desktops offer quarters. What lies between comes from measured screens, and isn't worth blurred pixels.
static double NearestQuarter(double scale) { return std::max(std::round(scale * 4) / 4, 1.); }

double Layer::DesktopScale(SDL_Window* window)
{
    const NativeWindow native(window);
    const char* dpi = native.display ? XGetDefault(native.display, "Xft", "dpi") : nullptr;
    return dpi ? NearestQuarter(atof(dpi) / usualDpi) : 1;
}
