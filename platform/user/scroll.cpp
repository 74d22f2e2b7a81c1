// Scrolling what a client area shows.
#include "platform/gdi/objects.h"
#include "platform/user/paint.h"
#include "platform/user/picture.h"
#include "platform/user/places.h"

namespace Layer {

struct Scrolled {
    Region uncovered; // in the client area
    std::vector<HWND> children;
};

static Scrolled Scroll(Window& window, int x, int y, const RECT* scroll, const RECT* clip, UINT flags)
{
    const RECT client = ClientOnSurface(window);
    Region visible = VisibleClient(window);
    if (flags & SW_SCROLLCHILDREN)
        SubtractChildren(visible, window); // they take their pixels along
    visible.Move(-client.left, -client.top);
    Region area(scroll ? *scroll : Moved(client, -client.left, -client.top));
    Region limits = clip ? Region(*clip) : area;
    limits.Intersect(Region(Moved(client, -client.left, -client.top)));

    // Only what can be seen before and after is moved; the rest of the target has to be painted.
    const Region target = Region(area).Intersect(visible).Move(x, y).Intersect(limits).Intersect(visible);
    const Region toSurface = Region(target).Move(client.left, client.top);
    if (const auto& surface = TopLevelOf(window).surface)
        MovePixels(*surface, toSurface, x, y);

    // What waited for being painted has moved along.
    const Region waiting = Region(window.update).Intersect(area);
    window.update.Subtract(area).Unite(Region(waiting).Move(x, y).Intersect(limits));

    Scrolled scrolled;
    scrolled.uncovered
        = area.Unite(Region(area).Move(x, y)).Intersect(limits).Subtract(target).Intersect(visible);
    if (flags & SW_INVALIDATE)
        Invalidate(window, Region(scrolled.uncovered).Move(client.left, client.top),
            flags & SW_ERASE ? RDW_ERASE : 0);
    if (flags & SW_SCROLLCHILDREN) {
        for (const Window* child : window.children) {
            const Region frame(child->frame);
            if (!scroll || !Region(*scroll).Intersect(frame).IsEmpty())
                scrolled.children.push_back(child->handle);
        }
    }
    return scrolled;
}

}

using namespace Layer;

int ScrollWindowEx(HWND handle, int x, int y, const RECT* scroll, const RECT* clip, HRGN update,
    RECT* updateRect, UINT flags)
{
    Scrolled scrolled;
    HideCaret(handle);
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window)
            return ERROR_REGION;
        scrolled = Scroll(*window, x, y, scroll, clip, flags);
    }
    ShowCaret(handle);
    for (HWND child : scrolled.children) {
        RECT frame;
        GetWindowRect(child, &frame);
        MapWindowPoints(nullptr, handle, reinterpret_cast<POINT*>(&frame), 2);
        SetWindowPos(
            child, nullptr, frame.left + x, frame.top + y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (updateRect)
        *updateRect = scrolled.uncovered.Bounds();
    if (update)
        StoreRegion(update, scrolled.uncovered);
    return Complexity(scrolled.uncovered);
}

BOOL ScrollWindow(HWND window, int x, int y, const RECT* scroll, const RECT* clip)
{
    const UINT flags = SW_INVALIDATE | SW_ERASE | (scroll ? 0 : SW_SCROLLCHILDREN);
    return ScrollWindowEx(window, x, y, scroll, clip, nullptr, nullptr, flags) != ERROR_REGION;
}
