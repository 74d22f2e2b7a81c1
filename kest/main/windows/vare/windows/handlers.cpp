#include "kest/main/windows/vare/windows/handlers.h"

bool TakeMouseEvent(VARE_MOUSEEVENT*) { return {}; }
void EmptyMouseQueue() { }
int IBISqueueMouseMessage(HWND, UINT, WPARAM, LPARAM) { return {}; }
int IBISdispatchKey(VARE_PANEL*, UINT, unsigned) { return {}; }
void IBISonScroll(HWND, UINT, WPARAM, LPARAM) { }
void IBISonCommand(HWND, WPARAM, LPARAM) { }
LRESULT IBISonNotify(HWND, WPARAM, NMHDR*) { return {}; }
void IBISonMoveSize(HWND, UINT, WPARAM, LPARAM) { }
void IBISkeepAspect(RECT*, const RECT&) { }
void IBISwheelZoom(int) { }
void IBISdrawListItem(HWND, WPARAM, const DRAWITEMSTRUCT*) { }
void IBISdrawComboItem(HWND, WPARAM, const DRAWITEMSTRUCT*) { }
void IBISmeasureListItem(HWND, WPARAM, MEASUREITEMSTRUCT*) { }
void IBISmeasureComboItem(HWND, WPARAM, MEASUREITEMSTRUCT*) { }
WindowSignals windowSignals;
