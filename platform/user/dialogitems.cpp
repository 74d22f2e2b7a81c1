// Short ways to the controls of a dialog.
#include <cstring>
#include <string>
#include <winuser.h>

BOOL SetDlgItemTextA(HWND dialog, int id, LPCSTR text)
{
    return SetWindowTextA(GetDlgItem(dialog, id), text);
}

UINT GetDlgItemTextA(HWND dialog, int id, LPSTR buffer, int size)
{
    return UINT(GetWindowTextA(GetDlgItem(dialog, id), buffer, size));
}

LRESULT SendDlgItemMessageA(HWND dialog, int id, UINT message, WPARAM wParam, LPARAM lParam)
{
    return SendMessageA(GetDlgItem(dialog, id), message, wParam, lParam);
}

BOOL CheckDlgButton(HWND dialog, int id, UINT check)
{
    const HWND button = GetDlgItem(dialog, id);
    SendMessageA(button, BM_SETCHECK, check, 0);
    return button != nullptr;
}

UINT IsDlgButtonChecked(HWND dialog, int id)
{
    return UINT(SendDlgItemMessageA(dialog, id, BM_GETCHECK, 0, 0));
}

BOOL CheckRadioButton(HWND dialog, int first, int last, int checked)
{
    for (int id = first; id <= last; id++)
        CheckDlgButton(dialog, id, id == checked);
    return TRUE;
}

BOOL SetDlgItemInt(HWND dialog, int id, UINT value, BOOL isSigned)
{
    return SetDlgItemTextA(
        dialog, id, (isSigned ? std::to_string(int(value)) : std::to_string(value)).c_str());
}
