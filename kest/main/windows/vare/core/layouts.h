// Applying layouts.
#pragma once

#include "kest/main/windows/vare/core/names.h"

#include <windef.h>

struct VARE_PANEL;
struct VARE_CONFIG;
struct VARE_LAYOUT;
struct VARE_LAYOUTPANEL;
struct Box;

// Shows the panels of a layout and closes all others.
void IBISapplyLayout(Text layout, VARE_CONFIG* config);

// The size in pixels that the places of a layout are fractions of.
SIZE ReferenceSize(const VARE_CONFIG& config, const VARE_LAYOUT& layout);

// Makes a layout the current one, whose rows say which panels a click pops up.
void TakeAsCurrent(Text layout, VARE_CONFIG& config);
// Notes whether the panel's pop-up is open: it is when the place is the pop-up's.
void RecognisePopup(const VARE_PANEL& panel, const Box& place);

// Shows a panel in the size of rect, seen through a window that may be smaller.
void IBISshowConfigPanel(VARE_PANEL* panel, const Box& rect, const Box& window, double zoomX, double zoomY,
    int scrollX, int scrollY);

// Shows the panel of a row of the current layout: at its own place, or at its pop-up's while that is open.
void ShowLayoutRow(VARE_CONFIG& config, const VARE_LAYOUTPANEL& row);

// Shows a panel where the current layout has it. False when that place doesn't begin in the area.
bool ShowAtOwnPlace(Text panel, const Box& area);

// Shows a panel where a layout of the own configuration has it, or at x and y unless they are -1.
VARE_PANEL* IBISshowLayoutPanel(Text layout, Text panel, int x, int y);

const char* IBISgetMovablePanelName(); // of the layout that shows; empty for none
const char* IBISgetScreenSelectorParentName();
void NameSelectorPanels(const VARE_LAYOUT* shown); // takes both names from it; null clears them
