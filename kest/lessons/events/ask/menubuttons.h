// The two scroll buttons of a menu's window. Beneath each, two windows hold its normal and its greyed bitmap.
#pragma once

#include <windows.h>

constexpr int scrollUpButton = 15101, scrollDownButton = 15102; // as in menu.res

void MakeScrollFaces(HWND menu);
void FreeScrollFaces(HWND menu);
void DrawScrollButton(HWND menu, const DRAWITEMSTRUCT& button);

SIZE ScrollButtonSize(HWND menu);
void ShowScrollButtons(HWND menu, POINT corner, bool canGoUp, bool canGoDown); // side by side
void HideScrollButtons(HWND menu);
