// A rectangle that keeps its fractions while it is scaled between the virtual screen and its miniature.
#pragma once

#include "kest/main/windows/vare/core/places.h"

struct SelectorRect {
    double left = 0, top = 0, right = 0, bottom = 0;

    void Set(double x, double y, double width, double height) { *this = { x, y, x + width, y + height }; }
    RECT ToRect() const { return { Pixels(left), Pixels(top), Pixels(right), Pixels(bottom) }; }
    POINT Corner() const { return { ToInt32(left), ToInt32(top) }; } // cut off, not rounded
    SIZE Size() const { return { Pixels(right - left), Pixels(bottom - top) }; }

    bool Equals(const SelectorRect& other) const
    {
        return left == other.left && top == other.top && right == other.right && bottom == other.bottom;
    }
    bool IsZero() const { return Equals({}); }

    bool Contains(POINT point) const
    {
        const RECT rect = ToRect();
        return PtInRect(&rect, point);
    }

    bool Intersect(RECT* common, const RECT& other) const
    {
        const RECT rect = ToRect();
        return IntersectRect(common, &rect, &other);
    }

    void Fill(HDC dc, HBRUSH brush) const
    {
        const RECT rect = ToRect();
        FillRect(dc, &rect, brush);
    }
};

struct SelectorCell {
    int panelsInside = 0; // a cell without panels can't be chosen
    SelectorRect area;
};
