#include "platform/desk/xplace.h"

#include <SDL2/SDL_mouse.h>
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

// The child of the root window that holds this one: a window manager may have put it into a frame.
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

void PutAbove(SDL_Window* lower, SDL_Window* window)
{
    const NativeWindow native(window);
    XWindowChanges order = { .sibling = NativeWindow(lower).window, .stack_mode = Above };
    if (native.display)
        XReconfigureWMWindow(
            native.display, native.window, DefaultScreen(native.display), CWSibling | CWStackMode, &order);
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

struct Pointer {
    POINT place = {};
    unsigned held = ~0u; // keys and buttons
};

static Pointer AskForPointer(const NativeWindow& native)
{
    Pointer pointer;
    ::Window root, child;
    int x, y;
    if (native.display)
        XQueryPointer(native.display, native.Root(), &root, &child, &pointer.place.x, &pointer.place.y, &x,
            &y, &pointer.held);
    return pointer;
}

POINT PlaceOfPointer(SDL_Window* anyWindow) { return AskForPointer(NativeWindow(anyWindow)).place; }

void TellRelease(const NativeWindow& native, unsigned button)
{
    const POINT at = AskForPointer(native).place;
    XEvent release = {
        .xbutton
        = { .type = ButtonRelease, .window = native.window, .x_root = at.x, .y_root = at.y, .button = button }
    };
    XSendEvent(native.display, native.window, False, NoEventMask, &release);
}

unsigned TellReleases(SDL_Window* anyWindow, unsigned held)
{
    const NativeWindow native(anyWindow);
    const unsigned stillHeld = held & AskForPointer(native).held / Button1Mask;
    if (stillHeld == held)
        return held;
    for (unsigned button = Button1; button <= Button3; button++) {
        if ((held ^ stillHeld) & SDL_BUTTON(button))
            TellRelease(native, button);
    }
    XFlush(native.display);
    return stillHeld;
}

bool IsButtonHeld(SDL_Window* anyWindow)
{
    const unsigned held = AskForPointer(NativeWindow(anyWindow)).held;
    return held != ~0u && held & (Button1Mask | Button2Mask | Button3Mask);
}

}
