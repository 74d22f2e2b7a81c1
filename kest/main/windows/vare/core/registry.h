// The panel tree and everything done to panels as wholes. Only the simulation thread uses it.
#pragma once

#include "kest/main/windows/vare/core/history.h"
#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/files/lines.h"

struct VARE_CONFIG;
struct VARE_LAYOUTPANEL;

// The bar that lists the layouts, as the top panel file places it.
struct ConfigurationBar {
    std::string file; // the layouts that it lists
    int side = 0, options = 0;
    bool isInFractions = false; // of the screen; else in pixels of the design size
    int designWidth = 0, designHeight = 0;
    double width = 0, height = 0, x = 0, y = 0;
};

struct VARE_SETTINGS {
    std::string folder; // of panel files; several are separated by commas
    int screenWidth = 0, screenHeight = 0; // of the primary screen
    int navigatorItemHeight = 0;
    int inputDevices = 0;
    bool hideCursorOnHold = false;
    ConfigurationBar bar;
};
extern VARE_SETTINGS panelSettings;

struct PanelSystem {
    HINSTANCE instance = nullptr;
    HWND mainWindow = nullptr;
    VARE_PANEL* root = nullptr; // IBISdestroyPanel frees it
    VARE_CONFIG* config = nullptr; // whose layouts are in use
    int screenWidth = 0, screenHeight = 0; // that layouts are scaled to

    bool isInitialised = false;
    bool isBusy = false; // panels are being freed: no window finds its panel
    bool isOnHold = false;
    bool isCursorShown = true;
};
extern PanelSystem panelSystem;

bool IBISinitPanels(); // once
void IBISinit(HINSTANCE instance, HWND mainWindow);
void IBISsetScreenSize(int width, int height);
void IBISprepareTree(); // once all panel files are loaded: look-ups search sorted panels
void IBISsortPanel(VARE_PANEL* panel);
void IBISdestroyPanel(VARE_PANEL* panel); // with the root the panel system ends

// By name or file name, at or up to two levels below start; what follows a comma doesn't count.
VARE_PANEL* IBISfindPanel(VARE_PANEL* start, Text name);
VARE_PANEL* IBISgetVisiblePanel(Text name);
VARE_PANEL* IBISgetPanelFromWindow(HWND window);
VARE_LAYOUTPANEL* IBISfindLayoutRow(Text panel); // in the current layout

// An item with the panel that carries it.
template <typename Item> struct FoundItem {
    VARE_PANEL* panel = nullptr;
    Item* item = nullptr;

    explicit operator bool() const { return item != nullptr; }
    Item* operator->() const { return item; }
};

template <typename Item>
FoundItem<Item> FindItem(std::vector<Item> VARE_PANEL::*items, VARE_PANEL* root, Text panelName, Text name)
{
    VARE_PANEL* panel = IBISfindPanel(root, panelName);
    return { panel, panel ? FindByName(panel->*items, name) : nullptr };
}

// Drawn inside its parent's window instead of its own.
bool IBISisInParentWindow(const VARE_PANEL* panel, HWND window);
// The next sibling that it covers, counted from 1; 0 when there is no more.
int IBISpanelOverlaps(const VARE_PANEL* panel, int after = 0);
bool IBISanyPanelOversize(const VARE_PANEL* panel);

// Places a panel, makes or shows its window and draws it. Without a size it gets that of its background.
bool IBISnew(VARE_PANEL* panel, int x, int y, int width, int height, bool show);
bool IBISclosePanel(VARE_PANEL* panel, bool destroy);
bool IBISrefreshPanel(Text panel);
void IBISredrawPanel(VARE_PANEL* panel);
void IBISsetPanelDim(int percent, VARE_PANEL* panel); // and all below it; null for the root
void IBISsetPanelDimByName(Text panel, int percent);
void HoldPanels(bool hold); // the lesson does: nothing scrolls or zooms, and new panels wait for the end
void IBISrefresh(char mouseKind, VARE_PANEL* root); // once a frame

// For the lesson player.
int IBISgetVisiblePanelName(int from, char* name);
const char* IBISgetPanelName(int number);
HWND IBISgetPanelScreenRect(Text panel, RECT* rect);
bool IBISgetPanelScale(Text panel, int* x, int* y, float* scaleX, float* scaleY);
