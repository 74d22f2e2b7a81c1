// The miniature: a background that is drawn once, and the frames that move over it.
#include "kest/layout/selector/cscreenselector.h"

#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/frame3d.h"
#include "kest/main/windows/vare/navigator/miniature.h"

#include <utility>

static void Outline(HDC dc, const RECT& rect, int width, COLORREF colour)
{
    const HPEN pen = CreatePen(PS_SOLID, width, colour);
    const int saved = SaveDC(dc);
    SelectObject(dc, pen);
    SelectObject(dc, GetStockObject(NULL_BRUSH));
    Rectangle(dc, rect.left, rect.top, rect.right, rect.bottom);
    RestoreDC(dc, saved);
    DeleteObject(pen);
}

void CSCREENSELECTOR::CreatePicture(SIZE size)
{
    const HDC own = GetDC(window);
    auto create = [&](HDC& dc, HBITMAP& bitmap) {
        dc = CreateCompatibleDC(own);
        bitmap = CreateCompatibleBitmap(own, size.cx, size.cy);
        SelectObject(dc, bitmap);
        FillWith(dc, { 0, 0, size.cx, size.cy }, RGB(255, 255, 255));
    };
    create(backgroundDC, backgroundBitmap);
    create(composeDC, composeBitmap);
    ReleaseDC(window, own);
    DrawBackground();
    Compose();
}

void CSCREENSELECTOR::DeletePicture()
{
    DeleteDC(std::exchange(backgroundDC, nullptr));
    DeleteDC(std::exchange(composeDC, nullptr));
    DeleteObject(std::exchange(backgroundBitmap, nullptr));
    DeleteObject(std::exchange(composeBitmap, nullptr));
}

// A group of panels shows what stands on it.
static void DrawRow(const VARE_PANEL& panel, const RECT& place, HDC dc)
{
    if (panel.backgroundBitmaps)
        DrawMiniature(panel, 0, place, dc);
    const double across = double(Width(place)) / std::max(panel.designSize.cx, 1),
                 down = double(Height(place)) / std::max(panel.designSize.cy, 1);
    for (const auto& subPanel : panel.subPanels) {
        RECT part = Scale(subPanel->rect.design, across, down);
        OffsetRect(&part, place.left, place.top);
        DrawRow(*subPanel, part, dc);
    }
}

void CSCREENSELECTOR::DrawBackground()
{
    const SIZE room = PictureRoom();
    FillWith(backgroundDC, { 0, 0, room.cx, room.cy }, RGB(192, 192, 192));
    const HBRUSH monitors = CreateSolidBrush(settings.backgroundColour);
    for (const SelectorCell& cell : cells)
        cell.area.Fill(backgroundDC, monitors);
    DeleteObject(monitors);
    if (const VARE_LAYOUT* layout = IBIScfgCurrent(&cfgCopy)) {
        for (const VARE_LAYOUTPANEL& row : layout->panels) {
            if (row.panel)
                DrawRow(*row.panel, ToRect(row.rect.pixels), backgroundDC);
        }
    }
    for (const SelectorCell& cell : cells)
        Outline(backgroundDC, cell.area.ToRect(), 2, RGB(0, 0, 0));
}

void CSCREENSELECTOR::Compose() const
{
    const SIZE room = PictureRoom();
    BitBlt(composeDC, 0, 0, room.cx, room.cy, backgroundDC, 0, 0, SRCCOPY);
    if (popupForm && !IsRectEmpty(&markerRect))
        Outline(composeDC, markerRect, 2, RGB(255, 255, 0));
    if (!viewRect.IsZero()) {
        const POINT corner = viewRect.Corner();
        DrawViewFrame({ corner.x, corner.y, ToInt32(viewRect.right), ToInt32(viewRect.bottom) }, composeDC);
    }
    InvalidateRect(window, nullptr, FALSE);
    UpdateWindow(window);
}

void CSCREENSELECTOR::OnPaint() const
{
    PAINTSTRUCT paint;
    const HDC dc = BeginPaint(window, &paint);
    const Box part = ToBox(paint.rcPaint);
    BitBlt(dc, part.x, part.y, part.width, part.height, composeDC, part.x, part.y, SRCCOPY);
    EndPaint(window, &paint);
}

bool CSCREENSELECTOR::RedrawMovedView()
{
    if (viewRect.Equals(drawnView))
        return false;
    drawnView = viewRect;
    if (window)
        PostMessageA(window, SSM_COMPOSE, 0, 0);
    return true;
}

// A small window gets a marker that can still be seen.
void CSCREENSELECTOR::UpdateMarker()
{
    constexpr double small = 0.04;
    const RECT& shown = lessonWindowRect;
    if (shown.left < 0 || shown.top < 0 || IsRectEmpty(&shown))
        return;
    const SIZE room = PictureRoom();
    markerRect = Scale(shown, double(room.cx) / virtualWidth, double(room.cy) / virtualHeight);
    if (Width(shown) <= small * scrollMaxX || Height(shown) <= small * scrollMaxY) {
        markerRect.right = Pixels(markerRect.left + room.cx * 0.1);
        markerRect.bottom = Pixels(markerRect.top + room.cy * 0.05);
    }
    if (!EqualRect(&markerRect, &postedMarker))
        PostMessageA(window, SSM_COMPOSE, 0, 0);
    postedMarker = markerRect;
}
