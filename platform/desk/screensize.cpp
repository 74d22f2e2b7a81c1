// How large the program's desktop is and shows, and on which monitors.
#include <algorithm>
#include <cstdlib>
#include <plainnumbers.h>

#include "platform/desk/screen.h"
#include "platform/desk/xmonitors.h"
#include "platform/desk/xscale.h"
#include "platform/user/places.h"

namespace Layer {

// LAYER_SCALE: how much larger than its own pixels the program shows, such as "1.5". Without it, as people
// have set their desktop.
static double WantedScale(SDL_Window* window)
{
    const char* wanted = getenv("LAYER_SCALE");
    if (!wanted)
        return DesktopScale(window);
    const PlainNumbers plain;
    char* end;
    const double scale = strtod(wanted, &end);
    if (end != wanted && !*end && scale >= 0.1 && scale <= 10)
        return scale;
    fprintf(stderr, "LAYER_SCALE is not a number from 0.1 to 10: %s\n", wanted);
    return DesktopScale(window);
}

void Screen::Measure()
{
    HearOfMonitors(hidden);
    LearnMonitors();
    wantedScale = WantedScale(hidden);
}

bool Screen::LearnMonitors()
{
    const std::vector<Monitor> now = MonitorsOfMachine(hidden);
    std::lock_guard guard(sizeLock);
    auto isSame = [](const Monitor& one, const Monitor& other) {
        return EqualRect(&one.whole, &other.whole) && EqualRect(&one.free, &other.free);
    };
    if (std::ranges::equal(now, monitors, isSame))
        return false;
    monitors = now;
    return true;
}

static bool LiesWholeOnOne(const std::vector<Monitor>& monitors, const RECT& frame)
{
    return std::ranges::any_of(monitors, [&](const Monitor& monitor) {
        RECT inside;
        return IntersectRect(&inside, &frame, &monitor.whole) && EqualRect(&inside, &frame);
    });
}

// The program learns at once where its windows stand now. A window manager may move them later.
void Screen::FollowMonitors()
{
    const std::vector<Monitor> before = monitors;
    if (!LearnMonitors())
        return;
    if (!isRearranged)
        wereWhole.clear();
    for (const auto& window : windows) {
        if (LiesWholeOnOne(before, window->Frame()))
            wereWhole.push_back(window->shown.handle);
    }
    isRearranged = true;
    if (const ScreenWindow* front = Find(active)) // raised by Alt+Tab, perhaps: Arrange mustn't undo that
        FollowRaise(*front);
    Arrange();
    for (const auto& window : windows) {
        if (HasLostPlace(*window) || window->shown.style & WS_MAXIMIZE)
            window->StayWithinReach();
    }
}

bool Screen::HasLostPlace(const ScreenWindow& window) const
{
    const POINT middle = MiddleOf(window.Frame());
    const bool isCut
        = std::ranges::count(wereWhole, window.shown.handle) && !LiesWholeOnOne(monitors, window.Frame());
    return isCut || !Holds(Nearest(middle).whole, middle);
}

static LONG DistanceTo(const RECT& rect, POINT place)
{
    const LONG x = std::max({ rect.left - place.x, place.x - rect.right + 1, 0 });
    const LONG y = std::max({ rect.top - place.y, place.y - rect.bottom + 1, 0 });
    return x + y;
}

const Monitor& Screen::Nearest(POINT onMachine) const
{
    return *std::ranges::min_element(
        monitors, {}, [&](const Monitor& one) { return DistanceTo(one.whole, onMachine); });
}

static double LargestFor(SIZE seen, const Monitor& monitor)
{
    return std::min(double(WidthOf(monitor.free)) / seen.cx, double(HeightOf(monitor.free)) / seen.cy);
}

// Only a window of the class style CS_SEENWHOLE scales the desktop. Programs without one, whose windows stand
// among those of another program, count the machine's pixels.
Zoom Screen::ZoomNow() const
{
    const Monitor& main = monitors.front();
    const POINT origin = { main.whole.left, main.whole.top };
    if (filling.cx)
        return { LargestFor(filling, Nearest(filledAt)), origin };
    return { fitted.cx ? std::min(wantedScale, LargestFor(fitted, Nearest(fittedAt))) : 1, origin };
}

POINT Screen::FitTo(SIZE seen, POINT place, int border)
{
    std::lock_guard guard(sizeLock);
    const POINT onMachine = ZoomNow().Out(place);
    fittedAt = { onMachine.x + border, onMachine.y };
    fitted = seen;
    filling = {};
    Change();
    const RECT corner = ZoomNow().Within(RECT { onMachine.x, onMachine.y, onMachine.x, onMachine.y });
    return { corner.left, corner.top };
}

SIZE Screen::SizeAsSet()
{
    std::lock_guard guard(sizeLock);
    const RECT& main = monitors.front().whole;
    const RECT shown = Zoom { wantedScale, { main.left, main.top } }.Within(main);
    return { shown.right, shown.bottom };
}

RECT Screen::FillWith(SIZE seen, POINT place)
{
    std::lock_guard guard(sizeLock);
    filledAt = ZoomNow().Out(place);
    filling = seen;
    Change();
    return ZoomNow().Within(Nearest(filledAt).free);
}

Zoom Screen::CurrentZoom()
{
    std::lock_guard guard(sizeLock);
    return ZoomNow();
}

static Monitor Within(const Zoom& zoom, const Monitor& monitor)
{
    return { zoom.Within(monitor.whole), zoom.Within(monitor.free) };
}

Monitor Screen::MonitorAt(POINT place)
{
    std::lock_guard guard(sizeLock);
    const Zoom zoom = ZoomNow();
    return Within(zoom, Nearest(zoom.Out(place)));
}

std::vector<Monitor> Screen::Monitors()
{
    std::lock_guard guard(sizeLock);
    std::vector<Monitor> all;
    for (const Monitor& monitor : monitors)
        all.push_back(Within(ZoomNow(), monitor));
    return all;
}

}
