// Wrappers of edits and combo boxes. A method that only sends one message is named after it.
#pragma once

#include "kest/VIWIN/iwindow.h"

class IEdit : public IWindow {
public:
    explicit IEdit(HWND window = nullptr)
        : IWindow(window, editControl)
    {
    }

    bool GetModify() const { return Send(EM_GETMODIFY); }
    void SetModify(bool modified) const { Send(EM_SETMODIFY, modified); }
    DWORD GetSel(DWORD* start = nullptr, DWORD* end = nullptr) const
    {
        return Send<DWORD>(EM_GETSEL, start, end);
    }
    void SetSel(int start, int end) const { Send(EM_SETSEL, start, end); }
    void ReplaceSel(const char* text) const { Send(EM_REPLACESEL, 0, text); }

    LRESULT CharFromPos(int x, int y) const { return SendMessage(EM_CHARFROMPOS, 0, MAKELPARAM(x, y)); }
    LRESULT PosFromChar(WPARAM wParam, LPARAM lParam) const
    {
        return SendMessage(EM_POSFROMCHAR, wParam, lParam);
    }
    POINT GetCharPos(int character) const; // of a plain edit; a rich text needs PosFromChar
    void GetRect(RECT* rect) const { Send(EM_GETRECT, 0, rect); }
    void SetRect(const RECT* rect) const { Send(EM_SETRECT, 0, rect); }

    BOOL CanUndo() const { return Send(EM_CANUNDO); }
    BOOL Undo() const { return Send(EM_UNDO); }
    void EmptyUndoBuffer() const { Send(EM_EMPTYUNDOBUFFER); }

    void LimitText(int count) const { Send(EM_LIMITTEXT, count); }
    void SetPasswordChar(char character) const { Send(EM_SETPASSWORDCHAR, BYTE(character)); }
    BOOL SetReadOnly(BOOL isReadOnly) const { return Send(EM_SETREADONLY, isReadOnly); }
};

class IComboBox : public IWindow {
public:
    explicit IComboBox(HWND window = nullptr)
        : IWindow(window, comboBoxControl)
    {
    }

    int GetCount() const { return Send(CB_GETCOUNT); }
    int AddString(const char* text) const { return Send(CB_ADDSTRING, 0, text); }
    int InsertString(int index, const char* text) const { return Send(CB_INSERTSTRING, index, text); }
    int Dir(UINT attributes, const char* pattern) const { return Send(CB_DIR, attributes, pattern); }
    int DeleteString(int index) const { return Send(CB_DELETESTRING, index); }
    int DeleteStringExact(const char* text) const;
    void ResetContent() const { Send(CB_RESETCONTENT); }

    int GetLBText(int index, char* buffer) const { return Send(CB_GETLBTEXT, index, buffer); }
    int GetLBTextLen(int index) const { return Send(CB_GETLBTEXTLEN, index); }
    LRESULT GetItemData(int index) const { return Send<LRESULT>(CB_GETITEMDATA, index); }
    int SetItemData(int index, LPARAM data) const { return Send(CB_SETITEMDATA, index, data); }
    int FindString(int after, const char* text) const { return Send(CB_FINDSTRING, after, text); }
    int FindStringExact(int after, const char* text) const { return Send(CB_FINDSTRINGEXACT, after, text); }

    int GetCurSel() const { return Send(CB_GETCURSEL); }
    int SetCurSel(int index, bool notify) const; // notify: the parent is told, as if the user had chosen it
    int SelectString(int after, const char* text) const { return Send(CB_SELECTSTRING, after, text); }

    HWND GetEditWindow() const;
    BOOL LimitText(int count) const { return Send(CB_LIMITTEXT, count); }

    BOOL ShowDropDown(BOOL show) const { return Send(CB_SHOWDROPDOWN, show); }
    BOOL GetDroppedState() const { return Send(CB_GETDROPPEDSTATE); }
    int SetDroppedWidth(int width) const { return Send(CB_SETDROPPEDWIDTH, width); }
    bool SetDropDownHeight(int height) const;
    void SetHorizontalExtent(int width) const { Send(CB_SETHORIZONTALEXTENT, width); }
    int GetItemHeight() const { return Send(CB_GETITEMHEIGHT); }
    int SetItemHeight(int index, int height) const { return Send(CB_SETITEMHEIGHT, index, height); }
    int GetTopIndex() const { return Send(CB_GETTOPINDEX); }
    int SetTopIndex(int index) const { return Send(CB_SETTOPINDEX, index); }
};
