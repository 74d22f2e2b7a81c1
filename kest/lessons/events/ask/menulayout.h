// A menu's first layout, and the mouse in its window: the highlight, and the author's dragging of its boxes.
#pragma once

#include "kest/lessons/events/ask/menudraw.h"

// Gives sizes and places to what has none yet.
void YLPE_MenuInitLayout(YLPE_MenuEvData& menu);

// In the order of the cursors in MenuMouse::Cursor.
enum class MenuZone { outside, inside, left, right, top, bottom, topLeft, topRight, bottomLeft, bottomRight };

MenuZone YLPE_MenuRectHitZone(const MenuRect& rect, POINT point, int margin);

struct MenuHit {
    struct Item {
        std::string_view text;
        MenuRect rect;
    };

    int index = -1; // of the item under the point; -1 for none
    std::optional<Item> underPoint {}, leftBehind {}; // the second is the highlighted one, if that is another
};
MenuHit YLPE_MenuItemHitTest(const MenuView& view, POINT point);

struct MenuMouse {
    enum Element { none, questionBox, itemColumn };

    LPCSTR Cursor() const;

    const bool isEditing; // else the mouse only highlights and chooses
    Element tracked = none;
    MenuZone zone = MenuZone::outside;
    MenuRect outline {}; // of the tracked element
    bool isDragging = false;
    std::optional<POINT> lastTested {};
    POINT lastDragged {};
};

void YLPE_MenuMouseMove(MenuView& view, MenuMouse& mouse, POINT point);
void YLPE_MenuLayoutBeginDrag(const MenuView& view, MenuMouse& mouse, POINT point);
int YLPE_MenuMouseUp(MenuView& view, MenuMouse& mouse); // the highlighted item, or -1
