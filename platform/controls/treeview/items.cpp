// What callers do with a tree's items.
#include "platform/controls/treeview/treeview.h"
#include "platform/user/classes.h"

namespace Layer {

std::optional<LRESULT> TreeView::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (auto answer = HandleItems(message, wParam, lParam))
        return answer;
    if (auto answer = HandleRows(message, wParam, lParam))
        return answer;
    auto answer = ItemView::Handle(message, wParam, lParam);
    if (message == WM_DESTROY) {
        selected = 0;
        DeleteBelow(0);
    }
    return answer;
}

std::optional<LRESULT> TreeView::HandleItems(UINT message, WPARAM wParam, LPARAM lParam)
{
    const auto key = ItemKey(lParam);
    switch (message) {
    case TVM_INSERTITEM:
        return lParam ? Insert(*reinterpret_cast<const TVINSERTSTRUCTA*>(lParam)) : 0;
    case TVM_DELETEITEM:
        return Delete(key);
    case TVM_GETCOUNT:
        return nodes.Count();
    case TVM_GETITEM:
        return lParam && Get(*reinterpret_cast<TVITEMA*>(lParam));
    case TVM_SETITEM:
        return lParam && Set(*reinterpret_cast<const TVITEMA*>(lParam));
    case TVM_GETITEMSTATE:
        return Describe(wParam).state & UINT(lParam);
    case TVM_GETNEXTITEM:
        return Related(key, UINT(wParam));
    case TVM_SELECTITEM:
        return Mark(key, UINT(wParam));
    case TVM_EXPAND: // the parent hears only of the first opening: then it may have to add the children
        return Expand(key, UINT(wParam), !(Describe(key).state & TVIS_EXPANDEDONCE));
    case TVM_ENSUREVISIBLE:
        return EnsureVisible(key);
    case TVM_SORTCHILDREN:
        if (TreeNode* parent = nodes.FindOrRoot(key)) {
            nodes.SortChildren(*parent, wParam != 0);
            Changed();
            return TRUE;
        }
        return FALSE;
    case TVM_EDITLABEL:
        return reinterpret_cast<LRESULT>(EditLabel(key));
    case TVM_ENDEDITLABELNOW:
        return CloseEdit(!wParam);
    case TVM_GETEDITCONTROL:
        return reinterpret_cast<LRESULT>(edit);
    case TVM_GETISEARCHSTRING:
        return GiveSearchText(reinterpret_cast<char*>(lParam));
    }
    return {};
}

ItemKey TreeView::Insert(const TVINSERTSTRUCTA& insertion)
{
    TreeNode* parent = nodes.FindOrRoot(KeyOf(insertion.hParent));
    if (!parent)
        return 0;
    TVITEMA item = insertion.item;
    ItemText text;
    text.Set(item.mask & TVIF_TEXT ? item.pszText : nullptr);
    item.hItem = nodes.Insert(*parent, insertion.hInsertAfter, std::move(text.own)).Handle();
    item.mask &= ~UINT(TVIF_TEXT);
    Changed();
    Set(item);
    return KeyOf(item.hItem);
}

// The selection moves on to a neighbour.
bool TreeView::Delete(ItemKey key)
{
    const TreeNode* node = nodes.FindOrRoot(key);
    if (!node)
        return false;
    key = node->key;
    if (const TreeNode* chosen = nodes.Find(selected); chosen && (chosen == node || chosen->IsWithin(*node)))
        Select(KeyOf(node->next ? node->next : node->previous ? node->previous : node->parent), TVC_UNKNOWN);
    DeleteBelow(key);
    return true;
}

// Deletes the item and all below it, the leaves first. The parent window is told of each once it has gone.
void TreeView::DeleteBelow(ItemKey key)
{
    while (TreeNode* node = nodes.FindOrRoot(key)) {
        while (node->first)
            node = node->first;
        if (node == &nodes.root)
            return;
        NMTREEVIEWA deletion = { .itemOld = Describe(node->key) };
        const bool wasEdited = editedItem == node->key;
        if (selected == node->key)
            selected = 0;
        nodes.Erase(*node);
        Changed();
        if (wasEdited)
            CloseEdit(false);
        TellByNotify(TVN_DELETEITEM, deletion);
    }
}

