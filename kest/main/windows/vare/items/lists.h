// List boxes of a panel.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <string>

struct VARE_PANEL;
struct VARE_FONT;
struct VARE_BITMAP;
struct VARE_BITMAPSET;
class BitmapTable;
class PanelRecord;

// The data of the items of a list named "MALFUNCTION".
struct MalfunctionItem {
    int state = 0; // 1 red, 2 amber
    int isGrouped = 0; // drawn indented
    int groupState = 0; // colours an item that isn't grouped
    const VARE_BITMAP* icon = nullptr;
};

struct VARE_LIST {
    struct Look {
        VARE_FONT* font = nullptr;
        VARE_BITMAPSET* bitmaps = nullptr;
        int color = 0;
    };

    std::string name;
    Scaled<Box> box;
    HWND window = nullptr;
    VARE_FONT* windowFont = nullptr; // of the last look that has one
    Look normal, selected, third; // files have a third look, in which no item is drawn
    bool isEnabled = true, isVisible = true;
    bool isOwnerDrawn = true;
    int userValue = 0; // 1 after a double click; the caller clears it, or IBISresetList
    int userData = 0; // 1 once the selection has changed; only the caller clears it
    int selectedIndex = 0;
    void (*draw)(const DRAWITEMSTRUCT*) = nullptr; // only for a list named "Directory"
};

void IBISfileLoadList(PanelRecord& record, VARE_LIST& list, VARE_PANEL& panel);
void IBISfileSaveLists(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps);
void RescaleList(VARE_LIST& list, const VARE_PANEL& panel);
int ListItemHeight(const VARE_LIST& list); // that of the largest of its fonts
void IBIScreateListBoxes(VARE_PANEL& panel);

VARE_LIST* IBISfindList(Text panel, Text list);
std::string ListItemText(HWND list, int item);
int IBISshowList(Text panel, Text list, bool show);
int IBISenableList(Text panel, Text list, bool enable);
int IBISaddListString(Text panel, Text list, Text string);
int IBISgetListSelText(Text panel, Text list, int size, char* buffer);
int IBISresetList(Text panel, Text list);
int IBISselectListString(Text panel, Text list, Text string);
void IBISsetListSel(Text panel, Text list, int index);
int IBISgetListSel(Text panel, Text list);
int IBISgetListValue(Text panel, Text list);
int IBISsetListValue(Text panel, Text list, int value);
int IBISgetListData(Text panel, Text list);
int IBISsetListData(Text panel, Text list, int value);
