// What the user does with a tree.
#include <algorithm>

#include "platform/base/codepage.h"
#include "platform/controls/treeview/treeview.h"

namespace Layer {

ItemKey TreeView::ItemAt(POINT point)
{
    TVHITTESTINFO hit = { point };
    const ItemKey key = HitTest(hit);
    return hit.flags & TVHT_ONITEM ? key : 0;
}

// The parent hears of a click before it opens or closes an item, and may forbid that.
void TreeView::Pressed(UINT message, POINT point, WPARAM)
{
    TVHITTESTINFO hit = { point };
    const ItemKey key = HitTest(hit);
    if (message == WM_RBUTTONDOWN)
        return;
    if (hit.flags & TVHT_ONITEMBUTTON) {
        ReleaseCapture(); // the click is over
        if (!TellByNotify(NM_CLICK))
            Expand(key, TVE_TOGGLE, true);
    } else if (message == WM_LBUTTONDBLCLK) {
        if (!TellByNotify(NM_DBLCLK) && hit.flags & TVHT_ONITEM && !Has(TVS_SINGLEEXPAND))
            Expand(key, TVE_TOGGLE, true);
    } else if (key) {
        wasSelected = key == selected;
        if (wasSelected && Has(TVS_SINGLEEXPAND))
            Expand(key, TVE_TOGGLE, true);
        Select(key, TVC_BYMOUSE);
    }
}

void TreeView::Clicked(UINT code, POINT point)
{
    TVHITTESTINFO hit = { point };
    const ItemKey key = HitTest(hit);
    if (code == NM_CLICK && Has(TVS_EDITLABELS) && hit.flags & TVHT_ONITEMLABEL && wasSelected && hadFocus)
        EditAfterPause(key);
    TellByNotify(code);
}

bool TreeView::Dragged(ItemKey item, POINT from)
{
    if (Has(TVS_DISABLEDRAGDROP))
        return false;
    NMTREEVIEWA drag = { .itemNew = Describe(item), .ptDrag = from };
    TellByNotify(TVN_BEGINDRAG, drag);
    return true;
}

void TreeView::KeyPressed(int key)
{
    NMTVKEYDOWN pressed = { .wVKey = WORD(key) };
    TellByNotify(TVN_KEYDOWN, pressed);
    Lay();
    const TreeNode* node = nodes.Find(selected);
    const bool opens = key == VK_ADD || (key == VK_RIGHT && node && !node->IsExpanded());
    const bool closes
        = key == VK_SUBTRACT || (key == VK_LEFT && node && node->IsExpanded() && node->HasButton());
    if (opens || closes)
        Expand(selected, opens ? TVE_EXPAND : TVE_COLLAPSE, true);
    else if (const ItemKey target = TargetOfKey(key, node ? *node : nodes.root))
        Select(target, TVC_BYKEYBOARD);
}

ItemKey TreeView::TargetOfKey(int key, const TreeNode& from)
{
    const int last = int(rows.size()) - 1, page = std::max(RowsInView() - 1, 1);
    switch (key) {
    case VK_UP:
        return KeyOf(from.PreviousShown());
    case VK_DOWN:
        return KeyOf(from.NextShown());
    case VK_LEFT:
    case VK_BACK:
        return KeyOf(from.parent);
    case VK_RIGHT:
        return KeyOf(from.first);
    case VK_HOME:
        return KeyInRow(0);
    case VK_END:
        return KeyInRow(last);
    case VK_PRIOR:
        return KeyInRow(std::max(from.row - page, 0));
    case VK_NEXT:
        return KeyInRow(std::min(from.row + page, last));
    }
    return 0;
}

void TreeView::Typed(std::string_view start, bool isNewSearch)
{
    Lay();
    const TreeNode* current = nodes.Find(selected);
    const int count = int(rows.size()), first = current ? current->row + isNewSearch : 0;
    for (int step = 0; step < count; step++) {
        const TreeNode* node = nodes.Find(KeyInRow((first + step) % count));
        if (node && SameText(std::string_view(node->text).substr(0, start.size()), start)) {
            Select(node->key, TVC_BYKEYBOARD);
            return;
        }
    }
}

HWND TreeView::EditLabel(ItemKey item)
{
    CloseEdit(true);
    const TreeNode* node = Has(TVS_EDITLABELS) && EnsureVisible(item) ? nodes.Find(item) : nullptr;
    if (!node)
        return nullptr;
    std::string text = node->text;
    NMTVDISPINFOA beginning = { .item = Describe(item) };
    beginning.item.mask |= TVIF_TEXT;
    beginning.item.pszText = text.data();
    OpenEdit(item, PartsOf(*node).label, text);
    if (TellByNotify(TVN_BEGINLABELEDIT, beginning)) {
        editedItem = 0; // or the parent would be told of an end
        CloseEdit(false);
    }
    return edit;
}

void TreeView::LabelEdited(ItemKey item, char* text)
{
    if (!nodes.Find(item))
        return;
    NMTVDISPINFOA end = { .item = Describe(item) };
    end.item.mask |= text ? TVIF_TEXT : 0;
    end.item.pszText = text;
    if (TellByNotify(TVN_ENDLABELEDIT, end) && text)
        Set({ .mask = TVIF_TEXT, .hItem = reinterpret_cast<HTREEITEM>(item), .pszText = text });
}

void TreeView::AskTip(ItemKey item, char* text, int size)
{
    const TVITEMA described = Describe(item);
    NMTVGETINFOTIPA request = { {}, text, size, described.hItem, described.lParam };
    if (described.hItem)
        TellByNotify(TVN_GETINFOTIP, request);
}

}
