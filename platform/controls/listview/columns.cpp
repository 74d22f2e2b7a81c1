// A list view keeps its columns and tells where sub-items would lie, but draws neither them nor a header.
#include <algorithm>

#include "platform/controls/listview/listview.h"

namespace Layer {

static void Take(ListViewColumn& column, const LVCOLUMNA& given)
{
    if (given.mask & LVCF_TEXT)
        column.text = given.pszText ? given.pszText : "";
    if (given.mask & LVCF_WIDTH)
        column.width = std::clamp<int>(given.cx, 0, INT16_MAX);
    if (given.mask & LVCF_FMT)
        column.format = given.fmt;
    if (given.mask & LVCF_SUBITEM)
        column.subItem = given.iSubItem;
}

static void Give(const ListViewColumn& column, LVCOLUMNA& wanted)
{
    if (wanted.mask & LVCF_TEXT)
        CopyText(column.text, wanted.pszText, wanted.cchTextMax);
    if (wanted.mask & LVCF_WIDTH)
        wanted.cx = column.width;
    if (wanted.mask & LVCF_FMT)
        wanted.fmt = column.format;
    if (wanted.mask & LVCF_SUBITEM)
        wanted.iSubItem = column.subItem;
}

std::optional<LRESULT> ListView::HandleColumns(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int index = int(wParam), count = int(columns.size());
    ListViewColumn* column = index >= 0 && index < count ? &columns[size_t(index)] : nullptr;
    auto* record = reinterpret_cast<LVCOLUMNA*>(lParam);
    switch (message) {
    case LVM_INSERTCOLUMN:
        if (!record || index < 0)
            return -1;
        Take(*columns.emplace(columns.begin() + std::min(index, count)), *record);
        return std::min(index, count);
    case LVM_DELETECOLUMN:
        if (column)
            columns.erase(columns.begin() + index);
        return column != nullptr;
    case LVM_GETCOLUMN:
    case LVM_SETCOLUMN:
        if (!column || !record)
            return FALSE;
        message == LVM_GETCOLUMN ? Give(*column, *record) : Take(*column, *record);
        return TRUE;
    case LVM_GETCOLUMNWIDTH: // with LVS_LIST all columns have one width
        if (Kind() == LVS_LIST)
            return ListSpacing().cx;
        return column ? column->width : 0;
    case LVM_SETCOLUMNWIDTH:
        if (Kind() != LVS_LIST && !column)
            return FALSE;
        (Kind() == LVS_LIST ? givenColumnWidth : column->width) = std::max<int>(SHORT(lParam), 0);
        Changed();
        return TRUE;
    case LVM_GETHEADER:
        return 0;
    case LVM_GETSUBITEMRECT:
        return lParam && GiveSubItemRect(index, *reinterpret_cast<RECT*>(lParam));
    case LVM_SUBITEMHITTEST:
        return lParam ? SubItemHitTest(*reinterpret_cast<LVHITTESTINFO*>(lParam)) : -1;
    }
    return {};
}

// The caller passes the sub-item's number in rect.top.
bool ListView::GiveSubItemRect(int index, RECT& rect)
{
    const int subItem = rect.top;
    if (subItem == 0)
        return GiveRect(index, rect);
    Lay();
    if (Kind() != LVS_REPORT || !At(index) || subItem < 0 || subItem >= int(columns.size()))
        return false;
    rect = CellOf(index);
    for (int before = 0; before < subItem; before++)
        rect.left += columns[size_t(before)].width;
    rect.right = rect.left + columns[size_t(subItem)].width;
    return true;
}

int ListView::SubItemHitTest(LVHITTESTINFO& hit)
{
    Lay();
    const int row = (hit.pt.y + scrolled.y) / grid.cell.cy;
    for (int subItem = 1; subItem < int(columns.size()); subItem++) {
        RECT rect = { .top = subItem };
        if (GiveSubItemRect(row, rect) && PtInRect(&rect, hit.pt)) {
            hit = { hit.pt, LVHT_ONITEMLABEL, row, subItem };
            return row;
        }
    }
    hit.iSubItem = 0;
    return HitTest(hit);
}

}
