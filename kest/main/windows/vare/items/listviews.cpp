#include "kest/main/windows/vare/items/listviews.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/viewstyles.h"

void IBISfileLoadListView(PanelRecord& record, VARE_LISTVIEW& list, VARE_PANEL& panel)
{
    BracedTexts texts = SplitBraces(record.NextWithBraces());
    list.name = Cut(texts.first, 74);
    list.styleText = texts.second;
    Box box;
    record.Read(box, controlSeparators);
    list.box.Set(box);
    ReadFlags(record, list);
    ReadFontAndImages(record, list, panel);
}

void IBISfileSaveListViews(std::string& file, const VARE_PANEL& panel)
{
    file += "//@LISTVIEW_nnn:{name}{style}:x,y,w,h,visible,enable,@FONT_nnn,@IMAGELIST_nnn\n";
    for (const VARE_LISTVIEW& list : panel.listViews) {
        Print(file, "@LISTVIEW_%03d:{%s}", NumberOf(&list, panel.listViews), list.name.c_str());
        file += list.styleText.empty() ? ":" : "{" + list.styleText + "}:\\\n\t";
        const Box& box = list.box.design;
        Print(
            file, "%d,%d,%d,%d,%d,%d,", box.x, box.y, box.width, box.height, list.isVisible, list.isEnabled);
        file += list.font ? Printed("@FONT_%03d,", NumberOf(list.font, panel.fonts)) : " ,";
        if (list.imageList)
            Print(file, "@IMAGELIST_%03d,", NumberOf(list.imageList, panel.imageLists));
        file += "\n";
    }
}

void RescaleListView(VARE_LISTVIEW& list, const VARE_PANEL& panel) { RescaleView(list, panel); }

// A list view shows images only once a tree view has built their list, which the panel owns.
void IBIScreateListViews(VARE_PANEL& panel)
{
    for (VARE_LISTVIEW& list : panel.listViews) {
        DWORD style = IBISgetListViewStyle(&list) | LVS_SHAREIMAGELISTS | (list.isVisible ? WS_VISIBLE : 0);
        list.window
            = CreateViewWindow(list.view, list.box.current, panel, style, IBISgetListViewExStyle(&list));
        if (!list.isEnabled)
            list.view.EnableWindow(FALSE);
        if (list.imageList)
            list.view.SetImageList(list.imageList->images.handle, LVSIL_NORMAL);
        GiveFont(list);
    }
}

DWORD IBISgetListViewStyle(const VARE_LISTVIEW* list)
{
    constexpr DWORD usual = WS_CHILD | WS_BORDER | LVS_ICON | LVS_NOCOLUMNHEADER | LVS_ALIGNLEFT
        | LVS_EDITLABELS | LVS_NOLABELWRAP | LVS_SHAREIMAGELISTS | LVS_SHOWSELALWAYS | LVS_SINGLESEL;
    DWORD style = ListViewStyleOf(list->styleText);
    return style ? style : usual;
}

DWORD IBISgetListViewExStyle(const VARE_LISTVIEW* list) { return ExtendedStyleOf(list->styleText); }
RECT IBISgetListViewRect(const VARE_LISTVIEW* list) { return ToRect(list->box.current); }

VARE_LISTVIEW* IBISfindListView(Text panel, Text list)
{
    return FindItem(&VARE_PANEL::listViews, panelSystem.root, panel, list).item;
}

VARE_LISTVIEW* IBISfindListViewByWindow(VARE_PANEL* panel, HWND window)
{
    return panel ? FindByWindow(panel->listViews, window) : nullptr;
}

int IBIShasListView(Text panel, Text list) { return IBISfindListView(panel, list) != nullptr; }
int IBISshowListView(Text panel, Text list, bool show)
{
    return ShowControl(IBISfindListView(panel, list), show);
}
int IBISenableListView(Text panel, Text list, bool enable)
{
    return EnableControl(IBISfindListView(panel, list), enable);
}

int IBISinsertListViewItem(Text panel, Text name, const LVITEMA* item)
{
    const VARE_LISTVIEW* list = IBISfindListView(panel, name);
    return list ? list->view.InsertItem(item) : 0;
}

int IBISclearListView(Text panel, Text name)
{
    const VARE_LISTVIEW* list = IBISfindListView(panel, name);
    if (list)
        list->view.DeleteAllItems();
    return list != nullptr;
}

int IBISgetListViewSelection(Text panel, Text name)
{
    const VARE_LISTVIEW* list = IBISfindListView(panel, name);
    return list ? list->view.GetSelectedItem() : 0;
}

int IBISgetListViewValue(Text panel, Text list)
{
    return GetMark(IBISfindListView(panel, list), &VARE_LISTVIEW::doubleClicked);
}
int IBISsetListViewValue(Text panel, Text list, int value)
{
    return SetMark(IBISfindListView(panel, list), &VARE_LISTVIEW::doubleClicked, value);
}
int IBISgetListViewData(Text panel, Text list)
{
    return GetMark(IBISfindListView(panel, list), &VARE_LISTVIEW::clicked);
}
int IBISsetListViewData(Text panel, Text list, int value)
{
    return SetMark(IBISfindListView(panel, list), &VARE_LISTVIEW::clicked, value);
}
int IBISgetListViewEdited(Text panel, Text list)
{
    return GetMark(IBISfindListView(panel, list), &VARE_LISTVIEW::labelEdited);
}
int IBISsetListViewEdited(Text panel, Text list, int value)
{
    return SetMark(IBISfindListView(panel, list), &VARE_LISTVIEW::labelEdited, value) ? value : 0;
}

const char* IBISgetListViewString(Text panel, Text name)
{
    const VARE_LISTVIEW* list = IBISfindListView(panel, name);
    return list && list->labelText ? list->labelText->c_str() : nullptr;
}
