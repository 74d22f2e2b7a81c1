// A wrapper of tree views. A method that only sends one message is named after it; null means no item.
#pragma once

#include "kest/VIWIN/iwindow.h"

#include <commctrl.h>

class ITreeView : public IWindow {
public:
    static constexpr int textSize = 255; // with the closing zero

    explicit ITreeView(HWND window = nullptr)
        : IWindow(window, treeViewControl)
    {
    }

    // From item to item
    HTREEITEM GetNextItem(HTREEITEM item, UINT relation) const
    {
        return Send<HTREEITEM>(TVM_GETNEXTITEM, relation, item);
    }
    HTREEITEM GetRoot() const { return GetNextItem(nullptr, TVGN_ROOT); }
    HTREEITEM GetChild(HTREEITEM item) const { return GetNextItem(item, TVGN_CHILD); }
    HTREEITEM GetParentItem(HTREEITEM item) const { return GetNextItem(item, TVGN_PARENT); }
    HTREEITEM GetNextSibling(HTREEITEM item) const { return GetNextItem(item, TVGN_NEXT); }
    HTREEITEM GetPrevSibling(HTREEITEM item) const { return GetNextItem(item, TVGN_PREVIOUS); }
    HTREEITEM GetFirstVisible() const { return GetNextItem(nullptr, TVGN_FIRSTVISIBLE); }
    HTREEITEM GetNextVisible(HTREEITEM item) const { return GetNextItem(item, TVGN_NEXTVISIBLE); }
    HTREEITEM GetPrevVisible(HTREEITEM item) const { return GetNextItem(item, TVGN_PREVIOUSVISIBLE); }
    HTREEITEM GetDropHilite() const { return GetNextItem(nullptr, TVGN_DROPHILITE); }

    // Both ignore letter case. FindItemByText looks at start (null: the root) and its later siblings, and
    // with oneLevelDown at their children too.
    HTREEITEM FindChildByText(const char* text, HTREEITEM parent) const;
    HTREEITEM FindItemByText(const char* text, HTREEITEM start, bool oneLevelDown) const;

    // Adding and removing
    int GetCount() const { return Send(TVM_GETCOUNT); }
    HTREEITEM InsertItem(const TVINSERTSTRUCTA* item) const
    {
        return Send<HTREEITEM>(TVM_INSERTITEM, 0, item);
    }
    // As the last child. An image of -1 is none, a selected image of -1 the same as the image.
    HTREEITEM InsertItemText(HTREEITEM parent, const char* text, int image = -1, int selectedImage = -1,
        LPARAM parameter = 0) const;
    BOOL DeleteItem(HTREEITEM item) const { return Send(TVM_DELETEITEM, 0, item); }
    BOOL DeleteAll() const { return DeleteItem(TVI_ROOT); }
    void DeleteChildren(HTREEITEM item) const;
    BOOL SortChildren(HTREEITEM item, BOOL recurse) const { return Send(TVM_SORTCHILDREN, recurse, item); }

    // One item
    BOOL GetItem(TVITEMA* item) const { return Send(TVM_GETITEM, 0, item); }
    BOOL SetItem(const TVITEMA* item) const { return Send(TVM_SETITEM, 0, item); }
    BOOL GetItemText(HTREEITEM item, char* buffer, int length = 0) const; // 0: textSize
    BOOL SetItemText(HTREEITEM item, const char* text) const;
    void RefreshItem(HTREEITEM item) const; // it is drawn anew
    LPARAM GetItemParam(HTREEITEM item) const;
    BOOL SetItemParam(HTREEITEM item, LPARAM parameter) const;
    int GetItemImage(HTREEITEM item) const;
    BOOL SetItemImages(HTREEITEM item, int image, int selectedImage) const;
    BOOL GetItemRect(HTREEITEM item, RECT* rect, BOOL ofTextOnly) const;
    HIMAGELIST CreateDragImage(HTREEITEM item) const
    {
        return Send<HIMAGELIST>(TVM_CREATEDRAGIMAGE, 0, item);
    }

