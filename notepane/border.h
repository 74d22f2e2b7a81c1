// The sunken border: its inner lines lie in the window, its outer ones around that, in the parent window.
#pragma once

#include <windows.h>

struct SystemValues {
    COLORREF textColor = GetSysColor(COLOR_WINDOWTEXT);
    SIZE border = { GetSystemMetrics(SM_CXBORDER), GetSystemMetrics(SM_CYBORDER) };
    SIZE scrollBars = { GetSystemMetrics(SM_CXVSCROLL), GetSystemMetrics(SM_CYHSCROLL) };
};
extern thread_local SystemValues systemValues; // controls live on several threads

void DrawSunkenBorder(HWND window, HDC dc); // gets the window's DC itself when that is null
void InvalidateSunkenBorder(HWND window); // in the parent, before the window moves away
