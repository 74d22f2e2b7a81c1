#include "platform/desk/xmonitors.h"

#include <X11/extensions/Xrandr.h>
#include <algorithm>
#include <deque>
#include <utility>

#include "platform/desk/xlayout.h"
#include "platform/desk/xnative.h"

namespace Layer {

static int firstRandrEvent, unusedError;
static Atom workAreas;

// The monitor's part of the desktop's one work area; all of the monitor where the desktop doesn't tell it.
static RECT FreeOf(const NativeWindow& native, const RECT& whole)
{
    const auto desktop = PropertyOf(native.display, native.Root(), "_NET_CURRENT_DESKTOP");
    const auto areas = PropertyOf(native.display, native.Root(), "_NET_WORKAREA");
    const size_t first = desktop.empty() ? 0 : size_t(uint32_t(desktop[0])) * 4;
    if (areas.size() < first + 4)
        return whole;
    const int left = int(areas[first]), top = int(areas[first + 1]);
    const RECT free = { std::max(left, whole.left), std::max(top, whole.top),
        std::min(left + int(areas[first + 2]), whole.right),
        std::min(top + int(areas[first + 3]), whole.bottom) };
    return free.left < free.right && free.top < free.bottom ? free : whole;
}

std::vector<Monitor> MonitorsOfMachine(SDL_Window* window)
{
    std::vector<Monitor> monitors;
    const NativeWindow native(window);
    int count = 0;
    XRRMonitorInfo* found
        = native.display ? XRRGetMonitors(native.display, native.Root(), True, &count) : nullptr;
    for (int i = 0; i < count; i++) {
        const XRRMonitorInfo& one = found[i];
        const RECT whole = { one.x, one.y, one.x + one.width, one.y + one.height };
        monitors.insert(one.primary ? monitors.begin() : monitors.end(), { whole, FreeOf(native, whole) });
    }
    if (found)
        XRRFreeMonitors(found);
    XWindowAttributes desktop = {};
    if (monitors.empty() && native.display && XGetWindowAttributes(native.display, native.Root(), &desktop)) {
        const RECT whole = { 0, 0, desktop.width, desktop.height };
        monitors.push_back({ whole, FreeOf(native, whole) });
    }
    return monitors;
}

// Presses and releases as the event filter has completed them, until the program takes them.
static std::deque<SDL_Event> told;

static bool IsKey(const SDL_Event& event) { return event.type == SDL_KEYDOWN || event.type == SDL_KEYUP; }

static bool IsPress(const SDL_Event& event)
{
    return IsKey(event) || event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_MOUSEBUTTONUP;
}

bool TakeEvent(SDL_Event& event)
{
    if (!SDL_PollEvent(&event)) {
        told.clear(); // a lost event must not upset later ones
        return false;
    }
    if (IsPress(event) && !told.empty()) {
        event = told.front();
        told.pop_front();
    }
    return true;
}

// Event filter. Adds to SDL's events what the X event just before them knows: where a button was let go, and
// the layout under which a key was pressed. Of the X events only those about monitors pass.
static int IsAboutMonitors(void*, SDL_Event* event)
{
    static POINT place;
    static XKeyEvent key;
    if (IsKey(*event) && std::exchange(key.type, 0)) { // a dead key and its letter have no X event
        if (event->type == SDL_KEYDOWN)
            event->key.keysym.sym = KeycodeInUse(key, event->key.keysym.sym);
        event->key.keysym.mod = uint16_t(HeldModifiers(key, event->key.keysym.mod));
    }
    if (IsKey(*event) && !key.display) // not a real press or release: the keyboard focus came or went
        event->key.repeat = 1;
    if (event->type == SDL_MOUSEBUTTONUP && event->button.which != SDL_TOUCH_MOUSEID) {
        event->button.x = place.x; // on the desktop: the window may have moved
        event->button.y = place.y;
    }
    if (IsPress(*event))
        told.push_back(*event);
    if (event->type != SDL_SYSWMEVENT)
        return true;
    const XEvent& native = event->syswm.msg->msg.x11.event;
    FollowCovers(native);
    if (native.type == ButtonPress || native.type == ButtonRelease)
        place = { native.xbutton.x_root, native.xbutton.y_root };
    key = native.type == KeyPress || native.type == KeyRelease ? native.xkey : XKeyEvent {};
    return native.type == firstRandrEvent + RRScreenChangeNotify || native.type == firstRandrEvent + RRNotify
        || (native.type == PropertyNotify && native.xproperty.atom == workAreas);
}

void HearOfMonitors(SDL_Window* window)
{
    const NativeWindow native(window);
    if (!native.display || !XRRQueryExtension(native.display, &firstRandrEvent, &unusedError))
        return;
    const ::Window root = native.Root();
    // The events that SDL has asked for stay selected.
    XRRSelectInput(
        native.display, root, RRScreenChangeNotifyMask | RROutputChangeNotifyMask | RRCrtcChangeNotifyMask);
    XWindowAttributes now;
    XGetWindowAttributes(native.display, root, &now);
    XSelectInput(native.display, root, now.your_event_mask | PropertyChangeMask);
    workAreas = XInternAtom(native.display, "_NET_WORKAREA", False);
    SDL_SetEventFilter(IsAboutMonitors, nullptr);
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
}

}
