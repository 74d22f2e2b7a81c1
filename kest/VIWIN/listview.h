// A wrapper of list views. A method that only sends one message is named after it; index -1 means no item.
#pragma once

#include "kest/VIWIN/iwindow.h"

#include <commctrl.h>

class IListView : public IWindow {
public:
    explicit IListView(HWND window = nullptr)
        : IWindow(window, listViewControl)
    {
    }

    // Adding, removing, finding
    int GetItemCount() const { return Send(LVM_GETITEMCOUNT); }
    BOOL SetItemCount(int expected) const { return Send(LVM_SETITEMCOUNT, expected); }
    int InsertItem(const LVITEMA* item) const { return Send(LVM_INSERTITEM, 0, item); }
    int InsertItemText(const char* text, int index = -1) const; // -1: at the end
    BOOL DeleteItem(int index) const { return Send(LVM_DELETEITEM, index); }
    BOOL DeleteAllItems() const { return Send(LVM_DELETEALLITEMS); }
    BOOL SortItems(PFNLVCOMPARE compare, LPARAM parameter) const
    {
        return Send(LVM_SORTITEMS, parameter, compare);
    }
    BOOL SortItemsEx(PFNLVCOMPARE compare, LPARAM parameter) const
    {
        return Send(LVM_SORTITEMSEX, parameter, compare);
    }
    int FindItem(int after, const LVFINDINFOA* wanted) const { return Send(LVM_FINDITEM, after, wanted); }
    int FindItemByText(int after, const char* text) const; // the whole text
    int GetNextItem(int after, UINT flags) const { return Send(LVM_GETNEXTITEM, after, WORD(flags)); }

    // One item
    BOOL GetItem(LVITEMA* item) const { return Send(LVM_GETITEM, 0, item); }
    BOOL SetItem(const LVITEMA* item) const { return Send(LVM_SETITEM, 0, item); }
    int GetItemText(int index, int subItem, char* buffer, int length) const;
    BOOL SetItemText(int index, int subItem, const char* text) const;
    LPARAM GetItemParam(int index) const; // -1 without the item
    BOOL SetItemParam(int index, LPARAM parameter) const;
    BOOL SetItemImage(int index, int image) const;
    UINT GetItemState(int index, UINT mask) const { return Send<UINT>(LVM_GETITEMSTATE, index, mask); }
    BOOL SetItemState(int index, UINT state, UINT mask) const; // -1: of every item
    HIMAGELIST CreateDragImage(int index, POINT* corner) const
    {
        return Send<HIMAGELIST>(LVM_CREATEDRAGIMAGE, index, corner);
    }

    // The selection
    int GetSelectedCount() const { return Send(LVM_GETSELECTEDCOUNT); }
    int GetSelectionMark() const { return Send(LVM_GETSELECTIONMARK); }
    int GetSelectedItem(LVITEMA* item = nullptr) const; // fills *item for the iItem given in it
    LPARAM GetSelectedItemParam() const; // 0 without a selection
    int GetSelectedItemText(char* buffer, int length) const; // returns the index
    BOOL SelectItem(int index) const; // the focus stays where it is

    // Places
    BOOL GetItemRect(int index, RECT* rect, int part) const;
    BOOL GetSubItemRect(int index, int subItem, RECT* rect, int part) const;
    BOOL GetItemPosition(int index, POINT* place) const { return Send(LVM_GETITEMPOSITION, index, place); }
    BOOL SetItemPosition(int index, int x, int y) const
    {
        return Send(LVM_SETITEMPOSITION, index, MAKELPARAM(x, y));
    }
    BOOL SetItemPosition32(int index, int x, int y) const;
    DWORD GetItemSpacing(BOOL ofSmallIcons) const { return Send<DWORD>(LVM_GETITEMSPACING, ofSmallIcons); }
    BOOL Arrange(UINT how) const { return Send(LVM_ARRANGE, how); }
    BOOL GetOrigin(POINT* origin) const { return Send(LVM_GETORIGIN, 0, origin); }
    BOOL GetViewRect(RECT* rect) const { return Send(LVM_GETVIEWRECT, 0, rect); }
    int GetTopIndex() const { return Send(LVM_GETTOPINDEX); }
    int GetCountPerPage() const { return Send(LVM_GETCOUNTPERPAGE); }
    BOOL Scroll(int x, int y) const { return Send(LVM_SCROLL, x, y); }
    BOOL EnsureVisible(int index, BOOL partIsEnough) const
    {
        return Send(LVM_ENSUREVISIBLE, index, WORD(partIsEnough));
    }

