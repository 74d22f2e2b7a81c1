// What tree views and list views have in common: they scroll over their items, tell of clicks and drags, let
// a label be edited in place, find an item by typed letters and show tips.
#pragma once

#include <commctrl/imagelist.h>
#include <commctrl/notify.h>

#include "platform/controls/control.h"

namespace Layer {

// During a notification the parent may delete items or destroy the view. So items are known by a key that is
// never given twice, and are looked up again after it.
using ItemKey = UINT_PTR; // 0: none

class ItemView : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    void FontChanged() override;

protected:
    struct Extent {
        SIZE all; // of the items together
        SIZE step; // of one line
        bool isInRows = false; // scrolls by whole rows
    };

    // Gives the items their places in a client area of this size.
    virtual Extent Arrange(SIZE room) = 0;
    virtual ItemKey ItemAt(POINT point) = 0;

    // What the user does. Clicked follows Pressed, but for a drag and the second press of a double click.
    virtual void Pressed(UINT message, POINT point, WPARAM keys) = 0;
    virtual void Clicked(UINT code, POINT point) = 0; // NM_CLICK, NM_RCLICK
    virtual bool Dragged(ItemKey item, POINT from) = 0; // false: it can't be
    virtual void KeyPressed(int key) = 0;
    virtual void Typed(std::string_view start, bool isNewSearch) = 0;
    virtual HWND EditLabel(ItemKey item) = 0;
    virtual void LabelEdited(ItemKey item, char* text) = 0; // null: cancelled
    virtual bool HasTips() const = 0;
    virtual void AskTip(ItemKey item, char* text, int size) = 0;

    // Changed only notes that the items must be arranged anew. Lay does it, once their places are needed.
    void Changed();
    void Lay();
    void ScrollTo(POINT corner);
    void ScrollIntoView(const RECT& rect); // in the client area, as it is scrolled now

    void OpenEdit(ItemKey item, const RECT& label, const std::string& text);
    bool CloseEdit(bool isAccepted); // false without an edit
    void EditAfterPause(ItemKey item); // unless a second click follows
    int GiveSearchText(char* buffer) const;

    struct LabelColors {
        COLORREF text, ground;
    };
    LabelColors SelectedColors(LabelColors usual, bool isShownWithoutFocus) const;
    static void Fill(HDC dc, const RECT& rect, COLORREF color);

    POINT scrolled = {}; // the point of the whole view that is in the client area's corner
    int textHeight = 0;
    HWND edit = nullptr;
    ItemKey editedItem = 0;
    HWND tips = nullptr; // made by the view, unless the program gives it some
    bool hadFocus = false; // before the last press

private:
    std::optional<LRESULT> HandleMouse(UINT message, WPARAM keys, POINT point);
    void Press(UINT message, WPARAM keys, POINT point);
    void Move(WPARAM keys, POINT point);
    void Type(char character);
    void Scroll(int bar, int code);
    void TurnWheel(int delta);
    void SetBars();
    void FollowWithTip(POINT point);
    LRESULT GiveTip(NMHDR& request);

    Extent extent = {};
    bool isStale = true, isArranging = false, isDrawing = true;

    struct {
        bool isHeld = false;
        POINT point = {};
        ItemKey item = 0;
    } press;
    ItemKey itemToEdit = 0, tipItem = 0;
    std::string searchText, tipText;
    DWORD typedAt = 0;
    HWND ownTips = nullptr;
};

}
