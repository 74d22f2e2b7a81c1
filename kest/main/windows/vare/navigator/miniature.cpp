#include "kest/main/windows/vare/navigator/miniature.h"

#include "kest/main/windows/vare/bitmaps/draw.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/draw/frame3d.h"
#include "kest/main/windows/vare/windows/scrolling.h"

PanelCopy CopyOf(const VARE_PANEL& panel)
{
    const RECT& rect = panel.rect.current;
    return { panel.scroll, panel.view, { Width(rect), Height(rect) }, panel.scaleX };
}

int Proportion(int length, int whole, int otherWhole)
{
    return whole > 0 ? Pixels(double(length) / whole * otherWhole) : 0;
}

void IBISnavViewFromPanel(const PanelCopy& panel, const RECT& map, RECT* view)
{
    auto across = [&](int length) { return Proportion(length, panel.full.cx, Width(map)); };
    auto down = [&](int length) { return Proportion(length, panel.full.cy, Height(map)); };
    const POINT& scroll = panel.scroll;
    *view = { across(scroll.x), down(scroll.y), across(scroll.x + panel.view.cx),
        down(scroll.y + panel.view.cy) };
    OffsetRect(view, map.left, map.top);
    IBISnavClampView(map, view, across(panel.view.cx), down(panel.view.cy));
}

static void Clamp(LONG& start, LONG& end, int first, int last, int length)
{
    length = std::min(length, last - first); // a window may be larger than its panel
    if (start < first) {
        start = first;
        end = first + length;
    }
    if (end > last) {
        start = last - length;
        end = last;
    }
}

void IBISnavClampView(const RECT& map, RECT* view, int width, int height)
{
    Clamp(view->left, view->right, map.left, map.right, width);
    Clamp(view->top, view->bottom, map.top, map.bottom, height);
}

void IBISnavPanelFromView(VARE_PANEL* panel, const RECT& map, const RECT& view)
{
    if (!panel || IsRectEmpty(&map))
        return;
    const RECT& rect = panel->rect.current;
    ScrollWithinPanel(*panel,
        { Proportion(view.left - map.left + 1, Width(map) + 1, Width(rect)),
            Proportion(view.top - map.top, Height(map), Height(rect)) });
}

RECT CentredOn(const RECT& view, POINT centre)
{
    return ToRect({ centre.x - Width(view) / 2, centre.y - Height(view) / 2, Width(view), Height(view) });
}

bool IsOnOrInside(const RECT& rect, POINT point)
{
    return point.x >= rect.left && point.x <= rect.right && point.y >= rect.top && point.y <= rect.bottom;
}

void DrawMiniature(const VARE_PANEL& panel, int frame, const RECT& place, HDC dc)
{
    if (panel.backgroundRect)
        FillWith(dc, place, IBISgetColor(&panel, panel.backgroundRect->fillColor));
    if (!panel.backgroundBitmaps || frame < 0)
        return;
    const VARE_BITMAPFRAME& picture = panel.backgroundBitmaps->frames[frame];
    Box part = picture.Shown();
    VARE_StretchBitmap(place.left, place.top, Width(place), Height(place), part.x, part.y, part.width,
        part.height, picture.bitmap, dc);
}

void DrawViewFrame(const RECT& view, HDC dc)
{
    int saved = SaveDC(dc);
    HPEN pen = CreatePen(PS_SOLID, 3, RGB(255, 255, 255));
    SelectObject(dc, pen);
    SelectObject(dc, GetStockObject(NULL_BRUSH));
    Rectangle(dc, view.left, view.top, view.right, view.bottom);
    RestoreDC(dc, saved);
    DeleteObject(pen);
}
