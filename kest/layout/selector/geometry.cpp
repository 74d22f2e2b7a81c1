// Converts between the virtual screen and its miniature.
#include "kest/layout/selector/cscreenselector.h"

#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/windows/geometry.h"

void CSCREENSELECTOR::SetScale(SIZE miniature, SIZE original)
{
    scaleX = double(miniature.cx) / original.cx;
    scaleY = double(miniature.cy) / original.cy;
    invScaleX = double(original.cx) / miniature.cx;
    invScaleY = double(original.cy) / miniature.cy;
}

POINT CSCREENSELECTOR::ScrollPosition() const { return MainWindowScroll(); }

// Where the movable panel begins, in the miniature.
POINT CSCREENSELECTOR::TrackedCorner() const
{
    const RECT& rect = trackedPanel->rect.current;
    return ToSelector({ rect.left + ScrollPosition().x, rect.top + ScrollPosition().y });
}

int CSCREENSELECTOR::StatusHeight() const
{
    RECT client {};
    return statusBar && GetClientRect(statusBar, &client) ? client.bottom : 0;
}

SIZE CSCREENSELECTOR::PictureRoom() const
{
    RECT client {};
    GetClientRect(window, &client);
    return { std::max<int>(client.right, 1), std::max<int>(client.bottom - StatusHeight(), 1) };
}

int CSCREENSELECTOR::FindCell(POINT point, SelectorRect* area) const
{
    for (size_t i = 0; i < cells.size(); i++) {
        if (cells[i].area.Contains(point)) {
            *area = cells[i].area;
            return int(i);
        }
    }
    return -1;
}

int CSCREENSELECTOR::SelectableCellAt(POINT point) const
{
    for (size_t i = 0; i < cells.size(); i++) {
        if (cells[i].panelsInside > 0 && cells[i].area.Contains(point))
            return int(i);
    }
    return -1;
}

SelectorRect CSCREENSELECTOR::ViewFromScroll() const
{
    const POINT scroll = ScrollPosition();
    const SIZE room = PictureRoom();
    SelectorRect view;
    if (IsGrid()) {
        view.Set(Pixels(double(scroll.x) * room.cx / (designWidth * settings.columns)),
            Pixels(double(scroll.y) * room.cy / (designHeight * settings.rows)), viewWidth, viewHeight);
    } else {
        view.Set(scroll.x * scaleX, scroll.y * scaleY, screenWidth * scaleX, screenHeight * scaleY);
    }
    return view;
}
