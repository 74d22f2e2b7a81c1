#include "platform/user/menus/looks.h"

#include <algorithm>

#include "platform/controls/control.h"
#include "platform/desk/desk.h"
#include "platform/user/classes.h"
#include "platform/user/frame.h"
#include "platform/user/metrics.h"
#include "platform/user/places.h"

namespace Layer {

constexpr auto popupClassName = "#32768"; // callers find an open menu by this name
constexpr int barPadding = 7; // on both sides of a name
constexpr int itemHeight = 18, separatorHeight = 8;
constexpr int gutter = 18; // for the check mark at the left, and for the arrow at the right
constexpr UINT textFormat = DT_SINGLELINE | DT_VCENTER;

static HGDIOBJ MenuFont() { return GetStockObject(DEFAULT_GUI_FONT); }

static int TextWidth(std::string_view text)
{
    RECT rect = {};
    const HDC dc = CreateCompatibleDC(nullptr);
    {
        Selection font(dc, MenuFont());
        DrawTextA(dc, text.data(), int(text.size()), &rect, DT_SINGLELINE | DT_CALCRECT);
    }
    DeleteDC(dc);
    return rect.right;
}

static std::string NameOf(const MenuItem& item) { return item.text.substr(0, item.text.find('\t')); }

static std::string ShortcutOf(const MenuItem& item)
{
    const size_t tab = item.text.find('\t');
    return tab == std::string::npos ? "" : item.text.substr(tab + 1);
}

// Names that don't fit are cut off.
static std::vector<RECT> BarRects(const Menu& menu, const RECT& bar)
{
    std::vector<RECT> rects;
    int left = bar.left;
    for (const MenuItem& item : menu.items) {
        const int right = std::min<int>(left + TextWidth(item.text) + 2 * barPadding, bar.right);
        rects.push_back({ std::exchange(left, right), bar.top, right, bar.bottom - 1 });
    }
    return rects;
}

// Counted from the pop-up's corner. Items that don't fit the screen's height go into a further column.
static std::vector<RECT> PopupRects(const Menu& menu)
{
    int names = 0, shortcuts = 0;
    for (const MenuItem& item : menu.items) {
        names = std::max(names, TextWidth(NameOf(item)));
        if (!ShortcutOf(item).empty())
            shortcuts = std::max(shortcuts, gutter + TextWidth(ShortcutOf(item)));
    }
    std::vector<RECT> rects;
    const int width = names + shortcuts + 2 * gutter, lowest = MainMonitor().whole.bottom - popupBorder;
    POINT corner = { popupBorder, popupBorder };
    for (const MenuItem& item : menu.items) {
        const int height = item.IsSeparator() ? separatorHeight : itemHeight;
        if (corner.y + height > lowest)
            corner = { corner.x + width, popupBorder };
        rects.push_back({ corner.x, corner.y, corner.x + width, corner.y + height });
        corner.y += height;
    }
    return rects;
}

static int InkOf(const MenuItem& item, bool isOnHighlight)
{
    return item.flags & MF_GRAYED ? COLOR_GRAYTEXT : isOnHighlight ? COLOR_HIGHLIGHTTEXT : COLOR_MENUTEXT;
}

static void PaintText(HDC dc, const std::string& text, RECT rect, UINT format, int ink, bool isEngraved)
{
    if (isEngraved)
        return DrawDisabledText(dc, text, rect, textFormat | format);
    SetTextColor(dc, GetSysColor(ink));
    DrawTextA(dc, text.data(), int(text.size()), &rect, textFormat | format);
}

void PaintMenuBar(HDC dc, HMENU handle, const RECT& bar)
{
    const Menu menu = CopyOfMenu(handle);
    std::vector<RECT> rects = BarRects(menu, bar);
    Selection font(dc, MenuFont());
    SetBkMode(dc, TRANSPARENT);
    FillRect(dc, &bar, GetSysColorBrush(COLOR_MENU));
    for (size_t i = 0; i < rects.size(); i++) {
        const MenuItem& item = menu.items[i];
        if (int(i) == menu.marked)
            DrawEdge(dc, &rects[i], menu.isMarkedOpen ? BDR_SUNKENOUTER : BDR_RAISEDINNER, BF_RECT);
        PaintText(dc, item.text, rects[i], DT_CENTER, InkOf(item, false), item.flags & MF_GRAYED);
    }
}

static void PaintCheckMark(HDC dc, POINT corner, HBRUSH ink)
{
    constexpr int tops[] = { 2, 3, 4, 3, 2, 1, 0 };
    for (int top : tops) {
        const RECT stroke = { corner.x, corner.y + top, ++corner.x, corner.y + top + 3 };
        FillRect(dc, &stroke, ink);
    }
}

static void PaintArrow(HDC dc, POINT corner, HBRUSH ink)
{
    for (int i = 0; i < 4; i++) {
        const RECT column = { corner.x + i, corner.y + i, corner.x + i + 1, corner.y + 7 - i };
        FillRect(dc, &column, ink);
    }
}

static void PaintItem(HDC dc, const MenuItem& item, const RECT& rect, bool isMarked)
{
    if (item.IsSeparator()) {
        RECT line = { rect.left + 1, rect.top + separatorHeight / 2 - 1, rect.right - 1, rect.bottom };
        DrawEdge(dc, &line, EDGE_ETCHED, BF_TOP);
        return;
    }
    if (isMarked)
        FillRect(dc, &rect, GetSysColorBrush(COLOR_HIGHLIGHT));
    const int ink = InkOf(item, isMarked);
    const bool isEngraved = item.flags & MF_GRAYED && !isMarked;
    const RECT text = { rect.left + gutter, rect.top, rect.right - gutter, rect.bottom };
    PaintText(dc, NameOf(item), text, DT_LEFT, ink, isEngraved);
    PaintText(dc, ShortcutOf(item), text, DT_RIGHT, ink, isEngraved);
    if (item.flags & MF_CHECKED)
        PaintCheckMark(dc, { rect.left + 5, rect.top + 5 }, GetSysColorBrush(ink));
    if (item.submenu)
        PaintArrow(dc, { rect.right - 10, rect.top + 5 }, GetSysColorBrush(ink));
}

static LRESULT PopupProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_PAINT)
        return DefWindowProcA(window, message, wParam, lParam);
    const Menu menu = CopyOfMenu(reinterpret_cast<HMENU>(GetWindowLongA(window, GWL_USERDATA)));
    const std::vector<RECT> rects = PopupRects(menu);
    PAINTSTRUCT paint;
    const HDC dc = BeginPaint(window, &paint);
    {
        Selection font(dc, MenuFont());
        SetBkMode(dc, TRANSPARENT);
        RECT client;
        GetClientRect(window, &client);
        FillRect(dc, &client, GetSysColorBrush(COLOR_MENU));
        DrawEdge(dc, &client, EDGE_RAISED, BF_RECT);
        for (size_t i = 0; i < rects.size(); i++)
            PaintItem(dc, menu.items[i], rects[i], int(i) == menu.marked);
    }
    EndPaint(window, &paint);
    return 0;
}

