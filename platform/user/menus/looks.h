// How menus look: as a bar in a window's frame, and as pop-up windows.
#pragma once

#include "platform/user/menus/menu.h"

namespace Layer {

void PaintMenuBar(HDC dc, HMENU menu, const RECT& bar);

// Shows the menu at a point of the screen. Where it doesn't fit it ends at `otherSide` instead.
void ShowMenuPopup(HMENU menu, HWND owner, POINT corner, POINT otherSide);
void HideMenuPopup(HMENU menu);
constexpr int popupBorder = 3;

// On the screen: the items of a menu that is shown as a pop-up, or as the window's bar.
std::vector<RECT> MenuItemRects(HWND window, HMENU menu);

void MarkMenuItem(HWND window, HMENU menu, int index, bool isOpen);

}
