// Lists, alone or as part of a combo box.
#pragma once

#include "platform/controls/control.h"
#include "platform/controls/listitems.h"

namespace Layer {

class ListBox : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    void Paint(HDC dc) override;
    void FontChanged() override;

protected:
    virtual void TakeFocus() { SetFocus(window); }

    std::optional<LRESULT> HandleWindow(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleItems(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleSelection(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleView(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleMouse(UINT message, WPARAM wParam, POINT point);
    void HandleKey(int key);
    void HandleCharacter(char character);

    bool IsOwnerDrawn() const { return Style() & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE); }
    bool KeepsTexts() const { return !IsOwnerDrawn() || Has(LBS_HASSTRINGS); }
    bool HasManySelected() const { return Style() & (LBS_MULTIPLESEL | LBS_EXTENDEDSEL); }

    int Insert(int index, LPARAM content);
    void Remove(int index);
    void RemoveAll();
    int AskHeight(int index) const;
    void AskDelete(int index) const;

    // Selecting doesn't tell the parent: whoever selects for the user calls TellSelection.
    void SelectOnly(int index);
    void MoveSelected(int distance);
    void SelectRange(int from, int to);
    void MoveCaret(int index, bool extends);
    void TellSelection();

    int HeightOf(int index) const;
    int RowsInView() const;
    RECT RectOf(int index) const;
    int IndexAt(POINT point, bool* isOutside = nullptr) const;
    void ShowItem(int index);
    void ScrollTo(int index);
    void ScrollBy(int code, int position);
    void ScrollAcross(int code, int position);
    void UpdateScrollBars();
    void FitHeight();
    void PaintItem(HDC dc, int index, HBRUSH back);
    void PaintText(HDC dc, const std::string& text, const RECT& rect) const;

    ListItems items;
    int current = LB_ERR; // selected, of a list with one selection
    int caret = 0, anchor = 0, top = 0;
    int itemHeight = 16, columnWidth = 100, extent = 0, scrolled = 0;
    std::vector<int> tabStops; // in pixels
    std::string typed;
    DWORD typedAt = 0;
    bool isDoubleClick = false, wasMeasured = false;
    bool hasVerticalBar = false, hasHorizontalBar = false; // asked for at creation; they hide when all fits
};

}
