#include "platform/desk/xplace.h"

#include <algorithm>
#include <span>

#include "platform/desk/xnative.h"

namespace Layer {

struct Family {
    ::Window root = 0, parent = 0;
    ::Window* children = nullptr; // the lowest first
    unsigned count = 0;

    Family(Display* display, ::Window window)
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
static ::Window FrameOf(const NativeWindow& native)
{
    for (::Window at = native.window;;) {
        const Family family(native.display, at);
        if (!family.parent || family.parent == family.root)
            return family.parent ? at : 0;
        at = family.parent;
    }
}

bool IsAbove(SDL_Window* upper, SDL_Window* lower)
{
    const NativeWindow above(upper), below(lower);
    if (!above.display || !below.display)
        return false;
    const ::Window frames[] = { FrameOf(below), FrameOf(above) };
    const Family desktop(above.display, above.Root());
    const std::span order(desktop.children, desktop.count);
    const auto lowest = std::ranges::find_first_of(order, frames);
    return lowest != order.end() && *lowest == frames[0];
}

POINT PlaceOf(SDL_Window* window)
{
    POINT place = {};
    const NativeWindow native(window);
    ::Window child;
    if (native.display)
        XTranslateCoordinates(native.display, native.window, native.Root(), 0, 0, &place.x, &place.y, &child);
    return place;
}

POINT PlaceOfPointer(SDL_Window* anyWindow)
{
    POINT place = {};
    const NativeWindow native(anyWindow);
    ::Window root, child;
    int x, y;
    unsigned held;
    if (native.display)
        XQueryPointer(native.display, native.Root(), &root, &child, &place.x, &place.y, &x, &y, &held);
    return place;
}

void AwaitServer(SDL_Window* anyWindow)
{
    if (const NativeWindow native(anyWindow); native.display)
        XSync(native.display, False);
}

}
