// A menu's first layout, and the mouse in its window: the highlight, and the author's dragging of its boxes.
#pragma once

#include "kest/lessons/events/ask/menudraw.h"

// Gives sizes and places to what has none yet.
void YLPE_MenuInitLayout(YLPE_MenuEvData& menu);

enum class MenuZone { outside, inside, left, right, top, bottom, topLeft, topRight, bottomLeft, bottomRight };

MenuZone YLPE_MenuRectHitZone(const MenuRect& rect, POINT point, int margin);
int YLPE_MenuItemHitTest(const MenuView& view, POINT point); // -1 for none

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
int YLPE_MenuMouseUp(const MenuView& view, MenuMouse& mouse); // the highlighted item, or -1
