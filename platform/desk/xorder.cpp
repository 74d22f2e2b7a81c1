// A file of its own: the X library's names collide with the layer's.
#include "platform/desk/xorder.h"

#include <SDL2/SDL_syswm.h>
#include <span>

struct Family {
    Window root = 0, parent = 0;
    Window* children = nullptr; // the lowest first
    unsigned count = 0;

    Family(Display* display, Window window)
    {
        XQueryTree(display, window, &root, &parent, &children, &count);
    }
    ~Family()
    {
        if (children)
            XFree(children);
    }
    Family(const Family&) = delete;
};

// What stands for a window among the desktop's own: a window manager may have put it into a frame.
static Window FrameOf(SDL_Window* window)
{
    SDL_SysWMinfo native;
    SDL_VERSION(&native.version);
    if (!SDL_GetWindowWMInfo(window, &native) || native.subsystem != SDL_SYSWM_X11)
        return 0;
    for (Window at = native.info.x11.window;;) {
        const Family family(native.info.x11.display, at);
        if (!family.parent || family.parent == family.root)
            return family.parent ? at : 0;
        at = family.parent;
    }
}

bool Layer::IsAbove(SDL_Window* upper, SDL_Window* lower)
{
    const Window above = FrameOf(upper), below = FrameOf(lower);
    if (!above || !below)
        return false;
    SDL_SysWMinfo native;
    SDL_VERSION(&native.version);
    SDL_GetWindowWMInfo(upper, &native);
    const Family desktop(native.info.x11.display, DefaultRootWindow(native.info.x11.display));
    for (Window window : std::span(desktop.children, desktop.count)) {
        if (window == below)
            return true;
        if (window == above)
            return false;
    }
    return false;
}
