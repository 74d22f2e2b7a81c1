// Edits and combo boxes. What only sends one message is sent with SendMessage.
#pragma once

#include "kest/VIWIN/iwindow.h"

class IEdit : public IWindow {
public:
    explicit IEdit(HWND window = nullptr)
        : IWindow(editControl)
    {
        m_hWnd = window;
    }

    bool GetModify() const { return SendMessage(EM_GETMODIFY, 0, 0); }
    void SetModify(bool modified) const { SendMessage(EM_SETMODIFY, modified, 0); }
    void SetSel(int start, int end) const { SendMessage(EM_SETSEL, WPARAM(start), end); }
    LRESULT CharFromPos(int x, int y) const { return SendMessage(EM_CHARFROMPOS, 0, MAKELPARAM(x, y)); }
    POINT GetCharPos(int character) const;
};

class IComboBox : public IWindow {
public:
    explicit IComboBox(HWND window = nullptr)
        : IWindow(comboBoxControl)
    {
        m_hWnd = window;
    }

    int GetCount() const { return int(SendMessage(CB_GETCOUNT, 0, 0)); }
    int GetCurSel() const { return int(SendMessage(CB_GETCURSEL, 0, 0)); }
    int SetCurSel(int index, bool notify) const; // the parent hears of it as of a choice by the user
    void ResetContent() const { SendMessage(CB_RESETCONTENT, 0, 0); }
    void SetTopIndex(int index) const { SendMessage(CB_SETTOPINDEX, WPARAM(index), 0); }
    int DeleteStringExact(const char* text) const;
    HWND GetEditWindow() const;
    bool SetDropDownHeight(int height) const;
};