static const SystemClass popupClass(popupClassName, PopupProcedure, CS_SAVEBITS, 0);

static HWND ExchangePopup(HMENU handle, HWND popup)
{
    WindowsLock lock;
    Menu* menu = FindMenu(handle);
    if (!menu)
        return nullptr;
    menu->marked = noItem;
    return std::exchange(menu->popup, popup);
}

void ShowMenuPopup(HMENU menu, HWND owner, POINT corner, POINT otherSide)
{
    const std::vector<RECT> rects = PopupRects(CopyOfMenu(menu));
    RECT all = { 0, 0, 2 * gutter, separatorHeight };
    for (const RECT& rect : rects)
        UnionRect(&all, &all, &rect);
    const int width = all.right + popupBorder, height = all.bottom + popupBorder;
    const RECT screen = MonitorAt(corner).whole;
    const int x = corner.x + width <= screen.right ? corner.x : std::min(otherSide.x, screen.right) - width;
    const int y
        = corner.y + height <= screen.bottom ? corner.y : std::min(otherSide.y, screen.bottom) - height;
    const HWND popup = CreateWindowExA(WS_EX_TOOLWINDOW | WS_EX_TOPMOST, popupClassName, "", WS_POPUP,
        std::max<int>(x, screen.left), std::max<int>(y, screen.top), width, height, owner, nullptr, nullptr,
        nullptr);
    SetWindowLongA(popup, GWL_USERDATA, reinterpret_cast<LONG_PTR>(menu));
    ExchangePopup(menu, popup);
    SetWindowPos(popup, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
}

void HideMenuPopup(HMENU menu) { DestroyWindow(ExchangePopup(menu, nullptr)); }

std::vector<RECT> MenuItemRects(HWND handle, HMENU shown)
{
    const Menu menu = CopyOfMenu(shown);
    RECT bar = {}, frame;
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (window && window->menu == shown)
            bar = PartsOf(*window).menu;
    }
    if ((!menu.popup && IsRectEmpty(&bar)) || !GetWindowRect(menu.popup ? menu.popup : handle, &frame))
        return {};
    std::vector<RECT> rects = menu.popup ? PopupRects(menu) : BarRects(menu, bar);
    for (RECT& rect : rects)
        OffsetRect(&rect, frame.left, frame.top);
    return rects;
}

void MarkMenuItem(HWND window, HMENU handle, int index, bool isOpen)
{
    HWND popup;
    {
        WindowsLock lock;
        Menu* menu = FindMenu(handle);
        if (!menu || (menu->marked == index && menu->isMarkedOpen == isOpen))
            return;
        menu->marked = index;
        menu->isMarkedOpen = isOpen;
        popup = menu->popup;
    }
    if (popup)
        InvalidateRect(popup, nullptr, FALSE);
    else
        DrawFrame(window);
}

}

using namespace Layer;

BOOL GetMenuItemRect(HWND window, HMENU menu, UINT position, RECT* onScreen)
{
    const std::vector<RECT> rects = MenuItemRects(window, menu);
    if (position >= rects.size())
        return FALSE;
    *onScreen = rects[position];
    return TRUE;
}
