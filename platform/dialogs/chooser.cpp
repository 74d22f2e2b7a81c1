#include "platform/dialogs/chooser.h"

#include <cstdlib>

#include "platform/user/dialog.h"
#include "platform/user/messagebox.h"

namespace Layer {

Chooser::Chooser(const char* title, int width, int height)
{
    described.isInPixels = true;
    described.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_CLIPCHILDREN | DS_MODALFRAME | DS_CENTER;
    described.place = { 0, 0, width, height };
    described.title = title;
}

void Chooser::Add(int id, const char* kind, const char* text, DWORD style, RECT place, DWORD exStyle)
{
    described.items.push_back({ WS_CHILD | WS_VISIBLE | style, exStyle, place, id, { kind }, { text } });
}

bool Chooser::Run(HWND owner)
{
    if (CancelledAlone(described.title, ""))
        return false;
    const LONG right = described.place.right, top = described.place.bottom - 33;
    Add(IDOK, "Button", "OK", BS_DEFPUSHBUTTON | WS_TABSTOP | WS_GROUP,
        { right - 176, top, right - 96, top + 23 });
    Add(IDCANCEL, "Button", "Cancel", BS_PUSHBUTTON | WS_TABSTOP, { right - 90, top, right - 10, top + 23 });
    return RunDialog(described, nullptr, owner, Procedure, reinterpret_cast<LPARAM>(this)) == IDOK;
}

int Chooser::NumberIn(int id) const
{
    char digits[8] = "";
    GetDlgItemTextA(dialog, id, digits, sizeof digits);
    return atoi(digits);
}

void Chooser::DrawWell(HDC dc, RECT place, COLORREF color)
{
    const HBRUSH brush = CreateSolidBrush(color);
    FillRect(dc, &place, brush);
    DeleteObject(brush);
    DrawEdge(dc, &place, EDGE_SUNKEN, BF_RECT);
}

INT_PTR Chooser::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        auto* self = reinterpret_cast<Chooser*>(lParam);
        self->dialog = window;
        self->Start();
        SetWindowLongA(window, DWL_USER, lParam);
        return TRUE;
    }
    auto* self = reinterpret_cast<Chooser*>(GetWindowLongA(window, DWL_USER));
    return self && self->Handle(message, wParam, lParam);
}

bool Chooser::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT: {
        PAINTSTRUCT paint;
        Paint(BeginPaint(dialog, &paint));
        return EndPaint(dialog, &paint);
    }
    case WM_COMMAND:
        if (LOWORD(wParam) == IDOK || LOWORD(wParam) == IDCANCEL)
            return EndDialog(dialog, LOWORD(wParam));
        OnCommand(LOWORD(wParam), HIWORD(wParam));
        return true;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_MOUSEMOVE:
        if (wParam & MK_LBUTTON)
            OnMouse({ SHORT(LOWORD(lParam)), SHORT(HIWORD(lParam)) }, message != WM_MOUSEMOVE);
        return true;
    }
    return false;
}

}
