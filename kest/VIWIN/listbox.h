// A wrapper of list boxes. A method that only sends one message is named after it.
#pragma once

#include "kest/VIWIN/iwindow.h"

#include <commctrl.h>

class IListBox : public IWindow {
public:
    static constexpr LPARAM noData = -9999; // adds a text and leaves its data unset

    explicit IListBox(HWND window = nullptr)
        : IWindow(window, listBoxControl)
    {
    }

    int GetCount() const { return Send(LB_GETCOUNT); }
    int AddString(const char* text) const { return Send(LB_ADDSTRING, 0, text); }
    int InsertString(int index, const char* text) const { return Send(LB_INSERTSTRING, index, text); }
    int AddStringData(const char* text, LPARAM data) const { return WithData(AddString(text), data); }
    int InsertStringData(int index, const char* text, LPARAM data) const
    {
        return WithData(InsertString(index, text), data);
    }
    int DeleteString(int index) const { return Send(LB_DELETESTRING, index); }
    void ResetContent() const { Send(LB_RESETCONTENT); }

    int GetText(int index, char* buffer) const { return Send(LB_GETTEXT, index, buffer); }
    int GetTextLen(int index) const { return Send(LB_GETTEXTLEN, index); }
    LRESULT GetItemData(int index) const { return Send<LRESULT>(LB_GETITEMDATA, index); }
    int SetItemData(int index, LPARAM data) const { return Send(LB_SETITEMDATA, index, data); }
    int FindString(int after, const char* text) const { return Send(LB_FINDSTRING, after, text); }
    int FindStringExact(int after, const char* text) const { return Send(LB_FINDSTRINGEXACT, after, text); }

    int GetCurSel() const { return Send(LB_GETCURSEL); }
    int GetCurSelText(char* buffer) const { return GetText(GetCurSel(), buffer); }
    int SetCurSel(int index, bool notify = false) const; // notify: as if the user had chosen it
    int SelectString(int after, const char* text) const { return Send(LB_SELECTSTRING, after, text); }
    int GetSel(int index) const { return Send(LB_GETSEL, index); }
    int SetSel(BOOL select, int index) const { return Send(LB_SETSEL, select, index); }
    int GetSelCount() const { return Send(LB_GETSELCOUNT); }
    int GetSelItems(int room, int* indexes) const { return Send(LB_GETSELITEMS, room, indexes); }

    int GetTopIndex() const { return Send(LB_GETTOPINDEX); }
    int SetTopIndex(int index) const { return Send(LB_SETTOPINDEX, index); }
    int GetItemHeight(int index) const { return Send(LB_GETITEMHEIGHT, index); }
    int SetItemHeight(int index, int height) const { return Send(LB_SETITEMHEIGHT, index, WORD(height)); }
    int GetItemRect(int index, RECT* rect) const { return Send(LB_GETITEMRECT, index, rect); }
    int GetHorizontalExtent() const { return Send(LB_GETHORIZONTALEXTENT); }
    void SetHorizontalExtent(int width) const { Send(LB_SETHORIZONTALEXTENT, width); }
    void SetColumnWidth(int width) const { Send(LB_SETCOLUMNWIDTH, width); }
    DWORD ItemFromPoint(int x, int y) const { return Send<DWORD>(LB_ITEMFROMPOINT, 0, MAKELPARAM(x, y)); }

    BOOL MakeDragList() const { return ::MakeDragList(m_hWnd); }
    int ItemFromPt(int screenX, int screenY, BOOL scrolls) const
    {
        return LBItemFromPt(m_hWnd, { screenX, screenY }, scrolls);
    }

private:
    int WithData(int index, LPARAM data) const;
};
