#include "platform/desk/xsight.h"

#include <algorithm>
#include <poll.h>
#include <vector>

#include "platform/desk/xnative.h"

namespace Layer {

static std::vector<::Window> covered;

void FollowCovers(const XEvent& event)
{
    if (event.type != VisibilityNotify && event.type != DestroyNotify)
        return;
    const ::Window window = event.type == DestroyNotify ? event.xdestroywindow.window : event.xany.window;
    std::erase(covered, window);
    if (event.type == VisibilityNotify && event.xvisibility.state == VisibilityFullyObscured)
        covered.push_back(window);
}

void HearOfCovers(SDL_Window* window)
{
    const NativeWindow native(window);
    XWindowAttributes now; // what SDL has asked for stays
    if (native.display && XGetWindowAttributes(native.display, native.window, &now))
        XSelectInput(native.display, native.window, now.your_event_mask | VisibilityChangeMask);
}

void KeepPictureWhenSized(SDL_Window* window)
{
    const NativeWindow native(window);
    XSetWindowAttributes wanted = { .bit_gravity = NorthWestGravity };
    if (native.display)
        XChangeWindowAttributes(native.display, native.window, CWBitGravity, &wanted);
}

bool IsCovered(SDL_Window* window) { return std::ranges::count(covered, NativeWindow(window).window) > 0; }

void AwaitEvents(SDL_Window* anyWindow, int file, int longest)
{
    constexpr int lookAgain = 10; // milliseconds, where it isn't an X server that tells
    const NativeWindow native(anyWindow);
    if (native.display && XPending(native.display))
        return;
    pollfd files[]
        = { { file, POLLIN, 0 }, { native.display ? ConnectionNumber(native.display) : -1, POLLIN, 0 } };
    poll(files, 2, native.display ? longest : lookAgain);
}

}
