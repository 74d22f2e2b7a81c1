#include "platform/desk/xmove.h"

#include <X11/Xatom.h>
#include <algorithm>
#include <cstdlib>
#include <span>

#include "platform/desk/xnative.h"

namespace Layer {

static bool IsOffered(const NativeWindow& native, const char* request)
{
    constexpr long most = 1000;
    const Atom wanted = XInternAtom(native.display, request, False);
    Atom type;
    int bits;
    unsigned long count = 0, rest;
    unsigned char* data = nullptr;
    XGetWindowProperty(native.display, native.Root(), XInternAtom(native.display, "_NET_SUPPORTED", False), 0,
        most, False, XA_ATOM, &type, &bits, &count, &rest, &data);
    const std::span offered(reinterpret_cast<const Atom*>(data), bits == 32 && data ? count : 0);
    const bool isOffered = std::ranges::count(offered, wanted) > 0;
    if (data)
        XFree(data);
    return isOffered;
}

enum class Action : long { Move = 8, Cancel = 11 };

static void Ask(const NativeWindow& native, Action action, POINT pressed)
{
    constexpr long fromProgram = 1;
    XEvent request = { .xclient
        = { .type = ClientMessage,
            .window = native.window,
            .message_type = XInternAtom(native.display, "_NET_WM_MOVERESIZE", False),
            .format = 32,
            .data = { .l = { pressed.x, pressed.y, static_cast<long>(action), Button1, fromProgram } } } };
    XSendEvent(
        native.display, native.Root(), False, SubstructureRedirectMask | SubstructureNotifyMask, &request);
}

bool LetDesktopMove(SDL_Window* window, POINT pressed)
{
    constexpr int patience = 300; // milliseconds
    const NativeWindow native(window);
    const bool isOnWayland
        = getenv("WAYLAND_DISPLAY"); // elsewhere the program does it more exactly than some
    if (!native.display || !isOnWayland || !IsOffered(native, "_NET_WM_MOVERESIZE"))
        return false;
    XUngrabPointer(native.display, CurrentTime);
    Ask(native, Action::Move, pressed);
    bool isUp = false;
    AwaitEvent(native, patience, [&](const XEvent& event) {
        isUp = event.type == ButtonRelease;
        const bool isTaken = event.type == LeaveNotify && event.xcrossing.mode != NotifyUngrab;
        return isUp || isTaken || event.type == ConfigureNotify;
    });
    if (isUp)
        Ask(native, Action::Cancel, pressed);
    else
        TellRelease(native, Button1);
    XFlush(native.display);
    return !isUp;
}

}
