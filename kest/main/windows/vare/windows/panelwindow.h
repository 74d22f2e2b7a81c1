// The windows of panels: their class, making, placing, painting, cursors and keys.
#pragma once

#include <windows.h>

struct VARE_PANEL;

constexpr auto panelWindowClass = "VARE_WINDOW";
int IBISregisterClass();
bool RegisterPanelClass(const char* name, WNDPROC procedure, UINT style = 0); // unless it is known
// Makes a panel's window, or shows again the one that it has. The root panel stands for the main window.
HWND IBIScreatePanelWindow(VARE_PANEL* panel, HINSTANCE instance, HWND mainWindow, bool show);
void IBISplacePanelWindow(VARE_PANEL* panel);
LRESULT IBISpanelWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT IBISmessageHook(int code, WPARAM wParam, LPARAM lParam); // hands every message on

DWORD PanelWindowStyle(int flags);
void DestroyPanelWindow(VARE_PANEL& panel);
void ClosedByUser(VARE_PANEL& panel); // its window goes

void IBISsetEditMode(bool on); // layouts are edited: clicks choose panels
VARE_PANEL* IBISgetEditModePanel();

struct PanelWindowState {
    VARE_PANEL* editPanel = nullptr; // last chosen, or dragged
    bool editMode = false;
    bool isKeyDown = false; // a key has gone down since the last frame
    bool isKeyNew = false; // and not only as the repeat of a held one
    int keyCode = 0;
    bool withControl = false, withShift = false; // held when it went down
    bool isSizing = false; // the user pulls a border
    bool holdsMouse = false; // has captured it since a press
    bool isPlacing = false; // the program moves a window: WM_MOVE and WM_SIZE are ignored
    void (*onCharacter)(WPARAM character, LPARAM keyData) = nullptr;
};
extern PanelWindowState panelWindows;
