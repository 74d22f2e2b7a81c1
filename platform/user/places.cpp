#include "platform/user/places.h"

#include <algorithm>

#include "platform/user/metrics.h"

namespace Layer {

POINT FrameOnDesktop(const Window& window)
{
    POINT corner = { window.frame.left, window.frame.top };
    if (window.parent) {
        const POINT outer = ClientOnDesktop(*window.parent);
        corner = { corner.x + outer.x, corner.y + outer.y };
    }
    return corner;
}

POINT ClientOnDesktop(const Window& window)
{
    const POINT frame = FrameOnDesktop(window);
    return { frame.x + window.client.left, frame.y + window.client.top };
}

RECT FrameOnSurface(const Window& window)
{
    RECT frame = { 0, 0, WidthOf(window.frame), HeightOf(window.frame) };
    for (const Window* at = &window; at->parent && at->parent->parent; at = at->parent) {
        const RECT& outer = at->parent->client;
        frame = Moved(frame, at->frame.left + outer.left, at->frame.top + outer.top);
    }
    return frame;
}

RECT ClientOnSurface(const Window& window)
{
    const RECT frame = FrameOnSurface(window);
    return Moved(window.client, frame.left, frame.top);
}

RECT MarginsOf(const Window& window)
{
    RECT margins = FrameWidths(window.style, window.exStyle);
    margins.top += window.menu ? GetSystemMetrics(SM_CYMENU) : 0;
    return margins;
}

void FitClient(Window& window)
{
    const RECT widths = MarginsOf(window);
    const int width = WidthOf(window.frame), height = HeightOf(window.frame);
    RECT client = { widths.left, widths.top, width - widths.right, height - widths.bottom };
    // A bar that doesn't fit isn't there.
    if (window.Has(WS_VSCROLL) && WidthOf(client) >= GetSystemMetrics(SM_CXVSCROLL))
        client.right -= GetSystemMetrics(SM_CXVSCROLL);
    if (window.Has(WS_HSCROLL) && HeightOf(client) >= GetSystemMetrics(SM_CYHSCROLL))
        client.bottom -= GetSystemMetrics(SM_CYHSCROLL);
    client.left = std::min<int>(client.left, width);
    client.top = std::min<int>(client.top, height);
    client.right = std::max(client.left, client.right);
    client.bottom = std::max(client.top, client.bottom);
    window.client = client;
}

static Region ShapeOf(const Window& window)
{
    const RECT frame = FrameOnSurface(window);
    Region shape(frame);
    if (window.shape)
        shape.Intersect(Region(*window.shape).Move(frame.left, frame.top));
    return shape;
}

static bool HidesOthers(const Window& window)
{
    return window.Has(WS_VISIBLE) && !(window.exStyle & WS_EX_TRANSPARENT);
}

static void SubtractSiblingsAbove(Region& region, const Window& window)
{
    for (const Window* sibling : window.parent->children) {
        if (sibling == &window)
            return;
        if (HidesOthers(*sibling))
            region.Subtract(ShapeOf(*sibling));
    }
}

void SubtractChildren(Region& region, const Window& window)
{
    for (const Window* child : window.children) {
        if (HidesOthers(*child))
            region.Subtract(ShapeOf(*child));
    }
}

static Region VisibleFrame(const Window& window, bool isUncovered)
{
    if (!window.parent || !IsShown(window))
        return {};
    Region visible = ShapeOf(window);
    for (const Window* at = &window; !at->IsTopLevel(); at = at->parent) {
        if (isUncovered || at->Has(WS_CLIPSIBLINGS))
            SubtractSiblingsAbove(visible, *at);
        visible.Intersect(Region(ClientOnSurface(*at->parent)));
        if (at->parent->shape)
            visible.Intersect(ShapeOf(*at->parent));
    }
    return visible;
}

Region VisibleFrame(const Window& window) { return VisibleFrame(window, false); }

Region UncoveredFrame(const Window& window) { return VisibleFrame(window, true); }

Region VisibleClient(const Window& window)
{
    Region visible = VisibleFrame(window);
    visible.Intersect(Region(ClientOnSurface(window)));
    if (window.Has(WS_CLIPCHILDREN))
        SubtractChildren(visible, window);
    return visible;
}

static bool IsHit(const Window& window, POINT inParent)
{
    if (!window.Has(WS_VISIBLE) || window.Has(WS_MINIMIZE)
        || (window.Has(WS_DISABLED) && !window.IsTopLevel()))
        return false;
    if (!Holds(window.frame, inParent))
        return false;
    return !window.shape
        || window.shape->Contains(inParent.x - window.frame.left, inParent.y - window.frame.top);
}

// Calls visit for the children at a point of the desktop, the uppermost first, until it answers true.
template <typename Visit> static void VisitChildrenAt(const Window& window, POINT point, Visit visit)
{
    const POINT client = ClientOnDesktop(window);
    point = { point.x - client.x, point.y - client.y };
    const bool isDesktop = !window.parent; // its children may stand on any monitor
    if (!isDesktop && !Holds({ 0, 0, WidthOf(window.client), HeightOf(window.client) }, point))
        return;
    for (Window* child : window.children) {
        // Tool tips and dragged images let the mouse through.
        const bool letsThrough = child->IsTopLevel() && child->exStyle & WS_EX_TRANSPARENT;
        if (!letsThrough && IsHit(*child, point) && visit(child))
            return;
    }
}

std::vector<Window*> ChildrenAt(const Window& window, POINT point)
{
    std::vector<Window*> hit;
    VisitChildrenAt(window, point, [&](Window* child) {
        hit.push_back(child);
        return false;
    });
    return hit;
}

static Window* InnermostAt(const Window& window, POINT point)
{
    Window* found = nullptr;
    VisitChildrenAt(window, point, [&](Window* child) {
        Window* within = InnermostAt(*child, point);
        found = within ? within : child;
        return true;
    });
    return found;
}

Window* WindowAt(POINT point) { return InnermostAt(Desktop(), point); }

}

