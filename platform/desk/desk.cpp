#include "platform/desk/desk.h"

#include <cstdio>
#include <cstdlib>
#include <layertest.h>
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

bool HasScreen() { return TheScreen() != nullptr; }

void DesktopChanged()
{
    if (Screen* screen = TheScreen())
        screen->Change();
}

// LAYER_SCREEN: the size of a desktop that only pictures show, such as "1920x1080".
static SIZE PictureSize()
{
    SIZE size { 1280, 1024 };
    const char* wanted = getenv("LAYER_SCREEN");
    if (wanted && sscanf(wanted, "%dx%d", &size.cx, &size.cy) != 2)
        fprintf(stderr, "LAYER_SCREEN is not a size like 1280x1024: %s\n", wanted);
    return size;
}

void WaitUntilShown()
{
    if (Screen* screen = TheScreen())
        screen->WaitUntilShown();
}

bool DesktopMoves(HWND window, POINT pressed)
{
    Screen* screen = TheScreen();
    return screen && screen->Moves(window, pressed);
}

void GiveDesktopText(const std::string& text)
{
    if (Screen* screen = TheScreen())
        screen->GiveText(text);
}

std::optional<std::string> DesktopText()
{
    Screen* screen = TheScreen();
    return screen ? std::optional(screen->TakeText()) : std::nullopt;
}

Monitor MonitorAt(POINT place)
{
    static const SIZE size = PictureSize();
    Screen* screen = TheScreen();
    const RECT picture = { 0, 0, size.cx, size.cy };
    return screen ? screen->MonitorAt(place) : Monitor { picture, picture };
}

std::vector<Monitor> AllMonitors()
{
    Screen* screen = TheScreen();
    return screen ? screen->Monitors() : std::vector { MainMonitor() };
}

POINT FitDesktopTo(SIZE seen, POINT place, int border)
{
    Screen* screen = TheScreen();
    return screen ? screen->FitTo(seen, place, border) : place;
}

SIZE DesktopSizeAsSet()
{
    Screen* screen = TheScreen();
    const RECT picture = MainMonitor().whole;
    return screen ? screen->SizeAsSet() : SIZE { picture.right, picture.bottom };
}

RECT FillDesktopWith(SIZE seen, POINT place)
{
    Screen* screen = TheScreen();
    return screen ? screen->FillWith(seen, place) : MonitorAt(place).free;
}

}
