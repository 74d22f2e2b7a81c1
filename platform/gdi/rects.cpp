// Arithmetic on rectangles. An empty intersection or union is all zero.
#include <algorithm>
#include <winuser.h>

BOOL SetRect(RECT* rect, int left, int top, int right, int bottom)
{
    *rect = { left, top, right, bottom };
    return TRUE;
}

BOOL InflateRect(RECT* rect, int x, int y)
{
    return SetRect(rect, rect->left - x, rect->top - y, rect->right + x, rect->bottom + y);
}

BOOL OffsetRect(RECT* rect, int x, int y)
{
    return SetRect(rect, rect->left + x, rect->top + y, rect->right + x, rect->bottom + y);
}

BOOL IntersectRect(RECT* result, const RECT* first, const RECT* second)
{
    RECT both = { std::max(first->left, second->left), std::max(first->top, second->top),
        std::min(first->right, second->right), std::min(first->bottom, second->bottom) };
    bool isEmpty = IsRectEmpty(first) || IsRectEmpty(second) || IsRectEmpty(&both);
    *result = isEmpty ? RECT {} : both;
    return !isEmpty;
}

BOOL UnionRect(RECT* result, const RECT* first, const RECT* second)
{
    if (IsRectEmpty(first) || IsRectEmpty(second)) {
        RECT only = IsRectEmpty(first) ? *second : *first;
        *result = IsRectEmpty(&only) ? RECT {} : only;
    } else {
        *result = { std::min(first->left, second->left), std::min(first->top, second->top),
            std::max(first->right, second->right), std::max(first->bottom, second->bottom) };
    }
    return !IsRectEmpty(result);
}

BOOL IsRectEmpty(const RECT* rect) { return rect->left >= rect->right || rect->top >= rect->bottom; }

BOOL EqualRect(const RECT* first, const RECT* second)
{
    return first->left == second->left && first->top == second->top && first->right == second->right
        && first->bottom == second->bottom;
}

BOOL PtInRect(const RECT* rect, POINT point)
{
    return point.x >= rect->left && point.x < rect->right && point.y >= rect->top && point.y < rect->bottom;
}
