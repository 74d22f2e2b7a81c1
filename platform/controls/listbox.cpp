#include "platform/controls/listbox.h"

#include <algorithm>
#include <cstring>
#include <utility>
#include <winbase.h>

namespace Layer {

std::optional<LRESULT> ListBox::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST)
        return HandleMouse(message, wParam, PointOf(lParam));
    if (message >= LB_ADDSTRING && message <= LB_ITEMFROMPOINT) {
        auto answer = HandleItems(message, wParam, lParam);
        if (!answer)
            answer = HandleSelection(message, wParam, lParam);
        return answer ? answer : HandleView(message, wParam, lParam);
    }
    return HandleWindow(message, wParam, lParam);
}

std::optional<LRESULT> ListBox::HandleWindow(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        hasVerticalBar = Has(WS_VSCROLL);
        hasHorizontalBar = Has(WS_HSCROLL);
        FontChanged();
        return 0;
    case WM_DESTROY:
        RemoveAll();
        return 0;
    case WM_SIZE:
        FitHeight();
        ScrollTo(top); // a list that has grown leaves no room below its last row
        UpdateScrollBars();
        Repaint();
        return 0;
    case WM_SETREDRAW:
        DefWindowProcA(window, message, wParam, lParam);
        if (wParam)
            Repaint();
        return 0;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        Repaint();
        TellByCommand(message == WM_SETFOCUS ? LBN_SETFOCUS : LBN_KILLFOCUS);
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_KEYDOWN:
        HandleKey(int(wParam));
        return 0;
    case WM_CHAR:
        HandleCharacter(char(wParam));
        return 0;
    case WM_VSCROLL:
        ScrollBy(LOWORD(wParam), HIWORD(wParam));
        return 0;
    case WM_HSCROLL:
        if (Has(LBS_MULTICOLUMN))
            ScrollBy(LOWORD(wParam), HIWORD(wParam));
        else
            ScrollAcross(LOWORD(wParam), HIWORD(wParam));
        return 0;
    }
    return {};
}

// The items

std::optional<LRESULT> ListBox::HandleItems(UINT message, WPARAM wParam, LPARAM lParam)
{
    int index = int(wParam);
    auto* text = reinterpret_cast<char*>(lParam);
    switch (message) {
    case LB_ADDSTRING:
        return Insert(Has(LBS_SORT) && KeepsTexts() ? items.PlaceInOrder(text) : items.Count(), lParam);
    case LB_INSERTSTRING:
        return Insert(index == -1 ? items.Count() : index, lParam);
    case LB_DELETESTRING:
        if (!items.Has(index))
            return LB_ERR;
        Remove(index);
        return items.Count();
    case LB_RESETCONTENT:
        RemoveAll();
        return 0;
    case LB_GETCOUNT:
        return items.Count();
    case LB_GETTEXT:
        if (!items.Has(index))
            return LB_ERR;
        if (!KeepsTexts()) {
            memcpy(text, &items[index].data, sizeof(ULONG_PTR));
            return sizeof(ULONG_PTR);
        }
        strcpy(text, items[index].text.c_str());
        return LRESULT(items[index].text.size());
    case LB_GETTEXTLEN:
        return items.Has(index) ? LRESULT(items[index].text.size()) : LB_ERR;
    case LB_GETITEMDATA:
        return items.Has(index) ? LRESULT(items[index].data) : LB_ERR;
    case LB_SETITEMDATA:
        if (!items.Has(index))
            return LB_ERR;
        items[index].data = ULONG_PTR(lParam);
        return LB_OKAY;
    case LB_FINDSTRING:
        return items.Find(text, index, ListItems::Match::Start);
    case LB_FINDSTRINGEXACT:
        return items.Find(text, index, ListItems::Match::Whole);
    case LB_DIR:
        for (const std::string& name : FolderEntries(UINT(wParam), text))
            SendMessageA(window, LB_ADDSTRING, 0, reinterpret_cast<LPARAM>(name.c_str()));
        return items.Count() - 1;
    }
    return {};
}

int ListBox::Insert(int index, LPARAM content)
{
    if (index < 0 || index > items.Count())
        return LB_ERR;
    ListItem item;
    if (KeepsTexts())
        item.text = reinterpret_cast<LPCSTR>(content);
    else
        item.data = ULONG_PTR(content);
    items.Insert(index, std::move(item));
    if (current >= index)
        MoveSelected(1);
    if (Has(LBS_OWNERDRAWVARIABLE))
        items[index].height = AskHeight(index);
    UpdateScrollBars();
    Repaint();
    return index;
}

