// Drawing on panels: where a panel's drawing goes, its background, and what all kinds of items share.
#pragma once

#include "kest/main/windows/vare/core/places.h"

struct VARE_PANEL;
struct VARE_BITMAPSET;
struct VARE_RECT;

// While a panel's window paints, everything is drawn through its paint context.
struct PaintState {
    HDC dc = nullptr; // null outside of painting
    HWND window = nullptr;
    HRGN updateRegion = nullptr; // what a scrolled panel has to draw anew
    int dimPercent = 0; // of the panel that is drawn
    bool isForOneItem = false; // the repaint was caused by a single text or highlight
};
extern PaintState painting;

// A memory context with a bitmap of the screen's size.
struct MemoryDevice {
    HDC dc = nullptr;
    HBITMAP bitmap = nullptr;
    int width = 0, height = 0;
};
extern MemoryDevice drawingDevice; // bitmaps are composed in it
extern MemoryDevice paintDevice; // windows with sub-panels are painted in it
void IBIScreateMemoryDC();
void IBIScreatePaintMemoryDC();
void DestroyMemoryDevices();

HDC IBISgetPanelDC(HWND window);
void IBISreleasePanelDC(HWND window, HDC dc);

// The context for drawing on a panel in the panel's own coordinates, wherever the panel is shown: in its own
// window, scrolled, or inside its parent's.
class PanelCanvas {
public:
    PanelCanvas(const VARE_PANEL* panel, HWND window, HDC given = nullptr);
    ~PanelCanvas();
    PanelCanvas(const PanelCanvas&) = delete;

    HDC dc = nullptr;
    HWND window = nullptr;

private:
    bool isGiven;
};

// Places a panel, makes or shows its window and draws it.
bool IBISnew(VARE_PANEL* panel, int x, int y, int width, int height, bool show);

bool IBISbmap(HWND window, int x, int y, VARE_BITMAPSET* set, VARE_PANEL* panel, bool frame);
void IBISdrawPanelBackground(VARE_PANEL* panel); // and its items
// Erases a part of a panel to its background.
bool IBISdrawPanelArea(HWND window, int x, int y, int width, int height, VARE_PANEL* panel, HDC dc = nullptr);
bool IBISdrawPanelBitmapPart(
    HWND window, int x, int y, int width, int height, VARE_PANEL* panel, bool margin, HDC dc = nullptr);
bool IBISdrawRectItem(
    VARE_PANEL* panel, HWND window, const RECT* rect, int penColor, int fillColor, HDC dc = nullptr);
bool IBISdrawRect(VARE_PANEL* panel, HWND window, const VARE_RECT* rect);
// White outline, black filling; a value above 254 leaves either out.
bool IBISdrawEllipse(VARE_PANEL* panel, HWND window, const RECT* rect, int brush, int pen);
