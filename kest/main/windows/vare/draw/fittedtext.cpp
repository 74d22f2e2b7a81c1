#include "kest/main/windows/vare/draw/fittedtext.h"

#include "kest/main/windows/vare/core/places.h"

void DrawFitted(HDC dc, std::string_view text, const RECT& rect, SIZE largest, UINT alignment)
{
    int height = largest.cy, width = largest.cx, roomX = Width(rect) - 2, roomY = Height(rect) - 2;
    while (true) {
        HFONT font = CreateFontA(height, width, 0, 0, FW_NORMAL, FALSE, FALSE, FALSE, ANSI_CHARSET,
            OUT_DEFAULT_PRECIS, CLIP_DEFAULT_PRECIS, DEFAULT_QUALITY, 0, "Arial");
        HGDIOBJ old = SelectObject(dc, font);
        SIZE size;
        GetTextExtentPoint32A(dc, text.data(), int(text.size()), &size);
        bool isTooHigh = size.cy >= roomY && height > 1, isTooWide = size.cx >= roomX && width > 1;
        if (!isTooHigh && !isTooWide) {
            RECT place = rect;
            DrawTextA(dc, text.data(), int(text.size()), &place, DT_SINGLELINE | DT_VCENTER | alignment);
        }
        SelectObject(dc, old);
        DeleteObject(font);
        if (!isTooHigh && !isTooWide)
            return;
        height -= isTooHigh;
        width -= isTooWide;
    }
}