void ListBox::Remove(int index)
{
    AskDelete(index);
    items.Erase(index);
    if (current == index)
        current = LB_ERR;
    else if (current > index)
        MoveSelected(-1);
    caret = std::clamp(caret, 0, std::max(items.Count() - 1, 0));
    ScrollTo(top);
    UpdateScrollBars();
    Repaint();
}

void ListBox::RemoveAll()
{
    for (int i = 0; i < items.Count(); i++)
        AskDelete(i);
    items.Clear();
    current = LB_ERR;
    caret = anchor = top = scrolled = 0;
    UpdateScrollBars();
    Repaint();
}

int ListBox::AskHeight(int index) const
{
    UINT id = UINT(GetDlgCtrlID(window));
    ULONG_PTR data = items.Has(index) ? items[index].data : 0;
    MEASUREITEMSTRUCT item = { ODT_LISTBOX, id, UINT(index), UINT(Client().right), UINT(itemHeight), data };
    TellParent(WM_MEASUREITEM, id, reinterpret_cast<LPARAM>(&item));
    return std::clamp(int(item.itemHeight), 1, 255);
}

void ListBox::AskDelete(int index) const
{
    if (!IsOwnerDrawn() && !items[index].data)
        return;
    UINT id = UINT(GetDlgCtrlID(window));
    DELETEITEMSTRUCT item = { ODT_LISTBOX, id, UINT(index), window, items[index].data };
    TellParent(WM_DELETEITEM, id, reinterpret_cast<LPARAM>(&item));
}

// The selection

std::optional<LRESULT> ListBox::HandleSelection(UINT message, WPARAM wParam, LPARAM lParam)
{
    int index = int(wParam);
    switch (message) {
    case LB_SETCURSEL:
        if (HasManySelected())
            return LB_ERR;
        SelectOnly(index);
        if (!items.Has(index))
            return LB_ERR;
        ShowItem(index);
        return index;
    case LB_GETCURSEL:
        return HasManySelected() ? caret : current;
    case LB_SELECTSTRING: {
        int found = items.Find(reinterpret_cast<LPCSTR>(lParam), index, ListItems::Match::Start);
        if (found != LB_ERR) {
            SelectOnly(found);
            ShowItem(found);
        }
        return found;
    }
    case LB_GETSEL:
        return items.Has(index) ? LRESULT(items[index].isSelected) : LB_ERR;
    case LB_SETSEL: // an index of -1 means all
        if (!HasManySelected() || (int(lParam) != -1 && !items.Has(int(lParam))))
            return LB_ERR;
        for (int i = 0; i < items.Count(); i++) {
            if (int(lParam) == -1 || i == int(lParam))
                items[i].isSelected = wParam != 0;
        }
        Repaint();
        return LB_OKAY;
    case LB_SELITEMRANGEEX:
        if (!HasManySelected())
            return LB_ERR;
        for (int i = std::min(index, int(lParam)); i <= std::max(index, int(lParam)); i++) {
            if (items.Has(i))
                items[i].isSelected = index <= int(lParam);
        }
        Repaint();
        return LB_OKAY;
    case LB_GETSELCOUNT:
    case LB_GETSELITEMS: {
        if (!HasManySelected())
            return LB_ERR;
        int count = 0, room = message == LB_GETSELITEMS ? index : INT32_MAX;
        for (int i = 0; i < items.Count() && count < room; i++) {
            if (!items[i].isSelected)
                continue;
            if (message == LB_GETSELITEMS)
                reinterpret_cast<int*>(lParam)[count] = i;
            count++;
        }
        return count;
    }
    case LB_SETCARETINDEX:
        if (!items.Has(index))
            return LB_ERR;
        caret = index;
        ShowItem(index);
        Repaint();
        return LB_OKAY;
    case LB_GETCARETINDEX:
        return caret;
    }
    return {};
}

void ListBox::SelectOnly(int index)
{
    for (int i = 0; i < items.Count(); i++)
        items[i].isSelected = i == index;
    current = items.Has(index) ? index : LB_ERR;
    if (current != LB_ERR)
        caret = anchor = current;
    Repaint();
}

// The selected item's index has changed: the keys go on from there.
void ListBox::MoveSelected(int distance)
{
    current += distance;
    if (!HasManySelected())
        caret = anchor = current;
}