UINT TreeView::StateOf(const TreeNode& node) const
{
    return node.state | (node.key == selected ? TVIS_SELECTED : 0)
        | (node.key == dropTarget ? TVIS_DROPHILITED : 0);
}

bool TreeView::Get(TVITEMA& item)
{
    const TreeNode* node = nodes.Find(KeyOf(item.hItem));
    if (!node)
        return false;
    if (item.mask & TVIF_TEXT)
        CopyText(node->text, item.pszText, item.cchTextMax);
    if (item.mask & TVIF_IMAGE)
        item.iImage = node->image;
    if (item.mask & TVIF_SELECTEDIMAGE)
        item.iSelectedImage = node->selectedImage;
    if (item.mask & TVIF_PARAM)
        item.lParam = node->parameter;
    if (item.mask & TVIF_CHILDREN)
        item.cChildren = node->HasButton();
    item.state = StateOf(*node);
    return true;
}

bool TreeView::Set(const TVITEMA& item)
{
    TreeNode* node = nodes.Find(KeyOf(item.hItem));
    if (!node)
        return false;
    if (item.mask & TVIF_TEXT) {
        node->text = item.pszText && item.pszText != LPSTR_TEXTCALLBACKA ? item.pszText : "";
        node->textWidth = -1;
    }
    if (item.mask & TVIF_IMAGE)
        node->image = item.iImage;
    if (item.mask & TVIF_SELECTEDIMAGE)
        node->selectedImage = item.iSelectedImage;
    if (item.mask & TVIF_PARAM)
        node->parameter = item.lParam;
    if (item.mask & TVIF_CHILDREN)
        node->promisesChildren = item.cChildren != 0;
    if (item.mask & TVIF_STATE)
        node->state = (node->state & ~item.stateMask) | (item.state & item.stateMask);
    Changed();
    return true;
}

// For a notification; without a handle when there is no such item.
TVITEMA TreeView::Describe(ItemKey key)
{
    TVITEMA item = { .mask = TVIF_HANDLE | TVIF_STATE | TVIF_PARAM | TVIF_IMAGE | TVIF_SELECTEDIMAGE,
        .hItem = reinterpret_cast<HTREEITEM>(key) };
    return Get(item) ? item : TVITEMA {};
}

ItemKey TreeView::Related(ItemKey key, UINT relation)
{
    switch (relation) {
    case TVGN_ROOT:
        return KeyOf(nodes.root.first);
    case TVGN_CARET:
        return selected;
    case TVGN_DROPHILITE:
        return KeyOf(nodes.Find(dropTarget));
    case TVGN_FIRSTVISIBLE:
        Lay();
        return KeyInRow(scrolled.y / RowHeight());
    }
    const TreeNode* node = relation == TVGN_CHILD ? nodes.FindOrRoot(key) : nodes.Find(key);
    if (!node)
        return 0;
    switch (relation) {
    case TVGN_CHILD:
        return KeyOf(node->first);
    case TVGN_NEXT:
        return KeyOf(node->next);
    case TVGN_PREVIOUS:
        return KeyOf(node->previous);
    case TVGN_PARENT:
        return KeyOf(node->parent);
    case TVGN_NEXTVISIBLE:
        return KeyOf(node->NextShown());
    case TVGN_PREVIOUSVISIBLE:
        return KeyOf(node->PreviousShown());
    }
    return 0;
}

