// What the user does with a list view.
#include <algorithm>

#include "platform/controls/listview/listview.h"

namespace Layer {

int ListView::IndexAt(POINT point)
{
    LVHITTESTINFO hit = { point };
    return HitTest(hit);
}

ItemKey ListView::ItemAt(POINT point)
{
    const ListViewItem* item = At(IndexAt(point));
    return item ? item->key : 0;
}

// Where several items may be selected, Shift selects a range, and Ctrl adds one or takes it out.
void ListView::Choose(int index, WPARAM keys)
{
    if (!At(index))
        return;
    if (Has(LVS_SINGLESEL))
        keys = 0;
    if (!(keys & MK_SHIFT) || IndexOf(anchor) < 0)
        anchor = At(index)->key;
    const int first = std::min(IndexOf(anchor), index), last = std::max(IndexOf(anchor), index);
    const bool takesAway = keys & MK_CONTROL && !(keys & MK_SHIFT) && At(index)->state & LVIS_SELECTED;
    for (int other = 0; !(keys & MK_CONTROL) && other < Count(); other++) {
        if (other < first || other > last)
            ChangeState(other, 0, LVIS_SELECTED);
    }
    SetState(index, LVIS_FOCUSED, LVIS_FOCUSED);
    for (int each = first; each <= last; each++)
        ChangeState(each, takesAway ? 0 : LVIS_SELECTED, LVIS_SELECTED);
}

void ListView::TellClick(UINT code, POINT point)
{
    NMITEMACTIVATE click = { .iItem = IndexAt(point), .ptAction = point };
    click.lParam = At(click.iItem) ? At(click.iItem)->parameter : 0;
    TellByNotify(code, click);
}

void ListView::Pressed(UINT message, POINT point, WPARAM keys)
{
    const int index = IndexAt(point);
    wasSelected = At(index) && At(index)->state & LVIS_SELECTED;
    if (index < 0 && !(keys & (MK_SHIFT | MK_CONTROL)))
        SetState(-1, 0, LVIS_SELECTED);
    else if (message != WM_RBUTTONDOWN || !wasSelected)
        Choose(index, message == WM_LBUTTONDOWN ? keys : 0);
    if (message == WM_LBUTTONDBLCLK)
        TellClick(NM_DBLCLK, point);
}

void ListView::Clicked(UINT code, POINT point)
{
    LVHITTESTINFO hit = { point };
    const ListViewItem* item = At(HitTest(hit));
    if (code == NM_CLICK && Has(LVS_EDITLABELS) && item && hit.flags & LVHT_ONITEMLABEL && wasSelected
        && hadFocus)
        EditAfterPause(item->key);
    TellClick(code, point);
}

bool ListView::Dragged(ItemKey item, POINT from)
{
    NMLISTVIEW drag = { .iItem = IndexOf(item), .ptAction = from };
    if (!At(drag.iItem))
        return false;
    drag.lParam = At(drag.iItem)->parameter;
    TellByNotify(LVN_BEGINDRAG, drag);
    return true;
}

// How many items further a key leads.
std::optional<int> ListView::StepOfKey(int key) const
{
    const int down = grid.runsDown ? 1 : grid.perLane, right = grid.runsDown ? grid.perLane : 1;
    const int page = grid.perLane * grid.lanesInView;
    const std::pair<int, int> steps[]
        = { { VK_UP, -down }, { VK_DOWN, down }, { VK_LEFT, -right }, { VK_RIGHT, right },
              { VK_PRIOR, -page }, { VK_NEXT, page }, { VK_HOME, -Count() }, { VK_END, Count() } };
    for (auto [own, step] : steps) {
        if (own == key)
            return step;
    }
    return {};
}

void ListView::KeyPressed(int key)
{
    NMLVKEYDOWN pressed = { .wVKey = WORD(key) };
    TellByNotify(LVN_KEYDOWN, pressed);
    Lay();
    const auto step = StepOfKey(key);
    if (!step || !Count())
        return;
    const int focused = NextWith(-1, LVIS_FOCUSED),
              from = focused >= 0 ? focused : NextWith(-1, LVIS_SELECTED);
    const int target = from < 0 && key != VK_END ? 0 : std::clamp(from + *step, 0, Count() - 1);
    Choose(target, GetKeyState(VK_SHIFT) < 0 ? MK_SHIFT : 0);
    EnsureVisible(target, false);
}

void ListView::Typed(std::string_view start, bool isNewSearch)
{
    const std::string text(start);
    const int found
        = Find(NextWith(-1, LVIS_FOCUSED) - !isNewSearch, { LVFI_PARTIAL | LVFI_WRAP, text.c_str() });
    Choose(found, 0);
    EnsureVisible(found, false);
}

HWND ListView::EditLabel(ItemKey key)
{
    CloseEdit(true);
    if (!Has(LVS_EDITLABELS))
        return nullptr;
    Choose(IndexOf(key), 0);
    EnsureVisible(IndexOf(key), false);
    const int index = IndexOf(key);
    if (index < 0)
        return nullptr;
    NMLVDISPINFOA beginning
        = { .item = { .mask = LVIF_TEXT | LVIF_PARAM, .iItem = index, .lParam = At(index)->parameter } };
    std::string text = TextOf(index);
    beginning.item.pszText = text.data();
    OpenEdit(key, PartsOf(index).label, text);
    if (TellByNotify(LVN_BEGINLABELEDIT, beginning)) {
        editedItem = 0; // or the parent would be told of an end
        CloseEdit(false);
    }
    return edit;
}

void ListView::LabelEdited(ItemKey key, char* text)
{
    const int index = IndexOf(key);
    if (index < 0)
        return;
    NMLVDISPINFOA end = { .item = { .mask = UINT(LVIF_PARAM | (text ? LVIF_TEXT : 0)),
                              .iItem = index,
                              .pszText = text,
                              .lParam = At(index)->parameter } };
    if (TellByNotify(LVN_ENDLABELEDIT, end) && text)
        Set({ .mask = LVIF_TEXT, .iItem = IndexOf(key), .pszText = text });
}

void ListView::AskTip(ItemKey key, char* text, int size)
{
    NMLVGETINFOTIPA request = { .pszText = text, .cchTextMax = size, .iItem = IndexOf(key) };
    if (!At(request.iItem))
        return;
    request.lParam = At(request.iItem)->parameter;
    TellByNotify(LVN_GETINFOTIP, request);
}

}
