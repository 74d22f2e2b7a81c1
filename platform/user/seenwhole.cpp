#include "platform/user/seenwhole.h"

#include <algorithm>
#include <seenwhole.h>

#include "platform/desk/desk.h"
#include "platform/user/metrics.h"
#include "platform/user/places.h"

namespace Layer {

// Without a screen, when only screenshots show the desktop, it has a fixed size.
bool IsSeenWhole(const Window& window)
{
    return !window.IsChild() && window.windowClass->description.style & CS_SEENWHOLE && HasScreen();
}

static int BorderOf(const Window& window) { return FrameWidths(window.style, window.exStyle).left; }

// The caption, and what lies between the borders
static SIZE SeenSize(const Window& window)
{
    const int border = BorderOf(window);
    return { std::max(WidthOf(window.normal) - 2 * border, 1),
        std::max(HeightOf(window.normal) - border, 1) };
}

void FitDesktop(Window& window)
{
    window.normal = window.frame;
    const int border = BorderOf(window);
    const POINT before = { window.frame.left, window.frame.top };
    const POINT place = FitDesktopTo(SeenSize(window), before, border);
    window.frame = Moved(window.frame, place.x - before.x, place.y - before.y);
    const RECT area = MonitorAt({ place.x + border, place.y }).free;
    if (place.x == area.left && WidthOf(window.frame) > WidthOf(area))
        window.frame = Moved(window.frame, -border, 0);
}

RECT FillDesktop(const Window& window)
{
    const SIZE seen = SeenSize(window);
    const RECT area = FillDesktopWith(seen, MiddleOf(window.frame));
    const int left = area.left + (WidthOf(area) - seen.cx) / 2 - BorderOf(window);
    const int top = area.top + (HeightOf(area) - seen.cy) / 2;
    return Moved({ 0, 0, WidthOf(window.normal), HeightOf(window.normal) }, left, top);
}

}

SIZE SeenWholeScreen() { return Layer::DesktopSizeAsSet(); }
