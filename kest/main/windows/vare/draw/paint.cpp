#include "kest/main/windows/vare/draw/paint.h"

#include "kest/main/windows/vare/bitmaps/draw.h"
#include "kest/main/windows/vare/core/kinds.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/draw/frame3d.h"
#include "kest/main/windows/vare/items/highlights.h"

COLORREF Dimmed(COLORREF color, const VARE_PANEL& panel)
{
    IBISdimColor(&color, panel.dimPercent);
    return color;
}

void IBISbmap(const VARE_BITMAPSET& set, POINT at, const VARE_PANEL& panel, HDC dc, bool withFrame)
{
    VARE_Draw(set, at, dc, panel.dimPercent);
    if (SIZE size = set.DrawnSize(); withFrame && set.bitmap)
        IBISdraw3DFrame(dc, at.x, at.y, size.cx, size.cy);
}

void IBISdrawRectItem(const RECT& rect, int color, const VARE_PANEL& panel, HDC dc)
{
    FillWith(dc, rect, Dimmed(IBISgetColor(&panel, color), panel));
}

void IBISdrawRect(const VARE_RECT& rect, const VARE_PANEL& panel, HDC dc)
{
    IBISdrawRectItem(rect.rect.current, rect.fillColor, panel, dc);
}

void IBISdrawEllipse(const RECT& rect, int brush, int pen, const VARE_PANEL& panel, HDC dc)
{
    constexpr int none = 255;
    int saved = SaveDC(dc);
    HPEN outline = CreatePen(pen < none ? PS_SOLID : PS_NULL, 1, Dimmed(RGB(255, 255, 255), panel));
    SelectObject(dc, outline);
    SelectObject(dc, GetStockObject(brush < none ? BLACK_BRUSH : NULL_BRUSH));
    Ellipse(dc, rect.left, rect.top, rect.right, rect.bottom);
    RestoreDC(dc, saved);
    DeleteObject(outline);
}

void IBISdrawPanelBackground(const VARE_PANEL& panel, HDC dc)
{
    if (panel.backgroundBitmaps)
        IBISbmap(*panel.backgroundBitmaps, {}, panel, dc);
    else if (panel.backgroundRect)
        IBISdrawRect(*panel.backgroundRect, panel, dc);
}

// A panel with the same picture as its parent needs no background: the parent has drawn it.
static bool ShowsParentsPicture(const VARE_PANEL& panel)
{
    const VARE_BITMAPSET *own = panel.backgroundBitmaps, *parents = panel.parent->backgroundBitmaps;
    return own && parents && SameIgnoringCase(own->bitmap.name, parents->bitmap.name);
}

static void DrawAt(POINT origin, const VARE_PANEL& panel, bool withBackground, HDC dc)
{
    SetViewportOrgEx(dc, origin.x, origin.y, nullptr);
    if (withBackground)
        IBISdrawPanelBackground(panel, dc);
    for (const ItemKind* kind : ItemKinds())
        kind->Draw(panel, dc);
    DrawHighlights(panel, dc);
    for (const auto& inner : panel.subPanels) {
        const RECT& rect = inner->rect.current;
        if (IBISisInParentWindow(inner.get(), nullptr))
            DrawAt({ origin.x + rect.left, origin.y + rect.top }, *inner, !ShowsParentsPicture(*inner), dc);
    }
}

void DrawPanel(const VARE_PANEL& panel, HDC dc)
{
    POINT scroll = panel.ShownFrom();
    DrawAt({ -scroll.x, -scroll.y }, panel, true, dc);
    SetViewportOrgEx(dc, 0, 0, nullptr);
}

void InvalidateArea(const VARE_PANEL& panel, RECT area)
{
    const VARE_PANEL* shown = &panel;
    for (; IBISisInParentWindow(shown, nullptr); shown = shown->parent)
        OffsetRect(&area, shown->rect.current.left, shown->rect.current.top);
    if (!shown->isVisible || !shown->window || IsRectEmpty(&area))
        return;
    POINT scroll = shown->ShownFrom();
    OffsetRect(&area, -scroll.x, -scroll.y);
    InvalidateRect(shown->window, &area, FALSE);
    UnionRect(&shown->changedItems, &shown->changedItems, &area);
}
