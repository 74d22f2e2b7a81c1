// List views of a panel.
#pragma once

#include "kest/VIWIN/listview.h"
#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <optional>
#include <string>

struct VARE_PANEL;
struct VARE_FONT;
struct VARE_IMAGELIST;
class PanelRecord;

struct VARE_LISTVIEW {
    std::string name;
    IListView view;
    HWND window = nullptr; // the view's
    Scaled<Box> box;
    std::string styleText; // names, joined by "|"
    VARE_IMAGELIST* imageList = nullptr;
    VARE_FONT* font = nullptr;
    bool isEnabled = true, isVisible = true;

    // When set, the marks below stay as they are.
    LRESULT (*notify)(VARE_LISTVIEW* view, NMHDR* notification) = nullptr;

    // Set by what the user does; the caller clears them.
    int doubleClicked = 0, clicked = 0, rightClicked = 0, labelEdited = 0;
    std::optional<std::string> labelText; // of the last edit; none when that was cancelled
};

void IBISfileLoadListView(PanelRecord& record, VARE_LISTVIEW& list, VARE_PANEL& panel);
void IBISfileSaveListViews(std::string& file, const VARE_PANEL& panel);
void RescaleListView(VARE_LISTVIEW& list, const VARE_PANEL& panel);
void IBIScreateListViews(VARE_PANEL& panel);
DWORD IBISgetListViewStyle(const VARE_LISTVIEW* list);
DWORD IBISgetListViewExStyle(const VARE_LISTVIEW* list);
RECT IBISgetListViewRect(const VARE_LISTVIEW* list);

VARE_LISTVIEW* IBISfindListView(Text panel, Text list);
VARE_LISTVIEW* IBISfindListViewByWindow(VARE_PANEL* panel, HWND window);
int IBIShasListView(Text panel, Text list);
int IBISshowListView(Text panel, Text list, bool show);
int IBISenableListView(Text panel, Text list, bool enable);
int IBISinsertListViewItem(Text panel, Text list, const LVITEMA* item);
int IBISclearListView(Text panel, Text list);
int IBISgetListViewSelection(Text panel, Text list);

int IBISgetListViewValue(Text panel, Text list); // double-clicked
int IBISsetListViewValue(Text panel, Text list, int value);
int IBISgetListViewData(Text panel, Text list); // clicked
int IBISsetListViewData(Text panel, Text list, int value);
int IBISgetListViewEdited(Text panel, Text list);
int IBISsetListViewEdited(Text panel, Text list, int value); // answers the value
const char* IBISgetListViewString(Text panel, Text list); // the edited label, or null
