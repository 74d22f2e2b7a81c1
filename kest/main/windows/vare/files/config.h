// Panel configuration files: named layouts that say which panels stand where.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <algorithm>
#include <openfile.h>
#include <optional>
#include <string>
#include <vector>

struct VARE_PANEL;

// Every picture of a panel is stretched to its place: a wild size would take the machine's memory. A large
// panel may have four times the width and height of a monitor with 2560 x 1440 pixels.
struct PlaceLimits {
    static constexpr int longestSide = 16'384, largestArea = 10'240 * 5'760;
};

// A place as the file gives it, in pixels of the design size, and as a part of that size.
struct VARE_PLACEMENT {
    bool operator==(const VARE_PLACEMENT&) const = default;

    Box pixels;
    float x = 0, y = 0, width = 0, height = 0;

    // Within the limits, whatever the file says.
    Box PartOf(SIZE whole) const
    {
        auto within = [](double length) {
            return Pixels(std::clamp<double>(length, -PlaceLimits::longestSide, PlaceLimits::longestSide));
        };
        const int across = within(width * whole.cx), down = within(height * whole.cy);
        return { within(x * whole.cx), within(y * whole.cy), across,
            std::min(down, PlaceLimits::largestArea / std::max(across, 1)) };
    }
};

// A click on the panel opens it at another place, and closes it again.
struct VAREPopupPlacement {
    bool operator==(const VAREPopupPlacement&) const = default;

    bool editPopup = false; // open
    VARE_PLACEMENT rect, windowRect;

    bool HasSize() const { return rect.pixels.width >= 1 && rect.pixels.height >= 1; }
};

enum LayoutPanelKind : BYTE {
    plainPanel,
    virtualPanel, // a large panel, scrolled and zoomed in a window
    movablePanel,
    screenSelectorParent,
    popupPanel,
    popupIconPanel, // one large button while closed
};

struct VARE_LAYOUTPANEL {
    bool operator==(const VARE_LAYOUTPANEL&) const = default;

    std::string name;
    VARE_PANEL* panel = nullptr;
    VARE_PLACEMENT rect; // of the whole panel
    VARE_PLACEMENT windowRect; // of its window, which is smaller for a virtual panel
    int viewportX = 0, viewportY = 0; // how far a virtual panel is scrolled
    float scaleX = 1, scaleY = 1;
    LayoutPanelKind kind = plainPanel;
    VAREPopupPlacement popup;
};

struct VARE_LAYOUT {
    bool operator==(const VARE_LAYOUT&) const = default;

    std::string name;
    bool isVirtual = false; // it has a virtual panel, which the navigator maps
    bool isScalable = true; // follows the screen's size
    bool isVisible = true; // for the navigator
    std::vector<VARE_LAYOUTPANEL> panels;
};

struct VARE_CONFIG {
    std::string fileName;
    std::vector<VARE_LAYOUT> layouts;
    static constexpr int notKnownYet = -1, isGone = -2;
    int currentLayout = notKnownYet; // isGone: panels stand as in a snapshot whose layout isn't here
    std::string currentName; // of the layout applied last
    std::string defaultLayout;
    int designWidth = 0, designHeight = 0;
    std::vector<SIZE> designSizes;
    std::optional<COLORREF> backgroundColor;
};

extern VARE_CONFIG layoutEditorConfig; // what the layout editor works on
constexpr int layoutCapacity = 100, panelCapacity = 200; // in the editor: a file's layouts, a layout's panels

int IBISloadConfig(Text path, VARE_CONFIG* config, bool forEditor = false); // 0, or 1 on any failure
// As they stand in the file, whatever else is wrong with it. Any thread may ask.
std::vector<std::string> LayoutNamesIn(Text path);
// The file is replaced as a whole or stays as it was; backups and messages are the caller's.
bool IBISwriteConfig(Text path, const VARE_CONFIG* config);
int IBIScfgAlloc(Text path, VARE_CONFIG* config);
VARE_CONFIG* IBIScfgFree(VARE_CONFIG* config);
bool IBIScfgGetBackground(const VARE_CONFIG* config, COLORREF* color);
const char* IBIScfgDefaultName(const VARE_CONFIG* config);
VARE_LAYOUT* IBISfindConfig(Text layout, VARE_CONFIG* config);

// Null means the panel system's own configuration.
int IBIScfgIndexOf(Text layout, VARE_CONFIG* config);
VARE_LAYOUT* IBIScfgCurrent(VARE_CONFIG* config); // null when it is gone

// The default layout, else the first visible one. An invisible one may be no more than a table of places.
int FirstLayoutToShow(const VARE_CONFIG& config);

// Looks for the file's name in the panel folders, then as given.
FilePointer IBISfopenSearch(Text path, const char* mode);
std::optional<std::string> ReadFromPanelFolders(Text path);
