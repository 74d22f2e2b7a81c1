#include "platform/desk/xprograms.h"

#include <algorithm>

#include "platform/desk/xnative.h"

using Layer::PropertyOf;

static std::vector<Window> WindowsOnDesktop(Display* display)
{
    const Window desktop = DefaultRootWindow(display);
    if (std::vector<Window> managed = PropertyOf(display, desktop, "_NET_CLIENT_LIST"); !managed.empty())
        return managed;
    // Without a window manager nobody lists them.
    Window root, parent, *children = nullptr;
    unsigned count = 0;
    XQueryTree(display, desktop, &root, &parent, &children, &count);
    std::vector<Window> windows(children, children + count);
    XFree(children);
    std::erase_if(windows, [&](Window window) {
        XWindowAttributes shown {};
        XGetWindowAttributes(display, window, &shown);
        return shown.map_state != IsViewable || shown.override_redirect;
    });
    return windows;
}

// Sends what most window managers send at a click on the close button. Some ignore requests to do so.
static void Close(Display* display, Window window, Atom closing)
{
    XEvent request {};
    request.xclient.type = ClientMessage;
    request.xclient.window = window;
    request.xclient.message_type = XInternAtom(display, "WM_PROTOCOLS", False);
    request.xclient.format = 32;
    request.xclient.data.l[0] = long(closing);
    XSendEvent(display, window, False, NoEventMask, &request);
}

bool Layer::CloseWindowsOf(uint32_t process)
{
    Display* display = XOpenDisplay(nullptr);
    if (!display)
        return false;
    const auto before = XSetErrorHandler([](Display*, XErrorEvent*) { return 0; }); // a window may vanish
    const Atom closing = XInternAtom(display, "WM_DELETE_WINDOW", False);
    std::vector<Window> windows = WindowsOnDesktop(display);
    std::erase_if(windows, [&](Window window) {
        const auto owner = PropertyOf(display, window, "_NET_WM_PID");
        return owner.empty() || uint32_t(owner[0]) != process
            || std::ranges::count(PropertyOf(display, window, "WM_PROTOCOLS"), closing) == 0;
    });
    for (const Window window : windows) {
        const auto owner = PropertyOf(display, window, "WM_TRANSIENT_FOR");
        if (owner.empty() || std::ranges::count(windows, owner[0]) == 0) // else it closes with its owner
            Close(display, window, closing);
    }
    XSync(display, False);
    XSetErrorHandler(before);
    XCloseDisplay(display);
    return !windows.empty();
}
