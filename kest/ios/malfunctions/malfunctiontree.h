// The malfunctions in a tree view: chapters at its root, their malfunctions below them.
#pragma once

#include "kest/blocks/ios.h"

#include <commctrl.h>
#include <span>
#include <vector>

struct VARE_TREEVIEW;

// The parameter of an item.
struct MalfTreeNode {
    MalfunctionEntry* entry = nullptr;
    int32_t index = 0;
    HTREEITEM item = nullptr;
};

struct MalfTreeBuilder {
    // A node for each entry, whether it has got an item or not.
    static std::vector<MalfTreeNode> Build(VARE_TREEVIEW& tree, std::span<MalfunctionEntry> table);
};

class MalfTree {
public:
    void Attach(VARE_TREEVIEW& view, std::span<MalfunctionEntry> table); // fills it when it is empty
    explicit operator bool() const { return tree; }

    MalfunctionEntry* Selected() const;
    void ClearSelection() const;
    void Focus() const;
    int TakeNotification() const;

    // The entry's image follows its state; a chapter opens or closes.
    void Show(const MalfunctionEntry& entry) const;

    static LRESULT CustomDraw(VARE_TREEVIEW* tree, NMHDR* notification);

private:
    VARE_TREEVIEW* tree = nullptr;
    std::vector<MalfTreeNode> nodes;
};
