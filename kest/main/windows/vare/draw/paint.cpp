#include "kest/main/windows/vare/draw/paint.h"

PaintState painting;
MemoryDevice drawingDevice;
MemoryDevice paintDevice;
void IBIScreateMemoryDC() { }
void IBIScreatePaintMemoryDC() { }
void DestroyMemoryDevices() { }
HDC IBISgetPanelDC(HWND) { return {}; }
void IBISreleasePanelDC(HWND, HDC) { }
bool IBISnew(VARE_PANEL*, int, int, int, int, bool) { return {}; }
bool IBISbmap(HWND, int, int, VARE_BITMAPSET*, VARE_PANEL*, bool) { return {}; }
void IBISdrawPanelBackground(VARE_PANEL*) { }
bool IBISdrawPanelArea(HWND, int, int, int, int, VARE_PANEL*, HDC) { return {}; }
bool IBISdrawPanelBitmapPart(HWND, int, int, int, int, VARE_PANEL*, bool, HDC) { return {}; }
bool IBISdrawRectItem(VARE_PANEL*, HWND, const RECT*, int, int, HDC) { return {}; }
bool IBISdrawRect(VARE_PANEL*, HWND, const VARE_RECT*) { return {}; }
bool IBISdrawEllipse(VARE_PANEL*, HWND, const RECT*, int, int) { return {}; }
PanelCanvas::PanelCanvas(const VARE_PANEL*, HWND, HDC) { }
PanelCanvas::~PanelCanvas() { }
