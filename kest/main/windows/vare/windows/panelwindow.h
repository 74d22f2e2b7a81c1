// The windows of panels: their class, making, placing, painting, cursors and keys.
#pragma once

#include <windows.h>

struct VARE_PANEL;

int IBISregisterClass();
HWND IBIScreatePanelWindow(VARE_PANEL* panel, HINSTANCE instance, HWND mainWindow, bool show);
void IBISplacePanelWindow(VARE_PANEL* panel);
LRESULT IBISpanelWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT IBISmessageHook(int code, WPARAM wParam, LPARAM lParam);

// Closed by the user: the next show makes a new window.
void ForgetPanelWindow(VARE_PANEL* panel);

void IBISsetEditMode(bool on); // layouts are edited: clicks choose panels
VARE_PANEL* IBISgetEditModePanel();
void ForgetActivePopup(); // before the layouts go that it points into

struct PanelWindowState {
    VARE_PANEL* editPanel = nullptr; // last chosen, or dragged
    bool editMode = false;
    bool isKeyDown = false;
    int keyCode = 0;
    bool isSizing = false; // the user pulls a border
    bool isChangingBars = false; // ignore the messages that this causes
    void (*onCharacter)(WPARAM character, LPARAM keyData) = nullptr;
};
extern PanelWindowState panelWindows;
