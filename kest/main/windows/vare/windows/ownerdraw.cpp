// List items in the panel's fonts, colours and bitmaps.
#include "kest/main/windows/vare/bitmaps/draw.h"
#include "kest/main/windows/vare/core/tree.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/windows/controls.h"

constexpr int iconWidth = 21;
constexpr COLORREF red = RGB(255, 0, 0), amber = RGB(255, 190, 0);

static COLORREF StateColor(int state, COLORREF otherwise)
{
    return state == 1 ? red : state == 2 ? amber : otherwise;
}

static void DrawItemText(
    const DRAWITEMSTRUCT& item, int x, const VARE_FONT* font, COLORREF color, bool isCentred = true)
{
    std::string text = ListItemText(item.hwndItem, int(item.itemID));
    HGDIOBJ oldFont = font ? SelectObject(item.hDC, font->font) : nullptr;
    COLORREF oldColor = SetTextColor(item.hDC, color);
    int oldMode = SetBkMode(item.hDC, TRANSPARENT);
    TEXTMETRICA metrics {};
    GetTextMetricsA(item.hDC, &metrics);
    const RECT& rect = item.rcItem;
    int y = isCentred ? (rect.top + rect.bottom - metrics.tmHeight) / 2 : rect.top;
    TextOutA(item.hDC, x, y, text.c_str(), int(text.size()));
    SetBkMode(item.hDC, oldMode);
    SetTextColor(item.hDC, oldColor);
    if (oldFont)
        SelectObject(item.hDC, oldFont);
}

static void Focus(const DRAWITEMSTRUCT& item, int left, int width)
{
    const RECT& rect = item.rcItem;
    RECT focus { left, rect.top, left + width, rect.bottom - 2 };
    DrawFocusRect(item.hDC, &focus);
}

// Malfunctions of a group stand indented below it.
static void DrawMalfunction(const DRAWITEMSTRUCT& item, const VARE_LIST& list, const VARE_PANEL& panel)
{
    constexpr int indent = 22, gap = 5;
    auto malfunction = reinterpret_cast<const MalfunctionItem*>(item.itemData);
    if (!malfunction)
        return;
    const RECT& rect = item.rcItem;
    bool isGrouped = malfunction->isGrouped != 0, isSelected = item.itemState & ODS_SELECTED;
    if (const VARE_BITMAP* icon = malfunction->icon; icon && *icon) {
        int top = rect.top + (Height(rect) - icon->height) / 2;
        VARE_StretchBitmap(rect.left + (isGrouped ? indent : 0), std::max<int>(top, rect.top), iconWidth,
            Height(rect) - 2, 0, 0, icon->width, icon->height, *icon, item.hDC);
    }
    COLORREF normal = IBISgetColor(&panel, list.normal.color);
    if (!isGrouped) {
        DrawItemText(
            item, iconWidth + gap, list.selected.font, StateColor(malfunction->groupState, normal), false);
    } else if (isSelected) {
        DrawItemText(
            item, indent + iconWidth + gap, list.selected.font, IBISgetColor(&panel, list.selected.color));
        Focus(item, rect.left + iconWidth, indent);
    } else {
        DrawItemText(
            item, indent + iconWidth + gap, list.normal.font, StateColor(malfunction->state, normal));
    }
}

// Before the text stands the item's own bitmap, or else that of its look: selected or normal.
static void DrawPlain(const DRAWITEMSTRUCT& item, const VARE_LIST& list, const VARE_PANEL& panel)
{
    constexpr int left = 2, gap = 8, gapWithoutBitmap = 5;
    const RECT& rect = item.rcItem;
    bool isSelected = item.itemState & ODS_SELECTED;
    const VARE_LIST::Look& look = isSelected ? list.selected : list.normal;
    int height = Height(rect) - 2, textX = gapWithoutBitmap;
    if (item.itemData) {
        HDC bitmap = CreateCompatibleDC(item.hDC);
        HGDIOBJ old = SelectObject(bitmap, reinterpret_cast<HGDIOBJ>(item.itemData));
        BitBlt(item.hDC, rect.left + left, rect.top, iconWidth, height, bitmap, 0, 0, SRCCOPY);
        SelectObject(bitmap, old);
        DeleteDC(bitmap);
        textX = left + iconWidth + gap;
    } else if (look.bitmaps) {
        const VARE_BITMAP& bitmap = look.bitmaps->bitmap;
        VARE_StretchBitmap(rect.left + left, rect.top, iconWidth, height, 0, 0, bitmap.width, bitmap.height,
            look.bitmaps, item.hDC);
        textX = left + iconWidth + gap;
    }
    DrawItemText(item, textX, look.font, IBISgetColor(&panel, look.color));
    if (isSelected && look.bitmaps)
        Focus(item, rect.left + left, iconWidth);
}

// White letters need a dark ground.
static HBRUSH GroundOf(const VARE_LIST& list, const VARE_PANEL& panel)
{
    const bool isDark = IBISgetColor(&panel, list.normal.color) == RGB(255, 255, 255);
    return static_cast<HBRUSH>(GetStockObject(isDark ? BLACK_BRUSH : WHITE_BRUSH));
}

HBRUSH IBISgetListGround(HWND window, HWND control)
{
    VARE_PANEL* panel = PanelOfControl(window, control);
    const VARE_LIST* list = panel ? FindByWindow(panel->lists, control) : nullptr;
    return list && list->isOwnerDrawn ? GroundOf(*list, *panel) : nullptr;
}

static void DrawListItem(const DRAWITEMSTRUCT& item, VARE_PANEL& panel)
{
    const VARE_LIST* list = FindByWindow(panel.lists, item.hwndItem);
    bool isDrawn = item.itemAction & (ODA_DRAWENTIRE | ODA_SELECT);
    if (!list || item.itemID == UINT(-1) || !isDrawn)
        return;
    if (SameIgnoringCase(list->name, "Directory")) {
        if (list->draw)
            list->draw(&item);
        return;
    }
    FillRect(item.hDC, &item.rcItem, GroundOf(*list, panel));
    if (SameIgnoringCase(list->name, "MALFUNCTION"))
        DrawMalfunction(item, *list, panel);
    else
        DrawPlain(item, *list, panel);
}

void IBISdrawListItem(HWND window, WPARAM, const DRAWITEMSTRUCT* item)
{
    VARE_PANEL* panel = item->CtlType == ODT_LISTBOX ? PanelOfControl(window, item->hwndItem) : nullptr;
    if (panel)
        DrawListItem(*item, *panel);
}

void IBISdrawComboItem(HWND window, WPARAM, const DRAWITEMSTRUCT* item)
{
    const VARE_COMBO* combo = IBISfindComboByWindow(PanelOfControl(window, item->hwndItem), item->hwndItem);
    if (item->CtlType == ODT_COMBOBOX && combo && combo->draw)
        combo->draw(item);
}

// A list box asks for the height while it is being created.
void IBISmeasureListItem(HWND window, WPARAM, MEASUREITEMSTRUCT* item)
{
    const VARE_LIST* list = item->CtlType == ODT_LISTBOX ? ListBeingMade(window) : nullptr;
    if (list)
        item->itemHeight = UINT(ListItemHeight(*list));
}

void IBISmeasureComboItem(HWND, WPARAM, MEASUREITEMSTRUCT* item)
{
    constexpr UINT height = 32;
    if (item->CtlType == ODT_COMBOBOX)
        item->itemHeight = height;
}
