#include "kest/VIWIN/edits.h"

POINT IEdit::GetCharPos(int character) const
{
    const DWORD place = DWORD(SendMessage(EM_POSFROMCHAR, WPARAM(character), 0));
    return { LOWORD(place), HIWORD(place) };
}

int IComboBox::SetCurSel(int index, bool notify) const
{
    const int result = int(SendMessage(CB_SETCURSEL, WPARAM(index), 0));
    if (notify)
        SendMessageA(
            GetParent(), WM_COMMAND, MAKEWPARAM(id, CBN_SELCHANGE), reinterpret_cast<LPARAM>(m_hWnd));
    return result;
}

int IComboBox::DeleteStringExact(const char* text) const
{
    const LRESULT found = SendMessage(CB_FINDSTRINGEXACT, WPARAM(-1), reinterpret_cast<LPARAM>(text));
    return found == CB_ERR ? CB_ERR : int(SendMessage(CB_DELETESTRING, WPARAM(found), 0));
}

HWND IComboBox::GetEditWindow() const
{
    COMBOBOXINFO info = { .cbSize = sizeof info };
    return GetComboBoxInfo(m_hWnd, &info) ? info.hwndItem : nullptr;
}

// The list's frame takes the width of its inside, as it always has.
bool IComboBox::SetDropDownHeight(int height) const
{
    COMBOBOXINFO info = { .cbSize = sizeof info };
    RECT client;
    if (GetComboBoxInfo(m_hWnd, &info) && ::GetClientRect(info.hwndList, &client))
        ::SetWindowPos(info.hwndList, nullptr, 0, 0, client.right, height, SWP_NOMOVE | SWP_NOZORDER);
    return true;
}