using namespace Layer;

BOOL GetWindowRect(HWND handle, RECT* rect)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !rect)
        return FALSE;
    const POINT corner = FrameOnDesktop(*window);
    *rect = Moved({ 0, 0, WidthOf(window->frame), HeightOf(window->frame) }, corner.x, corner.y);
    return TRUE;
}

BOOL GetClientRect(HWND handle, RECT* rect)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !rect)
        return FALSE;
    *rect = { 0, 0, WidthOf(window->client), HeightOf(window->client) };
    return TRUE;
}

int MapWindowPoints(HWND from, HWND to, POINT* points, UINT count)
{
    WindowsLock lock;
    const Window* source = from ? Lookup(from) : &Desktop();
    const Window* target = to ? Lookup(to) : &Desktop();
    if (!source || !target || !points)
        return 0;
    const POINT start = ClientOnDesktop(*source), end = ClientOnDesktop(*target);
    const int x = start.x - end.x, y = start.y - end.y;
    for (UINT i = 0; i < count; i++)
        points[i] = { points[i].x + x, points[i].y + y };
    return MAKELONG(x, y);
}

BOOL ClientToScreen(HWND window, POINT* point)
{
    if (!IsWindow(window))
        return FALSE;
    MapWindowPoints(window, nullptr, point, 1);
    return TRUE;
}

BOOL ScreenToClient(HWND window, POINT* point)
{
    if (!IsWindow(window))
        return FALSE;
    MapWindowPoints(nullptr, window, point, 1);
    return TRUE;
}

HWND WindowFromPoint(POINT point)
{
    WindowsLock lock;
    const Window* window = WindowAt(point);
    return window ? window->handle : nullptr;
}

HWND ChildWindowFromPointEx(HWND handle, POINT point, UINT flags)
{
    WindowsLock lock;
    const Window* parent = Lookup(handle);
    if (!parent || !Holds({ 0, 0, WidthOf(parent->client), HeightOf(parent->client) }, point))
        return nullptr;
    for (const Window* child : parent->children) {
        const bool isSkipped = (flags & CWP_SKIPINVISIBLE && !child->Has(WS_VISIBLE))
            || (flags & CWP_SKIPDISABLED && child->Has(WS_DISABLED))
            || (flags & CWP_SKIPTRANSPARENT && child->exStyle & WS_EX_TRANSPARENT);
        if (!isSkipped && Holds(child->frame, point))
            return child->handle;
    }
    return handle;
}

HWND ChildWindowFromPoint(HWND parent, POINT point) { return ChildWindowFromPointEx(parent, point, CWP_ALL); }
