#include "kest/main/windows/vare/windows/panelwindow.h"

int IBISregisterClass() { return {}; }
HWND IBIScreatePanelWindow(VARE_PANEL*, HINSTANCE, HWND, bool) { return {}; }
void IBISplacePanelWindow(VARE_PANEL*) { }
LRESULT IBISpanelWndProc(HWND, UINT, WPARAM, LPARAM) { return {}; }
LRESULT IBISmessageHook(int, WPARAM, LPARAM) { return {}; }
void ForgetPanelWindow(VARE_PANEL*) { }
void IBISsetEditMode(bool) { }
VARE_PANEL* IBISgetEditModePanel() { return {}; }
void ForgetActivePopup() { }
PanelWindowState panelWindows;
