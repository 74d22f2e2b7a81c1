// What panel windows do with keys, a new place or size, and what their child controls tell.
#pragma once

#include <windows.h>

struct VARE_PANEL;

int IBISdispatchKey(VARE_PANEL* panel, UINT message, unsigned key);
void IBISonCommand(HWND window, WPARAM wParam, LPARAM lParam);
LRESULT IBISonNotify(HWND window, WPARAM wParam, NMHDR* notification);
void IBISonMoveSize(HWND window, UINT message, WPARAM wParam);
void IBISkeepAspect(RECT* rect, const RECT& design);
