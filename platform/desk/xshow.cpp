#include "platform/desk/xshow.h"

#include <X11/Xutil.h>
#include <chrono>
#include <poll.h>

#include "platform/desk/xnative.h"

namespace Layer {

using Clock = std::chrono::steady_clock;

struct Awaited {
    ::Window window;
    const std::function<bool(const XEvent&)>& isLookedFor;
    bool hasCome = false;
};

// Takes no event from the queue: SDL finds it there, and doesn't wait for another.
static Bool Look(Display*, XEvent* event, XPointer argument)
{
    auto& awaited = *reinterpret_cast<Awaited*>(argument);
    awaited.hasCome
        = awaited.hasCome || (event->xany.window == awaited.window && awaited.isLookedFor(*event));
    return False;
}

void AwaitEvent(
    const NativeWindow& native, int patience, const std::function<bool(const XEvent&)>& isLookedFor)
{
    Awaited awaited = { native.window, isLookedFor };
    for (const auto end = Clock::now() + std::chrono::milliseconds(patience);;) {
        XEvent unused;
        XCheckIfEvent(native.display, &unused, Look, reinterpret_cast<XPointer>(&awaited));
        if (awaited.hasCome || Clock::now() >= end)
            return;
        constexpr int longest = 20; // milliseconds: another thread may have read the answer
        pollfd server = { ConnectionNumber(native.display), POLLIN, 0 };
        poll(&server, 1, longest);
    }
}

bool IsShownWithin(int patience, SDL_Window* window)
{
    const NativeWindow native(window);
    XWindowAttributes now;
    if (!native.display
        || (XGetWindowAttributes(native.display, native.window, &now) && now.map_state != IsUnmapped))
        return true;
    XMapRaised(native.display, native.window);
    bool isShown = false;
    AwaitEvent(native, patience, [&](const XEvent& event) { return isShown = event.type == MapNotify; });
    return isShown;
}

bool IsIcon(SDL_Window* window)
{
    const NativeWindow native(window);
    const auto state = PropertyOf(native.display, native.window, "WM_STATE");
    return !state.empty() && state[0] == IconicState;
}

}