bool TreeView::Mark(ItemKey key, UINT relation)
{
    if (key && !nodes.Find(key))
        return false;
    if (relation == TVGN_CARET)
        return Select(key, TVC_UNKNOWN);
    if (relation == TVGN_DROPHILITE) {
        dropTarget = key;
        Repaint();
        return true;
    }
    if (relation != TVGN_FIRSTVISIBLE || !EnsureVisible(key))
        return false;
    if (const TreeNode* node = nodes.Find(key))
        ScrollTo({ scrolled.x, node->row * RowHeight() });
    return true;
}

bool TreeView::Select(ItemKey key, UINT cause)
{
    if (key == selected)
        return true;
    NMTREEVIEWA change = { .action = cause, .itemOld = Describe(selected), .itemNew = Describe(key) };
    if (TellByNotify(TVN_SELCHANGING, change) || (key && !nodes.Find(key)))
        return false;
    if (TreeNode* left = nodes.Find(std::exchange(selected, key)))
        left->state &= ~UINT(TVIS_SELECTED); // a caller may have set it too
    Repaint();
    if (Has(TVS_SINGLEEXPAND) && cause == TVC_BYMOUSE)
        ExpandOnly(key);
    EnsureVisible(key);
    change.itemNew = Describe(key);
    TellByNotify(TVN_SELCHANGED, change);
    return true;
}

// A selection that would be hidden moves up to the item that closes.
bool TreeView::Expand(ItemKey key, UINT action, bool isTold)
{
    TreeNode* node = nodes.Find(key);
    if (!node || !node->HasButton())
        return false;
    const bool opens = (action & TVE_TOGGLE) == TVE_TOGGLE ? !node->IsExpanded() : (action & TVE_EXPAND) != 0;
    if (opens == node->IsExpanded() && !(action & TVE_COLLAPSERESET))
        return opens;
    NMTREEVIEWA change = { .action = UINT(opens ? TVE_EXPAND : TVE_COLLAPSE), .itemNew = Describe(key) };
    if ((isTold && TellByNotify(TVN_ITEMEXPANDING, change)) || !(node = nodes.Find(key)))
        return false;
    node->state
        = opens ? node->state | TVIS_EXPANDED | TVIS_EXPANDEDONCE : node->state & ~UINT(TVIS_EXPANDED);
    Changed();
    const bool isReset = !opens && action & TVE_COLLAPSERESET;
    if (isReset)
        node->state &= ~UINT(TVIS_EXPANDEDONCE);
    if (const TreeNode* chosen = nodes.Find(selected); chosen && !opens && chosen->IsWithin(*node))
        Select(key, TVC_UNKNOWN);
    for (ItemKey child; isReset && (child = Related(key, TVGN_CHILD));)
        DeleteBelow(child);
    change.itemNew = Describe(key);
    if (isTold)
        TellByNotify(TVN_ITEMEXPANDED, change);
    return true;
}

// Collapses all that is open beside the path to the item.
void TreeView::ExpandOnly(ItemKey key)
{
    for (ItemKey onTheWay = key; onTheWay; onTheWay = Related(onTheWay, TVGN_PARENT)) {
        ItemKey sibling = Related(Related(onTheWay, TVGN_PARENT), TVGN_CHILD);
        for (; sibling; sibling = Related(sibling, TVGN_NEXT)) {
            if (sibling != onTheWay)
                Expand(sibling, TVE_COLLAPSE, true);
        }
    }
    Expand(key, TVE_EXPAND, true);
}

bool TreeView::EnsureVisible(ItemKey key)
{
    for (ItemKey above = key; (above = Related(above, TVGN_PARENT));)
        Expand(above, TVE_EXPAND, !(Describe(above).state & TVIS_EXPANDEDONCE));
    Lay();
    const TreeNode* node = nodes.Find(key);
    if (!node || !node->IsShown())
        return false;
    const RECT row = PartsOf(*node).row;
    ScrollIntoView({ 0, row.top, 0, row.bottom });
    return true;
}

static const SystemClass treeView(WC_TREEVIEWA, ControlProcedure<TreeView>, CS_DBLCLKS, controlBytes);

}
