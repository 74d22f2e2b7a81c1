// The X server's own handles. Only for files that include nothing of the layer's but its basic types: the X
// library's names collide with the others.
#pragma once

#include <SDL2/SDL_syswm.h>
#include <functional>
#include <vector>

namespace Layer {

struct NativeWindow {
    Display* display = nullptr; // null without an X server
    ::Window window = 0;

    explicit NativeWindow(SDL_Window* shown)
    {
        SDL_SysWMinfo native;
        SDL_VERSION(&native.version);
        if (!SDL_GetWindowWMInfo(shown, &native) || native.subsystem != SDL_SYSWM_X11)
            return;
        display = native.info.x11.display;
        window = native.info.x11.window;
    }

    ::Window Root() const { return DefaultRootWindow(display); }
};

// Numbers, atoms or windows; none where the window lacks the property.
std::vector<unsigned long> PropertyOf(Display* display, ::Window window, const char* name);

void FollowCovers(const XEvent& event); // call it with each event

// Waits for an event that is looked for, `patience` milliseconds at most. SDL still gets all events.
void AwaitEvent(
    const NativeWindow& native, int patience, const std::function<bool(const XEvent&)>& isLookedFor);

void TellRelease(const NativeWindow& native, unsigned button); // to SDL, which hasn't heard of it

}