void ListBox::SelectRange(int from, int to)
{
    for (int i = 0; i < items.Count(); i++)
        items[i].isSelected = i >= std::min(from, to) && i <= std::max(from, to);
    Repaint();
}

// For keys and clicks. An index without an item changes nothing.
void ListBox::MoveCaret(int index, bool extends)
{
    if (!items.Has(index))
        return;
    if (Has(LBS_MULTIPLESEL))
        caret = index;
    else if (extends && Has(LBS_EXTENDEDSEL))
        SelectRange(anchor, caret = index);
    else
        SelectOnly(index);
    ShowItem(index);
    Repaint();
}

void ListBox::TellSelection()
{
    if (Has(LBS_NOTIFY))
        TellByCommand(LBN_SELCHANGE);
}

// The user

std::optional<LRESULT> ListBox::HandleMouse(UINT message, WPARAM wParam, POINT point)
{
    bool isOutside = false;
    int index = IndexAt(point, &isOutside);
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        isDoubleClick = message == WM_LBUTTONDBLCLK;
        TakeFocus();
        SetCapture(window);
        if (isOutside || !items.Has(index))
            return 0;
        if (Has(LBS_MULTIPLESEL) || (Has(LBS_EXTENDEDSEL) && wParam & MK_CONTROL)) {
            items[index].isSelected = !items[index].isSelected;
            caret = anchor = index;
            Repaint();
        } else {
            MoveCaret(index, wParam & MK_SHIFT);
        }
        return 0;
    case WM_MOUSEMOVE:
        if (GetCapture() == window && !Has(LBS_MULTIPLESEL) && !(wParam & MK_CONTROL) && index != caret)
            MoveCaret(index, true);
        return 0;
    case WM_LBUTTONUP:
        if (GetCapture() != window)
            return 0;
        ReleaseCapture();
        if (isDoubleClick && Has(LBS_NOTIFY))
            TellByCommand(LBN_DBLCLK);
        else if (items.Count())
            TellSelection();
        return 0;
    case WM_MOUSEWHEEL:
        ScrollTo(top - SHORT(HIWORD(wParam)) * wheelLines / WHEEL_DELTA);
        return 0;
    }
    return {};
}

void ListBox::HandleKey(int key)
{
    if (Has(LBS_WANTKEYBOARDINPUT)) {
        LRESULT wish = TellParent(WM_VKEYTOITEM, MAKEWPARAM(key, caret), reinterpret_cast<LPARAM>(window));
        if (wish >= 0)
            MoveCaret(int(wish), false);
        if (wish != -1)
            return;
    }
    if (key == VK_SPACE && HasManySelected() && items.Has(caret)) {
        items[caret].isSelected = !items[caret].isSelected;
        Repaint();
        return TellSelection();
    }
    int rows = RowsInView(), next = current == LB_ERR && !HasManySelected() ? -1 : caret;
    switch (key) {
    case VK_UP:
        next--;
        break;
    case VK_DOWN:
        next++;
        break;
    case VK_LEFT:
    case VK_RIGHT: {
        int step = Has(LBS_MULTICOLUMN) ? rows : 1;
        next += key == VK_LEFT ? -step : step;
        break;
    }
    case VK_PRIOR:
        next -= rows - 1;
        break;
    case VK_NEXT:
        next += rows - 1;
        break;
    case VK_HOME:
        next = 0;
        break;
    case VK_END:
        next = items.Count() - 1;
        break;
    default:
        return;
    }
    if (!items.Count())
        return;
    MoveCaret(std::clamp(next, 0, items.Count() - 1), GetKeyState(VK_SHIFT) < 0);
    TellSelection();
}

// The same letter again and again goes from one item that begins with it to the next; others make a word.
void ListBox::HandleCharacter(char character)
{
    if (uint8_t(character) <= ' ' || !KeepsTexts())
        return;
    if (GetTickCount() - std::exchange(typedAt, GetTickCount()) > searchMs)
        typed.clear();
    typed += character;
    const bool isWord = typed.find_first_not_of(character) != std::string::npos;
    int found = isWord ? items.Find(typed, caret - 1, ListItems::Match::Start) : LB_ERR;
    if (found == LB_ERR) {
        typed = character;
        found = items.Find(typed, caret, ListItems::Match::Start);
    }
    if (found == LB_ERR)
        return;
    MoveCaret(found, false);
    TellSelection();
}

}
