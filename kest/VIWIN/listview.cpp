#include "kest/VIWIN/listview.h"

int IListView::InsertItemText(const char* text, int index) const
{
    const LVITEMA item = {
        .mask = LVIF_TEXT, .iItem = index == -1 ? GetItemCount() : index, .pszText = const_cast<char*>(text)
    };
    return InsertItem(&item);
}

int IListView::FindItemByText(int after, const char* text) const
{
    const LVFINDINFOA wanted = { .flags = LVFI_STRING, .psz = text };
    return FindItem(after, &wanted);
}

int IListView::GetItemText(int index, int subItem, char* buffer, int length) const
{
    LVITEMA item = { .iSubItem = subItem, .pszText = buffer, .cchTextMax = length };
    return Send(LVM_GETITEMTEXT, index, &item);
}

BOOL IListView::SetItemText(int index, int subItem, const char* text) const
{
    const LVITEMA item = { .iSubItem = subItem, .pszText = const_cast<char*>(text) };
    return Send(LVM_SETITEMTEXT, index, &item);
}

LPARAM IListView::GetItemParam(int index) const
{
    LVITEMA item = { .mask = LVIF_PARAM, .iItem = index };
    return GetItem(&item) ? item.lParam : -1;
}

BOOL IListView::SetItemParam(int index, LPARAM parameter) const
{
    const LVITEMA item = { .mask = LVIF_PARAM, .iItem = index, .lParam = parameter };
    return SetItem(&item);
}

BOOL IListView::SetItemImage(int index, int image) const
{
    const LVITEMA item = { .mask = LVIF_IMAGE, .iItem = index, .iImage = image };
    return SetItem(&item);
}

BOOL IListView::SetItemState(int index, UINT state, UINT mask) const
{
    const LVITEMA item = { .state = state, .stateMask = mask };
    return Send(LVM_SETITEMSTATE, index, &item);
}

int IListView::GetSelectedItem(LVITEMA* item) const
{
    const int index = GetNextItem(-1, LVNI_SELECTED);
    if (item)
        GetItem(item);
    return index;
}

LPARAM IListView::GetSelectedItemParam() const
{
    LVITEMA item = { .mask = LVIF_PARAM, .iItem = GetSelectedItem() };
    return GetItem(&item) ? item.lParam : 0;
}

int IListView::GetSelectedItemText(char* buffer, int length) const
{
    const int index = GetSelectedItem();
    if (length > 0)
        buffer[0] = '\0';
    GetItemText(index, 0, buffer, length);
    return index;
}

BOOL IListView::SelectItem(int index) const
{
    SetItemState(GetSelectedItem(), 0, LVIS_SELECTED);
    SetItemState(index, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED);
    return EnsureVisible(index, FALSE);
}

BOOL IListView::GetItemRect(int index, RECT* rect, int part) const
{
    if (rect)
        rect->left = part;
    return Send(LVM_GETITEMRECT, index, rect);
}

BOOL IListView::GetSubItemRect(int index, int subItem, RECT* rect, int part) const
{
    if (rect) {
        rect->top = subItem;
        rect->left = part;
    }
    return Send(LVM_GETSUBITEMRECT, index, rect);
}

BOOL IListView::SetItemPosition32(int index, int x, int y) const
{
    const POINT place = { x, y };
    return Send(LVM_SETITEMPOSITION32, index, &place);
}

int IListView::InsertColumn(int index, const char* text, int width, int format, int subItem) const
{
    LVCOLUMNA column = { .mask = LVCF_TEXT, .fmt = format, .pszText = const_cast<char*>(text) };
    if (width != -1) {
        column.mask |= LVCF_WIDTH;
        column.cx = width;
    }
    if (subItem != -1) {
        column.mask |= LVCF_SUBITEM;
        column.iSubItem = subItem;
    }
    return InsertColumn(index, &column);
}

int IListView::GetColumnCount() const
{
    LVCOLUMNA column = { .mask = LVCF_WIDTH };
    int count = 0;
    while (GetColumn(count, &column))
        count++;
    return count;
}

BOOL IListView::SetColumnText(int index, const char* text) const
{
    const LVCOLUMNA column = { .mask = LVCF_TEXT, .pszText = const_cast<char*>(text) };
    return SetColumn(index, &column);
}

int IListView::GetHeaderHeight() const
{
    RECT header = {};
    ::GetClientRect(Send<HWND>(LVM_GETHEADER), &header);
    return header.bottom;
}
