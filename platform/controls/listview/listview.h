// Items with an image and a label: as large icons, or as a list in columns.
#pragma once

#include <commctrl/listview.h>
#include <map>
#include <vector>

#include "platform/controls/itemview.h"

namespace Layer {

struct ListViewItem {
    ItemKey key = 0;
    ItemText text;
    std::map<int, ItemText> subTexts;
    int image = 0;
    UINT state = 0;
    LPARAM parameter = 0;
    std::optional<POINT> place; // of its cell, where it was given one
    int textWidth = -1; // once it is measured
};

struct ListViewColumn {
    std::string text;
    int width = 0, format = LVCFMT_LEFT, subItem = 0;
};

class ListView : public ItemView {
public:
    using ItemView::ItemView;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    void Paint(HDC dc) override;
    void FontChanged() override;

private:
    int Count() const { return int(items.size()); }
    ListViewItem* At(int index) { return index >= 0 && index < Count() ? &items[size_t(index)] : nullptr; }
    int IndexOf(ItemKey key) const; // -1 for one that is gone
    int Kind() const { return int(Style() & LVS_TYPEMASK); }

    // items.cpp
    std::optional<LRESULT> HandleItems(UINT message, WPARAM wParam, LPARAM lParam);
    int Insert(const LVITEMA& given);
    bool Delete(int index);
    void DeleteAll();
    bool Get(LVITEMA& wanted);
    bool Set(const LVITEMA& given);
    std::string TextOf(int index, int subItem = 0);
    bool SetState(int index, UINT state, UINT mask);
    void ChangeState(int index, UINT state, UINT mask);
    int NextWith(int after, UINT state) const;
    int Find(int after, const LVFINDINFOA& wanted);
    void Sort(PFNLVCOMPARE compare, LPARAM parameter, bool byIndex);

    // columns.cpp
    std::optional<LRESULT> HandleColumns(UINT message, WPARAM wParam, LPARAM lParam);
    bool GiveSubItemRect(int index, RECT& rect);
    int SubItemHitTest(LVHITTESTINFO& hit);

    // layout.cpp
    struct ItemParts {
        RECT image, label;
        RECT Both() const;
    };
    std::optional<LRESULT> HandlePlaces(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleLooks(UINT message, WPARAM wParam, LPARAM lParam);
    Extent Arrange(SIZE room) override;
    HIMAGELIST Images() const { return imageLists[Kind() == LVS_ICON ? LVSIL_NORMAL : LVSIL_SMALL]; }
    SIZE IconSpacing() const;
    SIZE ListSpacing();
    int WidthOfText(int index);
    RECT CellOf(int index) const;
    RECT AroundAll() const;
    POINT ImageOffset() const;
    ItemParts PartsOf(int index);
    UINT LabelFormat() const;
    bool GiveRect(int index, RECT& rect);
    bool Place(int index, POINT corner);
    int HitTest(LVHITTESTINFO& hit);
    bool EnsureVisible(int index, bool partIsEnough);
    HIMAGELIST DragImage(int index, POINT* corner);
    void PaintItem(HDC dc, int index);

    // input.cpp
    int IndexAt(POINT point);
    ItemKey ItemAt(POINT point) override;
    void Choose(int index, WPARAM keys);
    void TellClick(UINT code, POINT point);
    void Pressed(UINT message, POINT point, WPARAM keys) override;
    void Clicked(UINT code, POINT point) override;
    bool Dragged(ItemKey item, POINT from) override;
    void KeyPressed(int key) override;
    std::optional<int> StepOfKey(int key) const;
    void Typed(std::string_view start, bool isNewSearch) override;
    HWND EditLabel(ItemKey item) override;
    void LabelEdited(ItemKey item, char* text) override;
    bool HasTips() const override { return extendedStyle & LVS_EX_INFOTIP; }
    void AskTip(ItemKey item, char* text, int size) override;

    std::vector<ListViewItem> items;
    std::vector<ListViewColumn> columns;
    ItemKey lastKey = 0, anchor = 0; // anchor: where a selected range begins
    HIMAGELIST imageLists[3] = {}; // by LVSIL_...
    DWORD extendedStyle = 0;
    COLORREF groundColor = GetSysColor(COLOR_WINDOW), textColor = GetSysColor(COLOR_WINDOWTEXT),
             textGroundColor = CLR_NONE;
    SIZE givenSpacing = {}; // of large icons; 0: as the images and the font need
    int givenColumnWidth = 0; // with LVS_LIST; 0: as the widest label needs
    bool wasSelected = false; // whether the item pressed last was selected before

    // As last arranged: the items fill lanes of equal cells, which run down or across.
    struct {
        SIZE cell = { 1, 1 }, image = {};
        int perLane = 1, lanesInView = 1;
        bool runsDown = false, hasIcons = true;
    } grid;
};

}
