#include "platform/controls/treeview/nodes.h"

#include <algorithm>
#include <atomic>
#include <vector>
#include <winbase.h>

namespace Layer {

bool TreeNode::IsShown() const { return !parent || (parent->IsExpanded() && parent->IsShown()); }

bool TreeNode::IsWithin(const TreeNode& outer) const
{
    return parent && (parent == &outer || parent->IsWithin(outer));
}

TreeNode* TreeNode::NextShown() const
{
    if (first && IsExpanded())
        return first;
    const TreeNode* node = this;
    while (node && !node->next)
        node = node->parent;
    return node ? node->next : nullptr;
}

TreeNode* TreeNode::PreviousShown() const
{
    if (!previous)
        return KeyOf(parent) ? parent : nullptr;
    TreeNode* node = previous;
    while (node->last && node->IsExpanded())
        node = node->last;
    return node;
}

TreeNode* TreeNodes::Find(ItemKey key)
{
    auto found = nodes.find(key);
    return found == nodes.end() ? nullptr : &found->second;
}

TreeNode* TreeNodes::FindOrRoot(ItemKey key) { return !key || key == KeyOf(TVI_ROOT) ? &root : Find(key); }

static bool ComesFirst(const TreeNode* one, const TreeNode* other)
{
    return lstrcmpiA(one->text.c_str(), other->text.c_str()) < 0;
}

static void Link(TreeNode& node, TreeNode& parent, TreeNode* previous)
{
    node.parent = &parent;
    node.previous = previous;
    node.next = std::exchange(previous ? previous->next : parent.first, &node);
    (node.next ? node.next->previous : parent.last) = &node;
}

TreeNode& TreeNodes::Insert(TreeNode& parent, HTREEITEM after, std::string text)
{
    static std::atomic<ItemKey> lastKey; // so that no tree takes another one's items for its own
    const ItemKey key = ++lastKey;
    TreeNode& node = nodes[key] = { .key = key, .level = parent.level + 1, .text = std::move(text) };
    TreeNode* previous = after == TVI_FIRST ? nullptr : parent.last;
    if (TreeNode* sibling = Find(KeyOf(after)); sibling && sibling->parent == &parent)
        previous = sibling;
    while (after == TVI_SORT && previous && ComesFirst(&node, previous))
        previous = previous->previous;
    Link(node, parent, previous);
    return node;
}

void TreeNodes::Erase(TreeNode& node)
{
    (node.previous ? node.previous->next : node.parent->first) = node.next;
    (node.next ? node.next->previous : node.parent->last) = node.previous;
    nodes.erase(ItemKey { node.key });
}

void TreeNodes::SortChildren(TreeNode& parent, bool allLevels)
{
    std::vector<TreeNode*> children;
    for (TreeNode* child = parent.first; child; child = child->next)
        children.push_back(child);
    std::ranges::stable_sort(children, ComesFirst);
    parent.first = parent.last = nullptr;
    for (TreeNode* child : children) {
        Link(*child, parent, parent.last);
        if (allLevels)
            SortChildren(*child, true);
    }
}

void TreeNodes::ForgetWidths()
{
    for (auto& [key, node] : nodes)
        node.textWidth = -1;
}

}
