#include "kest/ios/malfunctions/malfunctiontree.h"

#include "kest/main/windows/vare/items/treeviews.h"

#include <utility>

enum Image { closedImage, openImage, offImage, setImage, armedImage }; // as in the panel's file

static int ImageOf(const MalfunctionEntry& entry)
{
    if (entry.isChapter)
        return entry.open ? openImage : closedImage;
    return entry.state == malfunctionSet ? setImage : entry.state == malfunctionArmed ? armedImage : offImage;
}

static MalfunctionEntry* EntryOf(LPARAM parameter)
{
    return parameter ? reinterpret_cast<MalfTreeNode*>(parameter)->entry : nullptr;
}

std::vector<MalfTreeNode> MalfTreeBuilder::Build(VARE_TREEVIEW& tree, std::span<MalfunctionEntry> table)
{
    std::vector<MalfTreeNode> nodes(table.size());
    HTREEITEM chapter = nullptr;
    for (MalfunctionEntry& entry : table) {
        MalfTreeNode& node = nodes[entry.index] = { &entry, entry.index };
        if (!entry.isChapter || !entry.description.empty()) {
            node.item = tree.view.InsertItemText(entry.isChapter || !chapter ? TVI_ROOT : chapter,
                entry.description.c_str(), ImageOf(entry), ImageOf(entry), reinterpret_cast<LPARAM>(&node));
        }
        if (entry.isChapter)
            chapter = node.item;
    }
    return nodes;
}

void MalfTree::Attach(VARE_TREEVIEW& view, std::span<MalfunctionEntry> table)
{
    constexpr int itemHeight = 30;
    tree = &view;
    if (view.view.GetCount() == 0) {
        view.customDraw = CustomDraw;
        nodes = MalfTreeBuilder::Build(view, table);
        view.view.SetItemHeight(itemHeight);
    }
    view.view.ShowWindow(SW_HIDE);
    view.view.ShowWindow(SW_SHOW);
}

MalfunctionEntry* MalfTree::Selected() const
{
    HTREEITEM item = tree->view.GetSelection();
    return item ? EntryOf(tree->view.GetItemParam(item)) : nullptr;
}

void MalfTree::ClearSelection() const { tree->view.SelectItem(nullptr); }

void MalfTree::Focus() const { tree->view.SetFocus(); }

int MalfTree::TakeNotification() const
{
    return std::exchange(tree->lastNotification, VARE_TREEVIEW::consumed);
}

void MalfTree::Show(const MalfunctionEntry& entry) const
{
    HTREEITEM item = tree && entry.index < int(nodes.size()) ? nodes[entry.index].item : nullptr;
    if (!item)
        return;
    const ITreeView& view = tree->view;
    view.SetItemImages(item, ImageOf(entry), ImageOf(entry));
    if (entry.isChapter)
        view.Expand(item, entry.open ? TVE_EXPAND : TVE_COLLAPSE);
    else if (HTREEITEM chapter = view.GetParentItem(item))
        view.RefreshItem(chapter); // it takes the colour of its malfunctions
}

// Set goes before armed.
static int WorstBelow(const ITreeView& view, HTREEITEM chapter)
{
    int worst = malfunctionOff;
    for (HTREEITEM item = view.GetChild(chapter); item && worst != malfunctionSet;
         item = view.GetNextSibling(item)) {
        const MalfunctionEntry* entry = EntryOf(view.GetItemParam(item));
        if (entry && entry->state != malfunctionOff)
            worst = entry->state;
    }
    return worst;
}

LRESULT MalfTree::CustomDraw(VARE_TREEVIEW* tree, NMHDR* notification)
{
    constexpr COLORREF black = 0x000000, red = 0x0000FF, amber = 0x66BEF9, blue = 0xFF0000, white = 0xFFFFFF;
    auto& draw = *reinterpret_cast<NMTVCUSTOMDRAW*>(notification);
    if (draw.nmcd.dwDrawStage == CDDS_PREPAINT)
        return CDRF_NOTIFYITEMDRAW;
    const MalfunctionEntry* entry
        = draw.nmcd.dwDrawStage == CDDS_ITEMPREPAINT ? EntryOf(draw.nmcd.lItemlParam) : nullptr;
    if (!entry)
        return CDRF_DODEFAULT;

    auto item = reinterpret_cast<HTREEITEM>(draw.nmcd.dwItemSpec);
    int state = entry->isChapter ? WorstBelow(tree->view, item) : entry->state;
    bool isSelected = draw.nmcd.uItemState & CDIS_SELECTED;
    if (state == malfunctionSet)
        draw.clrText = red;
    else if (isSelected)
        draw.clrText = entry->isChapter ? black : blue;
    else
        draw.clrText = state == malfunctionArmed ? amber : black;
    if (isSelected)
        draw.clrTextBk = white;
    return CDRF_NEWFONT;
}
