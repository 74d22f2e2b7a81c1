// A panel: what its file gave it, where it stands and how it is shown.
#pragma once

#include "kest/main/windows/vare/bitmaps/sets.h"
#include "kest/main/windows/vare/core/places.h"
#include "kest/main/windows/vare/items/animations.h"
#include "kest/main/windows/vare/items/combos.h"
#include "kest/main/windows/vare/items/drawobjects.h"
#include "kest/main/windows/vare/items/edits.h"
#include "kest/main/windows/vare/items/elements.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/items/imagelists.h"
#include "kest/main/windows/vare/items/knobs.h"
#include "kest/main/windows/vare/items/lists.h"
#include "kest/main/windows/vare/items/listviews.h"
#include "kest/main/windows/vare/items/regions.h"
#include "kest/main/windows/vare/items/shapes.h"
#include "kest/main/windows/vare/items/simple.h"
#include "kest/main/windows/vare/items/sliders.h"
#include "kest/main/windows/vare/items/texts.h"
#include "kest/main/windows/vare/items/treeviews.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

enum PanelWindowFlags { // as "@BORDER_STYLE" in panel files
    withoutFrame = 1,
    alwaysOnTop = 2, // set when the window is made
    withBorder = 4,
    inMainWindow = 8, // else a floating panel may leave it
    withSizingFrame = 16, // floating
};

struct VARE_PANEL {
    std::string name; // the key of every look-up; at most 49 characters, as snapshots keep it
    std::string fileName; // without extension
    std::string folder;
    std::string caption;
    std::string title, description, author, project;
    int graphics = 0;
    int borderStyle = 0; // the window flags that its file gives; 0 for none

    VARE_PANEL* parent = nullptr; // none for the root, which stands for the main window
    std::vector<std::unique_ptr<VARE_PANEL>> subPanels; // sorted by name once everything is loaded

    HWND window = nullptr;
    int windowFlags = withoutFrame | inMainWindow;
    bool isVisible = false;
    bool isVirtual = false; // larger than its window, which scrolls over it
    bool isFloating = false; // the user can drag it
    bool overlaps = false; // comes to the top when shown, and may cover others
    bool isInLayouts = true; // offered to the layout editor
    bool isLeftToItself = false; // layouts pass it over
    bool keepsAspect = false; // when the user sizes it

    double scaleX = 1, scaleY = 1;
    Scaled<RECT> rect;
    SIZE designSize {}; // at scale 1
    Box placement; // the window's client area, within the main window

    POINT scroll {}; // of a virtual panel
    POINT ShownFrom() const { return isVirtual ? scroll : POINT {}; }
    SIZE view {}; // what a virtual panel shows at a time
    bool hasScrollBars = false;
    POINT zoomCentre {};
    int zoomInSteps = 0, zoomOutSteps = 0; // still to be carried out
    bool isHalved = false; // a virtual panel shown at half its design size

    char backgroundKind = 0; // 'B' bitmap set, 'R' rectangle
    VARE_BITMAPSET* backgroundBitmaps = nullptr;
    VARE_RECT* backgroundRect = nullptr;
    std::array<COLORREF, 16> customColors {}; // colour indexes 60 to 75
    int dimPercent = 0;
    mutable RECT changedItems {}; // in its window, since that was last painted
    std::string bitmapDataFile;

    // Made in the sizes that the panel file announces, and never grown: items point at one another.
    std::vector<VARE_BITMAPSET> bitmapSets;
    std::vector<VARE_RECT> rects;
    std::vector<VARE_FONT> fonts;
    std::vector<VARE_OBJECT> objects;
    std::vector<VARE_HOTSPOT> hotspots;
    std::vector<VARE_ELEMENT> elements;
    std::vector<VARE_SLIDER> sliders;
    std::vector<VARE_KNOB> knobs;
    std::vector<VARE_TEXT> texts;
    std::vector<VARE_EDIT> edits;
    std::vector<VARE_LIST> lists;
    std::vector<VARE_COMBO> combos;
    std::vector<VARE_LISTVIEW> listViews;
    std::vector<VARE_TREEVIEW> treeViews;
    std::vector<VARE_IMAGELIST> imageLists;
    std::vector<VARE_DRAWOBJECT> drawObjects;
    std::vector<VARE_DRAWREGION> drawRegions;
    std::vector<VARE_ROLLDIGIT> rollDigits;
    std::vector<VARE_ANIMATION> animations;
    std::vector<VARE_ELLIPSE> ellipses;
    std::vector<VARE_POLYGON> polygons;

    // Only while the panel's file is read: shapes take copies.
    std::vector<VARE_SHAPESTATE> shapeStates;
    std::vector<VARE_POINTLIST> pointLists;
};
