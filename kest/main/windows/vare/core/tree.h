// The panel tree, its settings, and how panels and items are found in it.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/panel.h"

struct VARE_CONFIG;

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
    int windowBasedPanning = 0; // read from options.dat, and used by nothing
    int inputDevices = 0;
    bool hideCursorOnHold = false;
    ConfigurationBar bar;
};
extern VARE_SETTINGS panelSettings;

struct PanelSystem {
    HINSTANCE instance = nullptr;
    HWND mainWindow = nullptr;
    VARE_PANEL* root = nullptr; // IBISdestroyPanel frees it
    VARE_CONFIG* ownConfig = nullptr; // read at start
    VARE_CONFIG* config = nullptr; // whose layouts are in use: the own one, or one that a lesson has loaded
    int screenWidth = 0, screenHeight = 0; // that layouts are scaled to
    SIZE virtualScreen {}; // that the main window scrolls over; 0 where there is none

    bool isInitialised = false;
    bool isBusy = false; // panels are being freed: no window finds its panel
    bool isOnHold = false;
    bool isCursorShown = true;
};
extern PanelSystem panelSystem;

// Panels have been drawn anew, moved or laid out; the shell clears it after each frame.
inline bool IBISrepaintPending = false;

// By name, up to two levels below start; start itself also by its file name. A comma ends the name.
VARE_PANEL* IBISfindPanel(VARE_PANEL* start, Text name);
VARE_PANEL* IBISgetVisiblePanel(Text name);
VARE_PANEL* IBISgetPanelFromWindow(HWND window);

// Also the panels of groups, which a layout may show one by one.
void EachPanelBelow(const VARE_PANEL& start, const auto& visit)
{
    for (const auto& panel : start.subPanels) {
        visit(*panel);
        EachPanelBelow(*panel, visit);
    }
}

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

template <typename Item>
FoundItem<Item> FindItem(std::vector<Item> VARE_PANEL::*items, VARE_PANEL* root, Text panelName, int index)
{
    VARE_PANEL* panel = IBISfindPanel(root, panelName);
    bool isThere = panel && index >= 0 && index < int((panel->*items).size());
    return { panel, isThere ? &(panel->*items)[index] : nullptr };
}

// An item's place among those of its kind; -1 when there is none of that name.
template <typename Item>
int FindItemIndex(std::vector<Item> VARE_PANEL::*items, VARE_PANEL* root, Text panelName, Text name)
{
    FoundItem found = FindItem(items, root, panelName, name);
    return found ? int(found.item - (found.panel->*items).data()) : -1;
}

// Drawn inside its parent's window: no window of its own shows, or `window` is the parent's.
bool IBISisInParentWindow(const VARE_PANEL* panel, HWND window);
// The next sibling that it covers, counted from 1; 0 when there is no more.
int IBISpanelOverlaps(const VARE_PANEL* panel, int after = 0);
bool IBISanyPanelOversize(const VARE_PANEL* panel);
