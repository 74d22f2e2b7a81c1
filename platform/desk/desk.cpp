#include "platform/desk/desk.h"

#include <cstdlib>
#include <string_view>

#include "platform/desk/screen.h"

namespace Layer {

// LAYER_DESKTOP: "sdl" for the machine's desktop, "none" for one that only pictures show. Without it,
// whatever the machine has.
static bool WantsScreen()
{
    if (const char* wanted = getenv("LAYER_DESKTOP"))
        return std::string_view(wanted) == "sdl";
    return getenv("DISPLAY") || getenv("WAYLAND_DISPLAY");
}

static Screen* TheScreen()
{
    static Screen* screen = WantsScreen() ? Screen::Open() : nullptr;
    return screen;
}

void DesktopChanged()
{
    if (Screen* screen = TheScreen())
        screen->Change();
}

SIZE DesktopSize()
{
    Screen* screen = TheScreen();
    return screen ? screen->size : SIZE { 1280, 1024 };
}

}
