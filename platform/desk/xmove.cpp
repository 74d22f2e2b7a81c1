#include "platform/desk/xmove.h"

#include <algorithm>
#include <cstdlib>
#include <string_view>
#include <vector>

#include "platform/desk/xnative.h"
#include "platform/desk/xplace.h"

namespace Layer {

// Up to a thousand items of a property: atoms, windows or letters.
template <class Item>
static std::vector<Item> Read(
    const NativeWindow& native, ::Window owner, const char* property, int bitsOfItem)
{
    constexpr long most = 1000;
    Atom type;
    int bits;
    unsigned long count = 0, rest;
    unsigned char* data = nullptr;
    XGetWindowProperty(native.display, owner, XInternAtom(native.display, property, False), 0, most, False,
        AnyPropertyType, &type, &bits, &count, &rest, &data);
    const auto* items = reinterpret_cast<const Item*>(data);
    const std::vector<Item> all(items, items + (data && bits == bitsOfItem ? count : 0));
    if (data)
        XFree(data);
    return all;
}

static bool IsOffered(const NativeWindow& native, const char* request)
{
    const auto offered = Read<Atom>(native, native.Root(), "_NET_SUPPORTED", 32);
    return std::ranges::count(offered, XInternAtom(native.display, request, False)) > 0;
}

bool IsPlacedByDesktop(SDL_Window* window)
{
    const NativeWindow native(window);
    if (!native.display)
        return false;
    const auto manager = Read<::Window>(native, native.Root(), "_NET_SUPPORTING_WM_CHECK", 32);
    if (manager.empty())
        return false;
    const auto name = Read<char>(native, manager[0], "_NET_WM_NAME", 8);
    return std::string_view(name.data(), name.size()) == "wlroots wm"; // as on sway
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
        = getenv("WAYLAND_DISPLAY"); // elsewhere the program does it more exactly than some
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
        isUp = !isTaken; // over another window, which was told
    }
    if (isUp)
        Ask(native, Action::Cancel, pressed);
    TellRelease(native, Button1); // a second one does nothing
    XFlush(native.display);
    return !isUp;
}

}
