#include "kest/lessons/events/ask/menulayout.h"

#include "kest/lessons/engine/engine.h"
#include "kest/lessons/engine/windowtools.h"

#include <algorithm>
#include <utility>

using Menu = YLPE_MenuEvData;
using enum MenuZone;

constexpr int grip = 3; // pixels from an edge

// Measured lengths stay within LessonDialog::coordinates, or the dialog's fields would change them.
static int32_t Held(int64_t length) { return int32_t(std::min<int64_t>(length, 16'000)); }

// The width reckoned from the average character is mostly enough, but not for capitals.
static int32_t WidthFor(const MenuBoxStyle& style, std::string_view text, int reckoned)
{
    constexpr int margin = 5;
    const HDC dc = CreateCompatibleDC(nullptr);
    const HGDIOBJ previous = SelectObject(dc, CreateFontIndirectA(&style.font));
    RECT drawn {};
    DrawTextA(dc, YLPE_ExpandParams(text).c_str(), -1, &drawn, DT_CALCRECT | DT_NOPREFIX);
    DeleteObject(SelectObject(dc, previous));
    DeleteDC(dc);
    const int reach = drawn.right + margin + style.border.width;
    return Held(reach > reckoned ? reach + menuMargin : reckoned);
}

static int32_t ColumnWidth(const Menu& menu)
{
    int32_t width = Held(menu.question.rect.width);
    for (const YLPE_MenuItem& item : menu.items)
        width = std::max(width, WidthFor(menu.column, item.text, YLPE_MenuItemSize(menu.column, item).cx));
    return width;
}

static void LayOutWindow(Menu& menu)
{
    constexpr int gap = 5, margins = 20;
    constexpr size_t mostUnscrolled = 5;
    const LessonRect& question = menu.question.rect;
    MenuColumn& column = menu.column;
    int64_t height = 0;
    for (const YLPE_MenuItem& item : menu.items)
        height += YLPE_MenuItemSize(column, item).cy + (&item == menu.items.data() ? 0 : column.lineSpace);
    if (menu.isScroll && menu.items.size() > mostUnscrolled)
        height /= 2;
    column.x = question.x;
    column.y = gap;
    column.width = ColumnWidth(menu);
    const int around = 2 * menu.border.width + margins, top = GetSystemMetrics(SM_CYCAPTION);
    const SIZE screen = lessonScreen; // below it nobody reaches the scroll buttons
    height = std::min<int64_t>(height + question.y + question.height + column.y + around, screen.cy - top);
    menu.rect = { 0, top, column.width + around, int32_t(height) };
}

// Items may have been added since the window got its size. At the foot of the screen it grows upwards.
static void MakeRoomForItems(Menu& menu)
{
    const int screen = SIZE(lessonScreen).cy;
    int64_t bottom = FirstItemRect(menu, 0).top - menu.column.lineSpace + menu.border.width + menuMargin;
    for (const YLPE_MenuItem& item : menu.items)
        bottom += menu.column.lineSpace + YLPE_MenuItemSize(menu.column, item).cy;
    LessonRect& rect = menu.rect;
    const int growth = std::max(int(std::min<int64_t>(bottom, screen)) - rect.height, 0);
    rect.height += growth;
    rect.y -= std::clamp(rect.y + rect.height - screen, 0, growth);
}

void YLPE_MenuInitLayout(Menu& menu)
{
    constexpr int margin = 5;
    MenuQuestion& question = menu.question;
    if (!question.text.empty() && !question.rect.HasSize()) {
        const SIZE text = YLPE_MenuTextSize(question.text, question.font);
        const int around = 2 * (question.border.width + margin);
        question.rect.width = WidthFor(question, question.text, text.cx + around);
        question.rect.height = Held(text.cy + around);
    }
    if (!question.text.empty() && (question.rect.x == 0 || question.rect.y == 0))
        question.rect.x = question.rect.y = menu.border.width + margin;
    if (!menu.rect.HasSize())
        return LayOutWindow(menu);
    if (menu.column.width <= 0)
        menu.column.width = ColumnWidth(menu);
    if (!menu.isScroll)
        MakeRoomForItems(menu);
}

MenuZone YLPE_MenuRectHitZone(const MenuRect& rect, POINT point, int margin)
{
    if (!rect.Contains(point))
        return outside;
    const bool isLeft = point.x - rect.left <= margin, isRight = rect.right - point.x <= margin;
    const bool isTop = point.y - rect.top <= margin, isBottom = rect.bottom - point.y <= margin;
    // In a small rectangle several hold, and the first decides.
    const std::pair<bool, MenuZone> rules[] = {
        { isRight && !isTop && !isBottom, right },
        { isLeft && !isTop && !isBottom, left },
        { isTop && !isLeft && !isRight, top },
        { isBottom && !isLeft && !isRight, bottom },
        { isRight && isTop, topRight },
        { isLeft && isTop, topLeft },
        { isRight && isBottom, bottomRight },
        { isLeft && isBottom, bottomLeft },
    };
    for (const auto& [holds, zone] : rules) {
        if (holds)
            return zone;
    }
    return inside;
}

LPCSTR MenuMouse::Cursor() const
{
    static const LPCSTR byZone[] = { IDC_ARROW, IDC_SIZEALL, IDC_SIZEWE, IDC_SIZEWE, IDC_SIZENS, IDC_SIZENS,
        IDC_SIZENWSE, IDC_SIZENESW, IDC_SIZENESW, IDC_SIZENWSE };
    return byZone[int(zone)];
}

MenuHit YLPE_MenuItemHitTest(const MenuView& view, POINT point)
{
    MenuHit hit;
    int index = view.scrollPosition;
    for (const MenuRect& rect : view.shown) {
        const MenuHit::Item item = { view.menu.items[index].text, rect };
        if (!hit.underPoint && rect.Contains(point)) {
            hit.index = index;
            hit.underPoint = item;
        } else if (index == view.highlighted) {
            hit.leftBehind = item;
        }
        index++;
    }
    return hit;
}

// Drawn with XOR: a second time takes it away.
static void YLPE_MenuDrawTrackRect(HWND window, const MenuRect& rect)
{
    const HDC dc = GetDC(window);
    const HGDIOBJ previous = SelectObject(dc, CreatePen(PS_SOLID, 3, RGB(255, 255, 255)));
    SelectObject(dc, GetStockObject(NULL_BRUSH));
    SetROP2(dc, R2_XORPEN);
    Rectangle(dc, rect.left, rect.top, rect.right, rect.bottom);
    DeleteObject(SelectObject(dc, previous));
    ReleaseDC(window, dc);
}

// The mouse drags the column by its first item, and can't change its height.
static void FindZone(const MenuView& view, MenuMouse& mouse, POINT point)
{
    const YLPE_MenuItem* first = YLPE_MenuItemAt(view.menu, view.scrollPosition);
    if (!first || !mouse.isEditing)
        return;
    mouse.lastTested = point;
    mouse.tracked = MenuMouse::questionBox;
    mouse.outline = QuestionRect(view.menu.question);
    mouse.zone = YLPE_MenuRectHitZone(mouse.outline, point, grip);
    if (mouse.zone != outside)
        return;
    mouse.tracked = MenuMouse::itemColumn;
    mouse.outline = FirstItemRect(view.menu, first->height);
    mouse.zone = YLPE_MenuRectHitZone(mouse.outline, point, grip);
    if (mouse.zone != inside && mouse.zone != left && mouse.zone != right) {
        mouse.tracked = MenuMouse::none;
        mouse.zone = outside;
    }
}

static void RedrawItem(const MenuView& view, const MenuHit::Item& item, bool isHighlighted)
{
    const auto& [text, rect] = item;
    MenuRect part = rect.Inset(-1);
    if (view.menu.column.lineSpace < 2) { // the pixel above and below is a neighbour's
        part.top = rect.top;
        part.bottom = rect.bottom;
    }
    const HDC dc = GetDC(view.window);
    RECT seen {};
    IntersectClipRect(dc, part.left, part.top, part.right + 1, part.bottom + 1);
    GetClipBox(dc, &seen);
    MenuCanvas canvas(MenuRect::Of(seen));
    YLPE_MenuDrawBackground(canvas, view);
    YLPE_MenuDrawItem(canvas, view.menu.column, text, rect, isHighlighted);
    canvas.ShowOn(dc);
    ReleaseDC(view.window, dc);
}

static void Hover(MenuView& view, POINT point)
{
    const MenuHit hit = YLPE_MenuItemHitTest(view, point);
    if (std::exchange(view.highlighted, hit.index) == hit.index)
        return;
    if (hit.leftBehind)
        RedrawItem(view, *hit.leftBehind, false);
    if (hit.underPoint)
        RedrawItem(view, *hit.underPoint, true);
}

// An edge that would come too near to its opposite stays where it is.
static MenuRect Dragged(const MenuMouse& mouse, POINT point, int least)
{
    MenuRect rect = mouse.outline;
    const MenuZone zone = mouse.zone;
    if (zone == inside) {
        const int x = point.x - mouse.lastDragged.x, y = point.y - mouse.lastDragged.y;
        return { rect.left + x, rect.top + y, rect.right + x, rect.bottom + y };
    }
    if ((zone == left || zone == topLeft || zone == bottomLeft) && point.x <= rect.right - least)
        rect.left = point.x;
    if ((zone == right || zone == topRight || zone == bottomRight) && point.x >= rect.left + least)
        rect.right = point.x;
    if ((zone == top || zone == topLeft || zone == topRight) && point.y <= rect.bottom - least)
        rect.top = point.y;
    if ((zone == bottom || zone == bottomLeft || zone == bottomRight) && point.y >= rect.top + least)
        rect.bottom = point.y;
    return rect;
}

static void Drag(const MenuView& view, MenuMouse& mouse, POINT point)
{
    Menu& menu = view.menu;
    const MenuRect rect = Dragged(mouse, point, 2 * menu.question.border.width + 5);
    YLPE_MenuDrawTrackRect(view.window, std::exchange(mouse.outline, rect));
    YLPE_MenuDrawTrackRect(view.window, rect);
    LessonRect& question = menu.question.rect;
    if (mouse.tracked == MenuMouse::itemColumn) {
        menu.column.x = rect.left - question.x;
        menu.column.y = rect.top - question.y - question.height;
        menu.column.width = rect.Width();
    } else {
        question = { rect.left, rect.top, rect.Width(), rect.Height() };
    }
    mouse.lastDragged = point;
    SendMessageA(engine.eventDialog, refreshMessage, 0, 0);
}

static bool IsAt(const std::optional<POINT>& last, POINT point)
{
    return last && last->x == point.x && last->y == point.y;
}

void YLPE_MenuMouseMove(MenuView& view, MenuMouse& mouse, POINT point)
{
    if (!mouse.isDragging && !IsAt(mouse.lastTested, point))
        FindZone(view, mouse, point);
    if (mouse.zone == outside)
        Hover(view, point);
    if (mouse.isDragging && !IsAt(mouse.lastDragged, point))
        Drag(view, mouse, point);
}

void YLPE_MenuLayoutBeginDrag(const MenuView& view, MenuMouse& mouse, POINT point)
{
    if (mouse.zone == outside || mouse.isDragging)
        return;
    mouse.lastDragged = point;
    mouse.isDragging = true;
    YLPE_MenuDrawTrackRect(view.window, mouse.outline);
}

static void RepaintDragged(MenuView& view, const MenuMouse& mouse)
{
    SettleMenu(view);
    RECT changed = { 0, 0, view.Client().Width(), view.Client().Height() };
    if (mouse.tracked == MenuMouse::itemColumn) {
        changed.top = QuestionRect(view.menu.question).bottom;
    } else if (mouse.zone == right) {
        changed.top = mouse.outline.top - grip;
        changed.bottom = mouse.outline.bottom + grip;
    }
    InvalidateRect(view.window, &changed, TRUE);
    UpdateWindow(view.window);
}

int YLPE_MenuMouseUp(MenuView& view, MenuMouse& mouse)
{
    if (std::exchange(mouse.isDragging, false)) {
        YLPE_MenuDrawTrackRect(view.window, mouse.outline);
        RepaintDragged(view, mouse);
    }
    mouse.tracked = MenuMouse::none;
    mouse.zone = outside;
    mouse.lastTested.reset(); // so that a second press in the same place drags too
    return view.highlighted;
}
