// Where windows lie and what of them can be seen.
//
// Windows draw on the surface of their top-level window. Surface coordinates count from its frame's corner.
#pragma once

#include "platform/user/window.h"

namespace Layer {

POINT FrameOnDesktop(const Window& window);
POINT ClientOnDesktop(const Window& window);
RECT FrameOnSurface(const Window& window);
RECT ClientOnSurface(const Window& window);

inline int WidthOf(const RECT& rect) { return rect.right - rect.left; }
inline int HeightOf(const RECT& rect) { return rect.bottom - rect.top; }
inline RECT Moved(const RECT& rect, int x, int y)
{
    return { rect.left + x, rect.top + y, rect.right + x, rect.bottom + y };
}
inline POINT MiddleOf(const RECT& rect)
{
    return { (rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2 };
}
inline bool Holds(const RECT& rect, POINT point)
{
    return point.x >= rect.left && point.x < rect.right && point.y >= rect.top && point.y < rect.bottom;
}

// What its frame and its menu bar take from each side of a window, scroll bars apart.
RECT MarginsOf(const Window& window);

// The window's client area for the size and the styles that it has now.
void FitClient(Window& window);

// What a program may draw on, in surface coordinates: the frame with what stands in it, or the client area
// without the children that WS_CLIPCHILDREN protects.
Region VisibleFrame(const Window& window);
Region UncoveredFrame(const Window& window); // less what siblings above it cover, even if it may draw there
Region VisibleClient(const Window& window);
void SubtractChildren(Region& region, const Window& window);

// The shown and enabled children at a point of the desktop, the uppermost first.
std::vector<Window*> ChildrenAt(const Window& window, POINT point);
// The innermost window at a point of the desktop; null where there is none. A disabled top-level window
// counts: it covers what is behind it.
Window* WindowAt(POINT point);

}
