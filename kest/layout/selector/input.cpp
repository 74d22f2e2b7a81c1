// What mouse and keys do in the screen selector's miniature, and what its status bar says.
#include "kest/layout/selector/cscreenselector.h"

#include "kest/main/windows/vare/windows/geometry.h"

#include <commctrl.h>
#include <cstdio>

void CSCREENSELECTOR::OnTimer()
{
    RECT client {};
    GetClientRect(window, &client);
    const POINT own = PointerIn(window), inMain = PointerIn(mainWindow), scroll = ScrollPosition();
    const SIZE room = PictureRoom();
    char text[60] = "";
    if (PtInRect(&client, own)) {
        const POINT at = Scale(own, double(virtualWidth) / room.cx, double(virtualHeight) / room.cy);
        snprintf(text, sizeof text, "%d,%d", at.x, at.y);
    } else {
        dragAnchor.reset();
        if (inMain.x != lastCursor.x || inMain.y != lastCursor.y)
            snprintf(text, sizeof text, "%d,%d  %d,%d", scroll.x, scroll.y, inMain.x + scroll.x,
                inMain.y + scroll.y);
    }
    lastCursor = inMain;
    if (*text)
        SendMessageA(statusBar, SB_SETTEXTA, 0, reinterpret_cast<LPARAM>(text));
}

void CSCREENSELECTOR::OnMouseMove(POINT point)
{
    if (SelectorRect unused; !dragging && FindCell(point, &unused) >= 0)
        SetCursor(LoadCursorA(nullptr, SelectableCellAt(point) >= 0 ? IDC_ARROW : IDC_NO));
    if (!dragging || !dragAnchor)
        return;
    auto within = [](double start, int last) { return std::min<double>(std::max(start, 0.0), last); };
    const SIZE room = PictureRoom();
    PlaceView(within(viewRect.left + point.x - dragAnchor->x, room.cx - viewWidth),
        within(viewRect.top + point.y - dragAnchor->y, room.cy - viewHeight));
    if (RedrawMovedView()) {
        scrollToView = true;
        dragAnchor = point;
    }
}

void CSCREENSELECTOR::OnLButtonDown(POINT point)
{
    if (!popupForm)
        return SendPanelToMonitorAt(point);
    if (viewRect.Contains(point))
        target = ScrollPosition();
    else
        ScrollToMonitorAt(point);
    dragging = viewRect.Contains(point) || scrollToTarget;
    if (viewRect.Contains(point))
        dragAnchor = point;
    SetCapture(window);
}

void CSCREENSELECTOR::ScrollToMonitorAt(POINT point)
{
    const int cell = SelectableCellAt(point);
    if (cell < 0)
        return;
    PlaceView(cells[size_t(cell)].area.left, cells[size_t(cell)].area.top);
    target = settings.monitorRects[size_t(cell)].Corner();
    scrollToTarget = true;
    RedrawMovedView();
}

// A click on the monitor that is chosen already sends the panel back to where it began.
void CSCREENSELECTOR::SendPanelToMonitorAt(POINT point)
{
    const int cell = SelectableCellAt(point);
    if (cell < 0)
        return;
    const SelectorRect& monitor = settings.monitorRects[size_t(cell)];
    viewRect = cells[size_t(cell)].area;
    if (!viewRect.Equals(drawnView) && (cell > 0 || trackedPanel)) {
        target = monitor.Corner();
    } else if (trackedPanel) {
        target = initialTarget.value_or(POINT {});
        FindCell(ToSelector(target), &viewRect);
        PlaceView(viewRect.left, viewRect.top);
    } else {
        target = {};
        PlaceView(cells[0].area.left, cells[0].area.top);
    }
    publishTarget = true;
    targetSize = monitor.Size();
    savedView = drawnView = viewRect;
    Compose();
}

void CSCREENSELECTOR::OnLButtonUp()
{
    ReleaseCapture();
    dragAnchor.reset();
    dragging = scrollToView = false;
}

void CSCREENSELECTOR::OnKeyDown(WPARAM key)
{
    constexpr int slowMoves = 6, fastStep = 5;
    if (!popupForm)
        return;
    target = ScrollPosition();
    if (key < VK_LEFT || key > VK_DOWN)
        return;
    const bool isAcross = key == VK_LEFT || key == VK_RIGHT, isForwards = key == VK_RIGHT || key == VK_DOWN;
    const SIZE room = PictureRoom();
    double& start = isAcross ? viewRect.left : viewRect.top;
    const double end = !isForwards ? 0 : isAcross ? room.cx - viewWidth : room.cy - viewHeight;
    if (isForwards ? start < end : start > end) {
        const int step = keyRepeat < slowMoves ? 1 : fastStep;
        keyRepeat += keyRepeat < slowMoves;
        start = isForwards ? std::min(start + step, end) : std::max(start - step, end);
    }
    PlaceView(viewRect.left, viewRect.top);
    scrollToView |= RedrawMovedView();
}

void CSCREENSELECTOR::SyncViewFromScroll()
{
    const POINT corner = Scale(ScrollPosition(), scaleX, scaleY);
    PlaceView(corner.x, corner.y);
    RedrawMovedView();
}
