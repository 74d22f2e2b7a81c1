#include "kest/main/windows/vare/draw/frame3d.h"

struct Shades {
    COLORREF lowerRight, upperLeft;
};

constexpr COLORREF white = RGB(255, 255, 255), lightGray = RGB(192, 192, 192), darkGray = RGB(128, 128, 128),
                   black = RGB(0, 0, 0);

// One ring stands out: the innermost of a sunken frame, the outermost of a raised one.
static Shades ShadesOf(int ring, int thickness, Bevel bevel)
{
    if (bevel == Bevel::sunken)
        return ring == thickness - 1 ? Shades { lightGray, black } : Shades { white, darkGray };
    return ring == 0 ? Shades { black, lightGray } : Shades { darkGray, white };
}

static void Fill(HDC dc, const RECT& rect, COLORREF color)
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
        Fill(dc, { r.left, r.bottom, r.right + 1, r.bottom + 1 }, shades.lowerRight);
        Fill(dc, { r.right, r.top, r.right + 1, r.bottom + 1 }, shades.lowerRight);
        Fill(dc, { r.left, r.top, r.left + 1, r.bottom }, shades.upperLeft);
        Fill(dc, { r.left, r.top, r.right, r.top + 1 }, shades.upperLeft);
    }
}
