// Short ways to the controls of a dialog.
#include <cstdio>
#include <cstdlib>
#include <winuser.h>

BOOL SetDlgItemTextA(HWND dialog, int id, LPCSTR text)
{
    return SetWindowTextA(GetDlgItem(dialog, id), text);
}

UINT GetDlgItemTextA(HWND dialog, int id, LPSTR buffer, int size)
{
    return UINT(GetWindowTextA(GetDlgItem(dialog, id), buffer, size));
}

BOOL SetDlgItemInt(HWND dialog, int id, UINT value, BOOL isSigned)
{
    char text[16];
    snprintf(text, sizeof text, isSigned ? "%d" : "%u", value);
    return SetDlgItemTextA(dialog, id, text);
}

UINT GetDlgItemInt(HWND dialog, int id, BOOL* translated, BOOL isSigned)
{
    char text[64] = "";
    GetDlgItemTextA(dialog, id, text, sizeof text);
    char* end = text;
    const long long value = strtoll(text, &end, 10);
    while (*end == ' ')
        end++;
    const bool fits = isSigned ? value >= INT32_MIN && value <= INT32_MAX : value >= 0 && value <= UINT32_MAX;
    const bool isNumber = end != text && !*end && fits;
    if (translated)
        *translated = isNumber;
    return isNumber ? UINT(value) : 0;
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

BOOL CheckRadioButton(HWND dialog, int first, int last, int checked)
{
    for (int id = first; id <= last; id++)
        CheckDlgButton(dialog, id, id == checked ? BST_CHECKED : BST_UNCHECKED);
    return IsWindow(dialog);
}

UINT IsDlgButtonChecked(HWND dialog, int id)
{
    return UINT(SendDlgItemMessageA(dialog, id, BM_GETCHECK, 0, 0));
}