    // States. State image 1 is an empty check box, 2 a ticked one.
    UINT GetItemState(HTREEITEM item, UINT mask) const { return Send<UINT>(TVM_GETITEMSTATE, item, mask); }
    BOOL SetItemState(HTREEITEM item, UINT state, UINT mask) const;
    UINT GetStateImageBits(HTREEITEM item) const
    {
        return GetItemState(item, TVIS_STATEIMAGEMASK) & TVIS_STATEIMAGEMASK;
    }
    BOOL SetStateImageBits(HTREEITEM item, UINT bits) const
    {
        return SetItemState(item, bits, TVIS_STATEIMAGEMASK);
    }
    int GetCheck(HTREEITEM item) const { return int(GetStateImageBits(item) >> 12) - 1; }
    bool IsChecked(HTREEITEM item) const { return GetCheck(item) == 1; }
    BOOL SetCheck(HTREEITEM item, bool checked) const
    {
        return SetStateImageBits(item, INDEXTOSTATEIMAGEMASK(checked ? 2 : 1));
    }
    bool IsExpanded(HTREEITEM item) const { return GetItemState(item, TVIS_EXPANDED) & TVIS_EXPANDED; }
    BOOL Expand(HTREEITEM item, UINT action) const { return Send(TVM_EXPAND, action, item); }

    // The selection
    HTREEITEM GetSelection() const { return GetNextItem(nullptr, TVGN_CARET); }
    HTREEITEM GetSelectedText(char* buffer) const; // of textSize; untouched without a selection
    LPARAM GetSelectedItemParam() const { return GetItemParam(GetSelection()); }
    BOOL SelectItem(HTREEITEM item, UINT relation = TVGN_CARET) const
    {
        return Send(TVM_SELECTITEM, relation, item);
    }
    BOOL SelectDropHilite(HTREEITEM item) const { return SelectItem(item, TVGN_DROPHILITE); }
    BOOL SelectFirstVisible(HTREEITEM item) const { return SelectItem(item, TVGN_FIRSTVISIBLE); }
    BOOL EnsureVisible(HTREEITEM item) const { return Send(TVM_ENSUREVISIBLE, 0, item); }

    // The user
    HTREEITEM HitTest(TVHITTESTINFO* hit) const { return Send<HTREEITEM>(TVM_HITTEST, 0, hit); }
    HTREEITEM ItemAtCursor() const { return AtCursor(TVHT_ONITEM); }
    HTREEITEM ButtonAtCursor() const { return AtCursor(TVHT_ONITEMBUTTON); }
    HTREEITEM IconAtCursor() const { return AtCursor(TVHT_ONITEMICON); }
    HTREEITEM LabelAtCursor() const { return AtCursor(TVHT_ONITEMLABEL); }
    HTREEITEM StateIconAtCursor() const { return AtCursor(TVHT_ONITEMSTATEICON); }
    HWND EditLabel(HTREEITEM item) const { return Send<HWND>(TVM_EDITLABEL, 0, item); }
    BOOL EndEditLabelNow(BOOL cancel) const { return Send(TVM_ENDEDITLABELNOW, cancel); }
    HWND GetEditControl() const { return Send<HWND>(TVM_GETEDITCONTROL); }
    int GetISearchString(char* buffer) const { return Send(TVM_GETISEARCHSTRING, 0, buffer); }

    // Its looks
    HIMAGELIST GetImageList(int which) const { return Send<HIMAGELIST>(TVM_GETIMAGELIST, which); }
    HIMAGELIST SetImageList(HIMAGELIST list, int which) const
    {
        return Send<HIMAGELIST>(TVM_SETIMAGELIST, which, list);
    }
    int GetIndent() const { return Send(TVM_GETINDENT); }
    void SetIndent(int indent) const { Send(TVM_SETINDENT, indent); }
    int GetItemHeight() const { return Send(TVM_GETITEMHEIGHT); }
    int SetItemHeight(int height) const { return Send(TVM_SETITEMHEIGHT, SHORT(height)); }
    int GetVisibleCount() const { return Send(TVM_GETVISIBLECOUNT); }
    COLORREF GetTextColor() const { return Send<COLORREF>(TVM_GETTEXTCOLOR); }
    COLORREF SetTextColor(COLORREF color) const { return Send<COLORREF>(TVM_SETTEXTCOLOR, 0, color); }
    HWND SetToolTips(HWND tips) const { return Send<HWND>(TVM_SETTOOLTIPS, tips); }

private:
    HTREEITEM AtCursor(UINT parts) const;
};
