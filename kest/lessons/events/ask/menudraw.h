// Measuring and drawing a selection menu.
#pragma once

#include "kest/lessons/engine/pictures.h"
#include "kest/lessons/events/ask/menu.h"
#include "kest/lessons/events/ask/menucanvas.h"

// A menu as its window shows it.
struct MenuView {
    MenuRect Client() const;

    const HWND window;
    YLPE_MenuEvData& menu;
    const YLPE_BitmapImage& tile;
    HDC screenCopy = nullptr; // of what lies behind the window
    int scrollPosition = 0; // the first item that shows
    int highlighted = -1;
};

SIZE YLPE_MenuTextSize(std::string_view text, const LOGFONTA& font);
SIZE YLPE_MenuItemSize(const MenuBoxStyle& style, const YLPE_MenuItem& item); // with border and margins

struct FittedItems {
    int count = 0, widest = 0;
};
// Those that fit between top and bottom; they get their heights.
FittedItems YLPE_MenuFitItems(const MenuColumn& column, std::span<YLPE_MenuItem> items, int top, int bottom);

MenuRect QuestionRect(const MenuQuestion& question);
MenuRect FirstItemRect(const YLPE_MenuEvData& menu, int height);
bool HasScrollButtons(const MenuView& view); // where not all items find room
std::vector<MenuRect> ShownItems(const MenuView& view); // from the scroll position on

// All of it, as far as the canvas reaches. The scroll buttons are placed on the way.
void DrawMenu(MenuCanvas& canvas, const MenuView& view);

void YLPE_MenuDrawBackground(MenuCanvas& canvas, const MenuView& view);
void YLPE_MenuDrawBorder(MenuCanvas& canvas, const YLPE_MenuBorder& border, const MenuRect& rect);
void YLPE_MenuDrawItem(MenuCanvas& canvas, const MenuColumn& column, std::string_view text,
    const MenuRect& rect, bool isHighlighted);
