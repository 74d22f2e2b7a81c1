// Places and sizes of panels and items. Each is kept as designed and in the pixels of the current scale.
#pragma once

#include "kest/generic/include/toint32.h"

#include <cmath>
#include <windows.h>

struct Box {
    int x = 0, y = 0, width = 0, height = 0;

    bool HasArea() const { return width != 0 && height != 0; }
    Box Moved(int right, int down) const { return { x + right, y + down, width, height }; }
    bool operator==(const Box&) const = default;
};

inline int Pixels(double value) { return ToInt32(std::floor(value + 0.5)); } // a half goes up, below 0 too

inline POINT Scale(const POINT& p, double x, double y) { return { Pixels(p.x * x), Pixels(p.y * y) }; }
inline SIZE Scale(const SIZE& s, double x, double y) { return { Pixels(s.cx * x), Pixels(s.cy * y) }; }
inline RECT Scale(const RECT& r, double x, double y)
{
    return { Pixels(r.left * x), Pixels(r.top * y), Pixels(r.right * x), Pixels(r.bottom * y) };
}
inline Box Scale(const Box& b, double x, double y)
{
    return { Pixels(b.x * x), Pixels(b.y * y), Pixels(b.width * x), Pixels(b.height * y) };
}

template <typename Place> struct Scaled {
    Place design {}, current {};

    void Set(const Place& place) { design = current = place; }
    void Rescale(double x, double y) { current = Scale(design, x, y); }
};

inline int Width(const RECT& r) { return r.right - r.left; }
inline int Height(const RECT& r) { return r.bottom - r.top; }
// The edges don't count.
inline bool IsInside(const RECT& r, const POINT& p)
{
    return p.x > r.left && p.x < r.right && p.y > r.top && p.y < r.bottom;
}

// Widens an area so that a pixel lies in it.
inline void Include(RECT& area, const POINT& p)
{
    RECT pixel { p.x, p.y, p.x + 1, p.y + 1 };
    UnionRect(&area, &area, &pixel);
}

inline RECT ToRect(const Box& b) { return { b.x, b.y, b.x + b.width, b.y + b.height }; }
inline Box ToBox(const RECT& r) { return { r.left, r.top, Width(r), Height(r) }; }
