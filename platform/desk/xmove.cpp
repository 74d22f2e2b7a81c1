#include "platform/desk/xmove.h"

#include <algorithm>
#include <cstdlib>

#include "platform/desk/xnative.h"
#include "platform/desk/xplace.h"

namespace Layer {

static bool IsOffered(const NativeWindow& native, const char* request)
{
    const auto offered = PropertyOf(native.display, native.Root(), "_NET_SUPPORTED");
    return std::ranges::count(offered, XInternAtom(native.display, request, False)) > 0;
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
    constexpr int patience = 300, step = 20; // milliseconds
    const NativeWindow native(window);
    const bool isOnWayland
        = getenv("WAYLAND_DISPLAY"); // elsewhere the program does it more exactly than some desktops
    if (!native.display || !isOnWayland || !IsOffered(native, "_NET_WM_MOVERESIZE"))
        return false;
    XUngrabPointer(native.display, CurrentTime);
    Ask(native, Action::Move, pressed);
    bool isUp = false, isTaken = false;
    auto look = [&](int milliseconds) {
        AwaitEvent(native, milliseconds, [&](const XEvent& event) {
            isUp = event.type == ButtonRelease;
            isTaken = event.type == ConfigureNotify
                || (event.type == LeaveNotify && event.xcrossing.mode != NotifyUngrab);
            return isUp || isTaken;
        });
    };
    for (int waited = 0; waited < patience && !isUp && !isTaken; waited += step) {
        look(step);
        if (isUp || isTaken || IsButtonHeld(window))
            continue;
        look(0); // what has come before that answer
        isUp = !isTaken; // released over another window, which got the event
    }
    if (isUp)
        Ask(native, Action::Cancel, pressed);
    TellRelease(native, Button1); // if SDL has heard of the real release, this does nothing
    XFlush(native.display);
    return !isUp; // while the button is held and nothing is heard, the desktop has it
}

}
