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

    // The mouse event of the frame. Without one, the kind is 0 and the rest tells where the pointer is.
    POINT mouse {};
    HWND mouseWindow = nullptr;
    int mouseKind = 0; // a MouseKind: 1 pressed, 2 released
    int mouseSource = 0; // a MouseSource: 0 left button, 1 right button

    std::vector<std::string> layoutNames; // of the configuration that a lesson or the editor has loaded
    std::vector<PanelTableRow> panels; // sorted by name
    std::vector<HotspotRow> hotspots; // of the panel that was asked for
    bool hotspotsPublished = false, configurationLoaded = false;

    // The panel that the layout editor follows. The place may also be that of a floating panel just shown.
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
