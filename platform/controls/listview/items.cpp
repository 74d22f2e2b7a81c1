// What callers do with a list view's items.
#include <algorithm>
#include <numeric>
#include <winbase.h>

#include "platform/base/codepage.h"
#include "platform/controls/listview/listview.h"
#include "platform/user/classes.h"

namespace Layer {

std::optional<LRESULT> ListView::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    for (auto part : { &ListView::HandleItems, &ListView::HandleColumns, &ListView::HandlePlaces,
             &ListView::HandleLooks }) {
        if (auto answer = (this->*part)(message, wParam, lParam))
            return answer;
    }
    auto answer = ItemView::Handle(message, wParam, lParam);
    if (message == WM_STYLECHANGED)
        Changed();
    if (message != WM_DESTROY)
        return answer;
    DeleteAll();
    for (HIMAGELIST list : imageLists) {
        if (!Has(LVS_SHAREIMAGELISTS))
            ImageList_Destroy(list);
    }
    return answer;
}

std::optional<LRESULT> ListView::HandleItems(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int index = int(wParam);
    auto* item = reinterpret_cast<LVITEMA*>(lParam);
    switch (message) {
    case LVM_GETITEMCOUNT:
        return Count();
    case LVM_SETITEMCOUNT: // only a hint
        items.reserve(size_t(std::clamp(index, 0, 0x10000)));
        return TRUE;
    case LVM_INSERTITEM:
        return item ? Insert(*item) : -1;
    case LVM_DELETEITEM:
        return Delete(index);
    case LVM_DELETEALLITEMS:
        DeleteAll();
        return TRUE;
    case LVM_GETITEM:
        return item && Get(*item);
    case LVM_SETITEM:
        return item && Set(*item);
    case LVM_GETITEMTEXT:
        return item ? CopyText(TextOf(index, item->iSubItem), item->pszText, item->cchTextMax) : 0;
    case LVM_SETITEMTEXT:
        return item
            && Set(
                { .mask = LVIF_TEXT, .iItem = index, .iSubItem = item->iSubItem, .pszText = item->pszText });
    case LVM_GETITEMSTATE:
        return At(index) ? At(index)->state & UINT(lParam) : 0;
    case LVM_SETITEMSTATE:
        return item && SetState(index, item->state, item->stateMask);
    case LVM_GETNEXTITEM:
        return NextWith(index, UINT(lParam));
    case LVM_GETSELECTEDCOUNT:
        return std::ranges::count_if(
            items, [](const ListViewItem& each) { return each.state & LVIS_SELECTED; });
    case LVM_GETSELECTIONMARK:
        return IndexOf(anchor);
    case LVM_FINDITEM:
        return lParam ? Find(index, *reinterpret_cast<const LVFINDINFOA*>(lParam)) : -1;
    case LVM_SORTITEMS:
    case LVM_SORTITEMSEX:
        if (lParam)
            Sort(reinterpret_cast<PFNLVCOMPARE>(lParam), LPARAM(wParam), message == LVM_SORTITEMSEX);
        return lParam != 0;
    case LVM_EDITLABEL:
        if (index == -1)
            CloseEdit(false);
        return reinterpret_cast<LRESULT>(At(index) ? EditLabel(At(index)->key) : nullptr);
    case LVM_GETEDITCONTROL:
        return reinterpret_cast<LRESULT>(edit);
    case LVM_GETISEARCHSTRING:
        return GiveSearchText(reinterpret_cast<char*>(lParam));
    }
    return {};
}

int ListView::IndexOf(ItemKey key) const
{
    const auto found = std::ranges::find(items, key, &ListViewItem::key);
    return found == items.end() ? -1 : int(found - items.begin());
}

int ListView::Insert(const LVITEMA& given)
{
    if (given.iItem < 0 || given.iSubItem != 0)
        return -1;
    ListViewItem item = { .key = ++lastKey };
    item.text.Set(given.mask & LVIF_TEXT ? given.pszText : nullptr);
    item.image = given.mask & LVIF_IMAGE ? given.iImage : 0;
    item.parameter = given.mask & LVIF_PARAM ? given.lParam : 0;
    auto place = items.begin() + std::min(given.iItem, Count());
    if (Has(LVS_SORTASCENDING)) {
        place = std::ranges::find_if(items, [&](const ListViewItem& other) {
            return lstrcmpiA(item.text.own.c_str(), other.text.own.c_str()) < 0;
        });
    }
    const int index = int(place - items.begin());
    items.insert(place, std::move(item));
    Changed();
    if (given.mask & LVIF_STATE)
        SetState(index, given.state, given.stateMask);
    return index;
}

// The parent hears of it while the item can still be read.
bool ListView::Delete(int index)
{
    if (!At(index))
        return false;
    const ItemKey key = At(index)->key;
    NMLISTVIEW deletion = { .iItem = index, .lParam = At(index)->parameter };
    TellByNotify(LVN_DELETEITEM, deletion);
    if (!At(index) || At(index)->key != key)
        index = IndexOf(key);
    if (index >= 0)
        items.erase(items.begin() + index);
    Changed();
    if (editedItem == key)
        CloseEdit(false);
    return true;
}

