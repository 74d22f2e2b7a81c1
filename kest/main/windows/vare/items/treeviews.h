// Tree views of a panel.
#pragma once

#include "kest/VIWIN/treeview.h"
#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <string>

struct VARE_PANEL;
struct VARE_FONT;
struct VARE_IMAGELIST;
class PanelRecord;

struct VARE_TREEVIEW {
    using Callback = LRESULT (*)(VARE_TREEVIEW* tree, NMHDR* notification);
    static constexpr int consumed = -999; // what a reader leaves as the last notification

    std::string name;
    ITreeView view;
    HWND window = nullptr; // the view's
    Scaled<Box> box;
    std::string styleText; // names, joined by "|"
    VARE_IMAGELIST* imageList = nullptr;
    VARE_FONT* font = nullptr;

    Callback customDraw = nullptr; // gets an NMTVCUSTOMDRAW
    Callback notify = nullptr; // gets every notification, and none is recorded
    int lastNotification = 0; // NM_CLICK, NM_DBLCLK or TVN_ITEMEXPANDED
};

void IBISfileLoadTreeView(PanelRecord& record, VARE_TREEVIEW& tree, VARE_PANEL& panel);
void IBISfileSaveTreeViews(std::string& file, const VARE_PANEL& panel);
void IBISrescaleTreeView(VARE_TREEVIEW& tree, const VARE_PANEL& panel);
void IBIScreateTreeViews(VARE_PANEL& panel);
DWORD IBISgetTreeViewStyle(const VARE_TREEVIEW* tree);
DWORD IBISgetTreeViewExStyle(const VARE_TREEVIEW* tree);
RECT IBISgetTreeViewRect(const VARE_TREEVIEW* tree);

VARE_TREEVIEW* IBISfindTreeView(Text panel, Text tree);
VARE_TREEVIEW* IBISfindTreeViewByWindow(VARE_PANEL* panel, HWND window);
int IBISgetTreeViewNotify(const VARE_TREEVIEW* tree);
