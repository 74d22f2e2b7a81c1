// What the panel system publishes: the events of the frame, and what is on the screen.
#pragma once

#include <string>
#include <vector>
#include <windows.h>

struct VARE_EVENTREC;
struct VARE_PANEL;

struct PanelTableRow {
    std::string name, caption;
    std::vector<SIZE> sizes; // of its backgrounds, each once
    bool inLayouts = false, hasSubPanels = false;
    VARE_PANEL* panel = nullptr;
};

struct HotspotRow {
    std::string name;
    bool locked = false;
};

struct CIBSInterface {
    const VARE_EVENTREC* currentEvent = nullptr; // the one being dispatched

    // The mouse event of the frame: none without a window.
    POINT mouse {};
    HWND mouseWindow = nullptr;
    int mouseKind = 0; // 1 down, 2 up
    int mouseSource = 0; // 0 left button, 1 right button

    std::vector<std::string> layoutNames; // of the configuration loaded on request
    std::vector<PanelTableRow> panels; // sorted by name
    std::vector<HotspotRow> hotspots; // of the panel that was asked for
    bool hotspotsPublished = false, configurationLoaded = false;

    // The panel that was placed last, or is followed in the layout editor.
    std::string placedPanel;
    int x = 0, y = 0, width = 0, height = 0, scrollX = 0, scrollY = 0;
    double scaleX = 0, scaleY = 0;
    bool placedPanelClosed = false, rightButton = false, keyDown = false, doubleClick = false;
    int keyCode = 0;
    bool keyIsNew = false; // not auto-repeated
    bool withControl = false, withShift = false; // held when that key went down

    int selectorParentPlacement = 0; // 0 while the screen selector's parent isn't on the screen
    std::string movablePanel;
    bool backgroundRequest = false;
    COLORREF backgroundColour = 0;
    int designWidth = 0, designHeight = 0;
};
