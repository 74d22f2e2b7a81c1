#include "kest/main/windows/vare/draw/frame3d.h"

struct Shades {
    COLORREF lowerRight, upperLeft;
};

constexpr COLORREF white = RGB(255, 255, 255), darkGray = RGB(128, 128, 128), black = RGB(0, 0, 0);

// One ring stands out: the innermost of a sunken frame, the outermost of a raised one.
static Shades ShadesOf(int ring, int thickness, Bevel bevel)
{
    if (bevel == Bevel::sunken)
        return ring == thickness - 1 ? Shades { frameGray, black } : Shades { white, darkGray };
    return ring == 0 ? Shades { black, frameGray } : Shades { darkGray, white };
}

void FillWith(HDC dc, const RECT& rect, COLORREF color)
{
    HBRUSH brush = CreateSolidBrush(color);
    FillRect(dc, &rect, brush);
    DeleteObject(brush);
}

void IBISdraw3DFrame(HDC dc, const RECT& rect, int thickness, Bevel bevel)
{
    for (int ring = 0; ring < thickness; ring++) {
        Shades shades = ShadesOf(ring, thickness, bevel);
        RECT r { rect.left + ring, rect.top + ring, rect.right - ring, rect.bottom - ring };
        FillWith(dc, { r.left, r.bottom, r.right + 1, r.bottom + 1 }, shades.lowerRight);
        FillWith(dc, { r.right, r.top, r.right + 1, r.bottom + 1 }, shades.lowerRight);
        FillWith(dc, { r.left, r.top, r.left + 1, r.bottom }, shades.upperLeft);
        FillWith(dc, { r.left, r.top, r.right, r.top + 1 }, shades.upperLeft);
    }
}

// The upper left edges in one colour, the lower right ones in another.
static void DrawRing(HDC dc, const RECT& r, COLORREF upperLeft, COLORREF lowerRight)
{
    FillWith(dc, { r.left, r.top, r.left + 1, r.bottom + 1 }, upperLeft);
    FillWith(dc, { r.left, r.top, r.right, r.top + 1 }, upperLeft);
    FillWith(dc, { r.right, r.top, r.right + 1, r.bottom + 1 }, lowerRight);
    FillWith(dc, { r.left + 1, r.bottom, r.right, r.bottom + 1 }, lowerRight);
}

void IBISdraw3DFrame(HDC dc, int x, int y, int width, int height)
{
    constexpr COLORREF shadow = RGB(150, 150, 150);
    int right = x + width, bottom = y + height;
    DrawRing(dc, { x - 3, y - 3, right + 2, bottom + 2 }, white, shadow);
    DrawRing(dc, { x - 2, y - 2, right + 1, bottom + 1 }, frameGray, frameGray);
    DrawRing(dc, { x - 1, y - 1, right, bottom }, shadow, white);
}
