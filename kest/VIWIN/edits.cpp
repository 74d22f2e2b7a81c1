#include "kest/VIWIN/edits.h"

POINT IEdit::GetCharPos(int character) const
{
    const DWORD place = DWORD(PosFromChar(WPARAM(character), 0));
    return { LOWORD(place), HIWORD(place) };
}

int IComboBox::SetCurSel(int index, bool notify) const
{
    const int result = Send(CB_SETCURSEL, index);
    if (notify)
        TellParent(CBN_SELCHANGE);
    return result;
}

int IComboBox::DeleteStringExact(const char* text) const
{
    const int found = FindStringExact(-1, text);
    return found == CB_ERR ? CB_ERR : DeleteString(found);
}

HWND IComboBox::GetEditWindow() const
{
    COMBOBOXINFO info = { .cbSize = sizeof info };
    return GetComboBoxInfo(m_hWnd, &info) ? info.hwndItem : nullptr;
}

// The list's inner width becomes its outer one, so it gets narrower by its frame.
bool IComboBox::SetDropDownHeight(int height) const
{
    COMBOBOXINFO info = { .cbSize = sizeof info };
    RECT client;
    if (GetComboBoxInfo(m_hWnd, &info) && ::GetClientRect(info.hwndList, &client))
        ::SetWindowPos(info.hwndList, nullptr, 0, 0, client.right, height, SWP_NOMOVE | SWP_NOZORDER);
    return true;
}
