// A field with a list: always shown (simple), or dropped down on demand.
#pragma once

#include "platform/controls/control.h"

namespace Layer {

class ComboBox : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    void FontChanged() override;
    void Paint(HDC dc) override;

protected:
    virtual LRESULT DrawItem(DRAWITEMSTRUCT& item); // an owner-drawn one, in the list or the field
    std::string TextOfItem(int index) const;

private:
    std::optional<LRESULT> HandleWindow(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleOwn(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleSizes(UINT message, WPARAM wParam, LPARAM lParam);

    // Its parts
    int Kind() const { return int(Style() & 3); }
    int FontHeight() const;
    void Create(const CREATESTRUCTA& created);
    int FieldTotal() const { return fieldHeight + 6; }
    RECT ButtonRect() const;
    RECT FieldRect() const;
    void Lay();

    // The list drops down and closes
    void Drop();
    void Close(bool isAccepted);
    int Selected() const { return int(SendMessageA(list, LB_GETCURSEL, 0, 0)); }
    std::string SelectedText() const { return TextOfItem(Selected()); }
    LRESULT SelectedText(UINT message, WPARAM size, LPARAM buffer) const;
    void ShowSelected();
    void SelectText() const;

    // The user
    std::optional<LRESULT> HandleMouse(UINT message, WPARAM wParam, POINT point);
    void PressWhileDropped(POINT point);
    void HandleKey(WPARAM key, LPARAM lParam);
    void Step(int distance);
    void LoseFocus();
    void TextTyped();
    void HandleChild(int id, int code);

    // Painting
    template <typename Item> LRESULT Forward(UINT message, Item& item, HWND& sender);
    void PaintButton(HDC dc, RECT button) const;
    void PaintSelected(HDC dc, RECT field);

    HWND edit = nullptr, list = nullptr;
    int fieldHeight = 0, listHeight = 0, droppedWidth = 0;
    int before = CB_ERR; // selected when the list dropped down
    bool hasScrollBar = false, isDropped = false;
    bool isFilling = false; // the combo box sets the edit's text: nobody types
};

}