    // Columns
    int InsertColumn(int index, const LVCOLUMNA* column) const
    {
        return Send(LVM_INSERTCOLUMN, index, column);
    }
    // -1 leaves out the width or the sub-item. The column keeps the default format, whatever is given.
    int InsertColumn(
        int index, const char* text, int width = -1, int format = LVCFMT_LEFT, int subItem = -1) const;
    BOOL DeleteColumn(int index) const { return Send(LVM_DELETECOLUMN, index); }
    int GetColumnCount() const;
    BOOL GetColumn(int index, LVCOLUMNA* column) const { return Send(LVM_GETCOLUMN, index, column); }
    BOOL SetColumn(int index, const LVCOLUMNA* column) const { return Send(LVM_SETCOLUMN, index, column); }
    BOOL SetColumnText(int index, const char* text) const;
    int GetColumnWidth(int index) const { return Send(LVM_GETCOLUMNWIDTH, index); }
    BOOL SetColumnWidth(int index, int width) const { return Send(LVM_SETCOLUMNWIDTH, index, WORD(width)); }
    int GetHeaderHeight() const;

    // The user
    int HitTest(LVHITTESTINFO* hit) const { return Send(LVM_HITTEST, 0, hit); }
    int SubItemHitTest(LVHITTESTINFO* hit) const { return Send(LVM_SUBITEMHITTEST, 0, hit); }
    HWND EditLabel(int index) const { return Send<HWND>(LVM_EDITLABEL, index); }
    HWND GetEditControl() const { return Send<HWND>(LVM_GETEDITCONTROL); }
    int GetISearchString(char* buffer) const { return Send(LVM_GETISEARCHSTRING, 0, buffer); }

    // Its looks
    HIMAGELIST GetImageList(int which) const { return Send<HIMAGELIST>(LVM_GETIMAGELIST, which); }
    HIMAGELIST SetImageList(HIMAGELIST list, int which) const
    {
        return Send<HIMAGELIST>(LVM_SETIMAGELIST, which, list);
    }
    DWORD SetExtendedListViewStyle(DWORD styles) const
    {
        return Send<DWORD>(LVM_SETEXTENDEDLISTVIEWSTYLE, 0, styles);
    }
    COLORREF GetBkColor() const { return Send<COLORREF>(LVM_GETBKCOLOR); }
    BOOL SetBkColor(COLORREF color) const { return Send(LVM_SETBKCOLOR, 0, color); }
    COLORREF GetTextColor() const { return Send<COLORREF>(LVM_GETTEXTCOLOR); }
    BOOL SetTextColor(COLORREF color) const { return Send(LVM_SETTEXTCOLOR, 0, color); }
    COLORREF GetTextBkColor() const { return Send<COLORREF>(LVM_GETTEXTBKCOLOR); }
    BOOL SetTextBkColor(COLORREF color) const { return Send(LVM_SETTEXTBKCOLOR, 0, color); }
    int GetStringWidth(const char* text) const { return Send(LVM_GETSTRINGWIDTH, 0, text); }
    BOOL Update(int index) const { return Send(LVM_UPDATE, index); }
    BOOL RedrawItems(int first, int last) const { return Send(LVM_REDRAWITEMS, first, last); }
};
