#include "notepane/border.h"

thread_local SystemValues systemValues;

static void DrawLine(HDC dc, const RECT& line, int systemColor)
{
    const COLORREF previous = SetBkColor(dc, GetSysColor(systemColor));
    ExtTextOutA(dc, 0, 0, ETO_OPAQUE, &line, "", 0, nullptr);
    SetBkColor(dc, previous);
}

static RECT OuterFrame(HWND window)
{
    RECT frame {};
    GetWindowRect(window, &frame);
    MapWindowPoints(nullptr, GetParent(window), reinterpret_cast<POINT*>(&frame), 2);
    InflateRect(&frame, systemValues.border.cx, systemValues.border.cy);
    return frame;
}

static void DrawInnerLines(HWND window, HDC dc)
{
    RECT frame {};
    GetWindowRect(window, &frame);
    const LONG width = frame.right - frame.left, height = frame.bottom - frame.top;
    const LONG style = LONG(GetWindowLongA(window, GWL_STYLE));
    const LONG rightEnd = height - (style & WS_HSCROLL ? 0 : systemValues.scrollBars.cy);
    const LONG bottomEnd = width - (style & WS_VSCROLL ? 0 : systemValues.scrollBars.cx);
    DrawLine(dc, { 0, 0, width - 1, 1 }, COLOR_WINDOWFRAME);
    DrawLine(dc, { 0, 0, 1, height - 1 }, COLOR_WINDOWFRAME);
    DrawLine(dc, { width - 1, 0, width, rightEnd }, COLOR_BTNFACE);
    DrawLine(dc, { 0, height - 1, bottomEnd, height }, COLOR_BTNFACE);
}

static void DrawOuterFrame(HWND window)
{
    const auto [left, top, right, bottom] = OuterFrame(window);
    const HWND parent = GetParent(window);
    const HDC dc = GetDC(parent);
    DrawLine(dc, { left, top, right - 1, top + 1 }, COLOR_BTNSHADOW);
    DrawLine(dc, { left, top, left + 1, bottom - 1 }, COLOR_BTNSHADOW);
    DrawLine(dc, { right - 1, top, right, bottom }, COLOR_BTNHIGHLIGHT);
    DrawLine(dc, { left, bottom - 1, right, bottom }, COLOR_BTNHIGHLIGHT);
    ReleaseDC(parent, dc);
}

void DrawSunkenBorder(HWND window, HDC given)
{
    const HDC dc = given ? given : GetDC(window);
    DrawInnerLines(window, dc);
    if (!given)
        ReleaseDC(window, dc);
    DrawOuterFrame(window);
}

void InvalidateSunkenBorder(HWND window)
{
    const RECT frame = OuterFrame(window);
    InvalidateRect(GetParent(window), &frame, FALSE);
}
