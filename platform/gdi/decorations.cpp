// Filled and framed rectangles, edges, and what marks the focus.
#include <algorithm>
#include <winuser.h>

#include "platform/gdi/canvas.h"

using namespace Layer;

int FillRect(HDC dc, const RECT* rect, HBRUSH handle)
{
    auto brush = FindBrush(handle);
    Canvas canvas(dc);
    if (!brush || !canvas)
        return 0;
    canvas.Paint(canvas->At(rect->left, rect->top, rect->right, rect->bottom), canvas.InkOf(*brush));
    return 1;
}

// A frame one pixel wide, inside the rectangle.
int FrameRect(HDC dc, const RECT* rect, HBRUSH brush)
{
    auto [left, top, right, bottom] = *rect;
    if (left >= right || top >= bottom)
        return 0;
    for (const RECT& side : { RECT { left, top, right, top + 1 }, RECT { left, bottom - 1, right, bottom },
             RECT { left, top, left + 1, bottom }, RECT { right - 1, top, right, bottom } }) {
        if (!FillRect(dc, &side, brush))
            return 0;
    }
    return 1;
}

BOOL InvertRect(HDC dc, const RECT* rect)
{
    return PatBlt(dc, rect->left, rect->top, rect->right - rect->left, rect->bottom - rect->top, DSTINVERT);
}

// Every other pixel is inverted, so that drawing the frame again takes it away.
BOOL DrawFocusRect(HDC dc, const RECT* rect)
{
    Canvas canvas(dc);
    if (!canvas)
        return FALSE;
    auto [left, top, right, bottom] = canvas->At(rect->left, rect->top, rect->right, rect->bottom);
    Ink dots = { R2_XORPEN - 1 };
    dots.pattern = std::make_shared<Pattern>(Pattern { 2, 2, { 0xFFFFFF, 0, 0, 0xFFFFFF }, { left, top } });
    canvas.Paint(RECT { left, top, right, top + 1 }, dots);
    canvas.Paint(RECT { left, bottom - 1, right, bottom }, dots);
    canvas.Paint(RECT { left, top + 1, left + 1, bottom - 1 }, dots);
    canvas.Paint(RECT { right - 1, top + 1, right, bottom - 1 }, dots);
    return TRUE;
}

struct EdgeColors {
    int upperLeft, lowerRight;
};

static EdgeColors OuterColors(UINT edge)
{
    return edge & BDR_RAISEDOUTER ? EdgeColors { COLOR_3DLIGHT, COLOR_3DDKSHADOW }
                                  : EdgeColors { COLOR_BTNSHADOW, COLOR_BTNHIGHLIGHT };
}

static EdgeColors InnerColors(UINT edge)
{
    return edge & BDR_RAISEDINNER ? EdgeColors { COLOR_BTNHIGHLIGHT, COLOR_BTNSHADOW }
                                  : EdgeColors { COLOR_3DDKSHADOW, COLOR_3DLIGHT };
}

// One pixel on the sides that are asked for; the rectangle shrinks by them.
static void DrawFrame(HDC dc, RECT& rect, EdgeColors colors, UINT sides)
{
    HBRUSH light = GetSysColorBrush(colors.upperLeft), dark = GetSysColorBrush(colors.lowerRight);
    RECT inside = rect;
    inside.left += sides & BF_LEFT ? 1 : 0;
    inside.top += sides & BF_TOP ? 1 : 0;
    inside.right -= sides & BF_RIGHT ? 1 : 0;
    inside.bottom -= sides & BF_BOTTOM ? 1 : 0;
    RECT strips[] = { { rect.left, rect.top, inside.left, rect.bottom },
        { rect.left, rect.top, rect.right, inside.top }, { inside.right, rect.top, rect.right, rect.bottom },
        { rect.left, inside.bottom, rect.right, rect.bottom } };
    for (int i = 0; i < 4; i++)
        FillRect(dc, &strips[i], i < 2 ? light : dark);
    rect = inside;
}

BOOL DrawEdge(HDC dc, RECT* rect, UINT edge, UINT flags)
{
    RECT inside = *rect;
    if (edge & (BDR_RAISEDOUTER | BDR_SUNKENOUTER))
        DrawFrame(dc, inside, OuterColors(edge), flags);
    if (edge & (BDR_RAISEDINNER | BDR_SUNKENINNER))
        DrawFrame(dc, inside, InnerColors(edge), flags);
    if (flags & BF_MIDDLE)
        FillRect(dc, &inside, GetSysColorBrush(COLOR_BTNFACE));
    if (flags & BF_ADJUST)
        *rect = inside;
    return TRUE;
}