void ListView::DeleteAll()
{
    while (Delete(Count() - 1)) { }
    scrolled = {};
}

bool ListView::Get(LVITEMA& wanted)
{
    const ListViewItem* item = At(wanted.iItem);
    if (!item)
        return false;
    if (wanted.mask & LVIF_IMAGE)
        wanted.iImage = item->image;
    if (wanted.mask & LVIF_PARAM)
        wanted.lParam = item->parameter;
    if (wanted.mask & LVIF_STATE)
        wanted.state = item->state & wanted.stateMask;
    if (wanted.mask & LVIF_TEXT)
        CopyText(TextOf(wanted.iItem, wanted.iSubItem), wanted.pszText, wanted.cchTextMax);
    return true;
}

// Sub-items have nothing but a text.
bool ListView::Set(const LVITEMA& given)
{
    ListViewItem* item = At(given.iItem);
    if (!item || given.iSubItem < 0 || (given.iSubItem > 0 && given.mask != LVIF_TEXT))
        return false;
    if (given.mask & LVIF_TEXT) {
        (given.iSubItem ? item->subTexts[given.iSubItem] : item->text).Set(given.pszText);
        item->textWidth = -1;
    }
    if (given.mask & LVIF_IMAGE)
        item->image = given.iImage;
    if (given.mask & LVIF_PARAM)
        item->parameter = given.lParam;
    Changed();
    return !(given.mask & LVIF_STATE) || SetState(given.iItem, given.state, given.stateMask);
}

std::string ListView::TextOf(int index, int subItem)
{
    const ListViewItem* item = At(index);
    if (!item || (subItem && !item->subTexts.contains(subItem)))
        return "";
    const ItemText& text = subItem ? item->subTexts.at(subItem) : item->text;
    if (!text.isOnRequest)
        return text.own;
    char buffer[MAX_PATH] = "";
    NMLVDISPINFOA request = { .item = { .mask = LVIF_TEXT,
                                  .iItem = index,
                                  .iSubItem = subItem,
                                  .pszText = buffer,
                                  .cchTextMax = sizeof buffer,
                                  .lParam = item->parameter } };
    TellByNotify(LVN_GETDISPINFO, request);
    const LPSTR given = request.item.pszText;
    return given && given != LPSTR_TEXTCALLBACKA ? given : "";
}

// One item at most has the focus, and with LVS_SINGLESEL the selection.
bool ListView::SetState(int index, UINT state, UINT mask)
{
    const UINT exclusive = state & mask & (LVIS_FOCUSED | (Has(LVS_SINGLESEL) ? LVIS_SELECTED : 0));
    if (index == -1 ? exclusive != 0 : !At(index))
        return false;
    for (int other = 0; (index == -1 || exclusive) && other < Count(); other++) {
        if (other != index)
            index == -1 ? ChangeState(other, state, mask) : ChangeState(other, 0, exclusive);
    }
    ChangeState(index, state, mask);
    return true;
}

void ListView::ChangeState(int index, UINT state, UINT mask)
{
    ListViewItem* item = At(index);
    if (!item || !((item->state ^ state) & mask))
        return;
    const UINT before = std::exchange(item->state, (item->state & ~mask) | (state & mask));
    NMLISTVIEW change = { .iItem = index,
        .uNewState = item->state,
        .uOldState = before,
        .uChanged = LVIF_STATE,
        .lParam = item->parameter };
    Repaint();
    TellByNotify(LVN_ITEMCHANGED, change);
}

int ListView::NextWith(int after, UINT state) const
{
    for (int index = std::clamp(after, -1, Count()) + 1; index < Count(); index++) {
        if ((items[size_t(index)].state & state) == state)
            return index;
    }
    return -1;
}

int ListView::Find(int after, const LVFINDINFOA& wanted)
{
    auto fits = [&](int index) {
        if (wanted.flags & LVFI_PARAM)
            return At(index) && At(index)->parameter == wanted.lParam;
        const std::string_view text = wanted.psz ? wanted.psz : "";
        return SameText(TextOf(index).substr(0, wanted.flags & LVFI_PARTIAL ? text.size() : text.npos), text);
    };
    const int count = Count(), first = std::clamp(after, -1, count - 1) + 1;
    for (int index = first; index < (wanted.flags & LVFI_WRAP ? first + count : count); index++) {
        if (fits(index % count))
            return index % count;
    }
    return -1;
}

// The items stay where they are for as long as the caller compares them.
void ListView::Sort(PFNLVCOMPARE compare, LPARAM parameter, bool byIndex)
{
    std::vector<int> order(items.size());
    std::iota(order.begin(), order.end(), 0);
    auto value = [&](int index) { return byIndex || !At(index) ? index : At(index)->parameter; };
    std::ranges::stable_sort(
        order, [&](int one, int other) { return compare(value(one), value(other), parameter) < 0; });
    if (order.size() != items.size())
        return;
    std::vector<ListViewItem> sorted;
    for (int index : order)
        sorted.push_back(std::move(*At(index)));
    items = std::move(sorted);
    Changed();
}

static const SystemClass listView(WC_LISTVIEWA, ControlProcedure<ListView>, CS_DBLCLKS, controlBytes);

}
