// Measuring and drawing a selection menu.
#pragma once

#include "kest/lessons/engine/pictures.h"
#include "kest/lessons/events/ask/menu.h"
#include "kest/lessons/events/ask/menucanvas.h"

// A menu as its window shows it. Painting only reads it.
struct MenuView {
    MenuRect Client() const;

    const HWND window;
    YLPE_MenuEvData& menu;
    const YLPE_BitmapImage& tile;
    HDC screenCopy = nullptr; // of what lies behind the window
    int scrollPosition = 0; // the first item that shows
    int highlighted = -1;

    // What PlaceItems has found.
    std::vector<MenuRect> shown {}; // the items from the scroll position on
    bool hasScrollButtons = false; // not all find room
};

SIZE YLPE_MenuTextSize(std::string_view text, const LOGFONTA& font);
SIZE YLPE_MenuItemSize(const MenuBoxStyle& style, const YLPE_MenuItem& item); // with border and margins

struct FittedItems {
    int count = 0, widest = 0;
};
// Counts the items that fit between top and bottom, and sets their heights.
FittedItems YLPE_MenuFitItems(const MenuColumn& column, std::span<YLPE_MenuItem> items, int top, int bottom);

constexpr int menuMargin = 10; // below the items, and beside them

MenuRect QuestionRect(const MenuQuestion& question);
MenuRect FirstItemRect(const YLPE_MenuEvData& menu, int height);
void PlaceItems(MenuView& view);
// Places the items, and then the scroll buttons. Due before the next painting when the record, the window's
// size or the scroll position has changed.
void SettleMenu(MenuView& view);

// All of it, as far as the canvas reaches.
void DrawMenu(MenuCanvas& canvas, const MenuView& view);

void YLPE_MenuDrawBackground(MenuCanvas& canvas, const MenuView& view);
void YLPE_MenuDrawBorder(MenuCanvas& canvas, const YLPE_MenuBorder& border, const MenuRect& rect);
void YLPE_MenuDrawItem(MenuCanvas& canvas, const MenuColumn& column, std::string_view text,
    const MenuRect& rect, bool isHighlighted);
