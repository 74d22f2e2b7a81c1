// The items of a tree, and how they hang together.
#pragma once

#include <commctrl/treeview.h>
#include <unordered_map>

#include "platform/controls/itemview.h"

namespace Layer {

struct TreeNode {
    ItemKey key = 0; // 0 for the root, which nobody sees
    TreeNode *parent = nullptr, *previous = nullptr, *next = nullptr, *first = nullptr, *last = nullptr;
    int level = -1;

    std::string text;
    int image = 0, selectedImage = 0;
    UINT state = 0;
    LPARAM parameter = 0;
    bool promisesChildren = false; // the parent window adds them when the item is opened

    int row = 0, textWidth = -1; // as it was last arranged

    HTREEITEM Handle() const { return reinterpret_cast<HTREEITEM>(key); }
    bool IsExpanded() const { return state & TVIS_EXPANDED; }
    bool HasButton() const { return first || promisesChildren; }
    bool IsShown() const; // all above it are expanded
    bool IsWithin(const TreeNode& outer) const; // below it, at any depth

    // In the order of the rows; null at the ends.
    TreeNode* NextShown() const;
    TreeNode* PreviousShown() const;
};

inline ItemKey KeyOf(HTREEITEM handle) { return reinterpret_cast<ItemKey>(handle); }
inline ItemKey KeyOf(const TreeNode* node) { return node ? node->key : 0; }

class TreeNodes {
public:
    TreeNode* Find(ItemKey key);
    TreeNode* FindOrRoot(ItemKey key); // also takes 0 and TVI_ROOT
    int Count() const { return int(nodes.size()); }

    // after: a child of the parent, TVI_FIRST or TVI_SORT; anything else appends.
    TreeNode& Insert(TreeNode& parent, HTREEITEM after, std::string text);
    void Erase(TreeNode& node); // one without children
    void SortChildren(TreeNode& parent, bool allLevels);
    void ForgetWidths();

    TreeNode root { .state = TVIS_EXPANDED };

private:
    std::unordered_map<ItemKey, TreeNode> nodes;
};

}
