// Items below items, opened and closed by the user.
#pragma once

#include <vector>

#include "platform/controls/treeview/nodes.h"

namespace Layer {

class TreeView : public ItemView {
public:
    using ItemView::ItemView;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    void Paint(HDC dc) override;
    void FontChanged() override;

private:
    // items.cpp
    std::optional<LRESULT> HandleItems(UINT message, WPARAM wParam, LPARAM lParam);
    ItemKey Insert(const TVINSERTSTRUCTA& insertion);
    bool Delete(ItemKey key);
    void DeleteBelow(ItemKey key);
    bool Get(TVITEMA& item);
    bool Set(const TVITEMA& item);
    UINT StateOf(const TreeNode& node) const;
    TVITEMA Describe(ItemKey key);
    ItemKey Related(ItemKey key, UINT relation);
    bool Select(ItemKey key, UINT cause);
    bool Mark(ItemKey key, UINT relation);
    bool Expand(ItemKey key, UINT action, bool isTold); // isTold: the parent window is notified
    void ExpandOnly(ItemKey key);
    bool EnsureVisible(ItemKey key);

    // rows.cpp
    struct RowParts {
        RECT row, button, stateImage, image, label; // from left to right; what isn't there has no width
    };
    std::optional<LRESULT> HandleRows(UINT message, WPARAM wParam, LPARAM lParam);
    Extent Arrange(SIZE room) override;
    int RowHeight() const;
    int Indent() const;
    int RowsInView() const { return std::max<int>(Client().bottom / RowHeight(), 1); }
    ItemKey KeyInRow(int row);
    RowParts PartsOf(const TreeNode& node) const;
    bool GiveRect(RECT& rect, bool ofLabel);
    ItemKey HitTest(TVHITTESTINFO& hit);
    HIMAGELIST DragImage(ItemKey key);
    void PaintRow(HDC dc, ItemKey key, bool asksParent);
    void PaintLines(HDC dc, const TreeNode& node, const RowParts& parts) const;
    void PaintImages(HDC dc, const TreeNode& node, const RowParts& parts) const;
    COLORREF Ground() const { return GetSysColor(IsWindowEnabled(window) ? COLOR_WINDOW : COLOR_BTNFACE); }

    // input.cpp
    ItemKey ItemAt(POINT point) override;
    void Pressed(UINT message, POINT point, WPARAM keys) override;
    void Clicked(UINT code, POINT point) override;
    bool Dragged(ItemKey item, POINT from) override;
    void KeyPressed(int key) override;
    ItemKey TargetOfKey(int key, const TreeNode& from);
    void Typed(std::string_view start, bool isNewSearch) override;
    HWND EditLabel(ItemKey item) override;
    void LabelEdited(ItemKey item, char* text) override;
    bool HasTips() const override { return Has(TVS_INFOTIP); }
    void AskTip(ItemKey item, char* text, int size) override;

    TreeNodes nodes;
    std::vector<ItemKey> rows; // all items but those below a closed one
    ItemKey selected = 0, dropTarget = 0;
    HIMAGELIST images = nullptr, stateImages = nullptr; // the caller's
    SIZE imageSize = {}, stateImageSize = {};
    int givenHeight = 0, givenIndent = 0; // 0: as font and images need
    COLORREF textColor = CLR_NONE;
    bool wasSelected = false; // whether the item pressed last was selected before
};

}
