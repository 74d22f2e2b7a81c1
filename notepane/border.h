// The sunken border, which lies partly in the window and partly around it in its parent.
#pragma once

#include <windows.h>

struct SystemValues {
    COLORREF textColor = GetSysColor(COLOR_WINDOWTEXT);
    SIZE border = { GetSystemMetrics(SM_CXBORDER), GetSystemMetrics(SM_CYBORDER) };
    SIZE scrollBars = { GetSystemMetrics(SM_CXVSCROLL), GetSystemMetrics(SM_CYHSCROLL) };
};
extern thread_local SystemValues systemValues; // controls live on several threads

void DrawSunkenBorder(HWND window, HDC dc); // without a DC into one of its own
void InvalidateSunkenBorder(HWND window); // in the parent, before the window moves away
