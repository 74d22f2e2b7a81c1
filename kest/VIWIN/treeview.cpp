#include "kest/VIWIN/treeview.h"

#include <cstring>

HTREEITEM ITreeView::FindChildByText(const char* text, HTREEITEM parent) const
{
    const HTREEITEM first = GetChild(parent);
    return first ? FindItemByText(text, first, false) : nullptr;
}

HTREEITEM ITreeView::FindItemByText(const char* text, HTREEITEM start, bool oneLevelDown) const
{
    for (HTREEITEM item = start ? start : GetRoot(); item; item = GetNextSibling(item)) {
        char own[textSize];
        if (!GetItemText(item, own))
            continue;
        if (lstrcmpiA(own, text) == 0)
            return item;
        if (const HTREEITEM child = oneLevelDown ? FindChildByText(text, item) : nullptr)
            return child;
    }
    return nullptr;
}

static TVITEMA WithText(HTREEITEM item, const char* text)
{
    return {
        .mask = TVIF_TEXT, .hItem = item, .pszText = const_cast<char*>(text), .cchTextMax = int(strlen(text))
    };
}

HTREEITEM ITreeView::InsertItemText(
    HTREEITEM parent, const char* text, int image, int selectedImage, LPARAM parameter) const
{
    TVINSERTSTRUCTA insertion = { parent, TVI_LAST, WithText(nullptr, text) };
    TVITEMA& item = insertion.item;
    if (image >= 0) {
        item.mask |= TVIF_IMAGE | TVIF_SELECTEDIMAGE;
        item.iImage = image;
        item.iSelectedImage = selectedImage == -1 ? image : selectedImage;
    }
    if (parameter) {
        item.mask |= TVIF_PARAM;
        item.lParam = parameter;
    }
    return InsertItem(&insertion);
}

void ITreeView::DeleteChildren(HTREEITEM item) const
{
    while (const HTREEITEM child = GetChild(item)) {
        if (!DeleteItem(child))
            return;
    }
}

BOOL ITreeView::GetItemText(HTREEITEM handle, char* buffer, int length) const
{
    TVITEMA item = { .mask = TVIF_TEXT | TVIF_HANDLE, .hItem = handle, .pszText = buffer };
    item.cchTextMax = length > 0 ? length : textSize;
    return GetItem(&item);
}

BOOL ITreeView::SetItemText(HTREEITEM handle, const char* text) const
{
    const TVITEMA item = WithText(handle, text);
    return SetItem(&item);
}

void ITreeView::RefreshItem(HTREEITEM item) const
{
    char text[textSize];
    if (GetItemText(item, text))
        SetItemText(item, text);
}

LPARAM ITreeView::GetItemParam(HTREEITEM handle) const
{
    TVITEMA item = { .mask = TVIF_PARAM, .hItem = handle };
    return GetItem(&item) ? item.lParam : 0;
}

BOOL ITreeView::SetItemParam(HTREEITEM handle, LPARAM parameter) const
{
    const TVITEMA item = { .mask = TVIF_PARAM | TVIF_HANDLE, .hItem = handle, .lParam = parameter };
    return SetItem(&item);
}

int ITreeView::GetItemImage(HTREEITEM handle) const
{
    TVITEMA item = { .mask = TVIF_IMAGE | TVIF_HANDLE, .hItem = handle };
    GetItem(&item);
    return item.iImage;
}

BOOL ITreeView::SetItemImages(HTREEITEM handle, int image, int selectedImage) const
{
    const TVITEMA item = { .mask = TVIF_IMAGE | TVIF_SELECTEDIMAGE,
        .hItem = handle,
        .iImage = image,
        .iSelectedImage = selectedImage };
    return SetItem(&item);
}

BOOL ITreeView::SetItemState(HTREEITEM handle, UINT state, UINT mask) const
{
    const TVITEMA item = { .mask = TVIF_STATE, .hItem = handle, .state = state, .stateMask = mask };
    return SetItem(&item);
}

BOOL ITreeView::GetItemRect(HTREEITEM item, RECT* rect, BOOL ofTextOnly) const
{
    memcpy(rect, &item, sizeof item);
    return Send(TVM_GETITEMRECT, ofTextOnly, rect);
}

HTREEITEM ITreeView::GetSelectedText(char* buffer) const
{
    const HTREEITEM item = GetSelection();
    if (item)
        GetItemText(item, buffer);
    return item;
}

HTREEITEM ITreeView::AtCursor(UINT parts) const
{
    TVHITTESTINFO hit = {};
    GetCursorPos(&hit.pt);
    ScreenToClient(&hit.pt);
    const HTREEITEM item = HitTest(&hit);
    return hit.flags & parts ? item : nullptr;
}
