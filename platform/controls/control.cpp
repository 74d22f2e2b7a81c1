#include "platform/controls/control.h"

#include <commctrl/notify.h>

namespace Layer {

void Control::SetStyle(DWORD mask, DWORD bits)
{
    SetWindowLongA(window, GWL_STYLE, LONG_PTR((Style() & ~mask) | bits));
}

RECT Control::Client() const
{
    RECT client = {};
    GetClientRect(window, &client);
    return client;
}

std::string Control::Text() const
{
    std::string text(size_t(GetWindowTextLengthA(window)) + 1, 0);
    text.resize(size_t(GetWindowTextA(window, text.data(), int(text.size()))));
    return text;
}

SIZE Control::TextSize(std::string_view text, UINT format, int width) const
{
    HDC dc = CreateCompatibleDC(nullptr);
    RECT rect = { 0, 0, width, 0 };
    {
        Selection selected(dc, font);
        DrawTextA(dc, text.data(), int(text.size()), &rect, format | DT_CALCRECT);
    }
    DeleteDC(dc);
    return { rect.right, rect.bottom };
}

LRESULT Control::TellParent(UINT message, WPARAM wParam, LPARAM lParam) const
{
    return SendMessageA(Parent(), message, wParam, lParam);
}

void Control::TellByCommand(int code) const
{
    TellParent(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(window), code), reinterpret_cast<LPARAM>(window));
}

LRESULT Control::TellByNotify(UINT code) const
{
    NMHDR header;
    return TellByNotify(code, header);
}

HBRUSH Control::AskColors(HDC dc, UINT message) const
{
    auto* brush = reinterpret_cast<HBRUSH>(
        TellParent(message, reinterpret_cast<WPARAM>(dc), reinterpret_cast<LPARAM>(window)));
    return brush ? brush : HBRUSH(DefWindowProcA(Parent(), message, reinterpret_cast<WPARAM>(dc), 0));
}

static void PaintControl(Control& control, HWND window, HDC given)
{
    PAINTSTRUCT paint;
    HDC dc = given ? given : BeginPaint(window, &paint);
    {
        Selection font(dc, control.font);
        control.Paint(dc);
    }
    if (!given)
        EndPaint(window, &paint);
}

static std::optional<LRESULT> HandleCommon(
    Control& control, HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_PAINT:
    case WM_PRINTCLIENT:
        PaintControl(control, window, reinterpret_cast<HDC>(wParam));
        return 0;
    case WM_ERASEBKGND:
        return 1; // each control paints all of itself
    case WM_SETFONT:
        control.font = reinterpret_cast<HFONT>(wParam);
        control.FontChanged();
        if (LOWORD(ULONG_PTR(lParam)))
            InvalidateRect(window, nullptr, FALSE);
        return 0;
    case WM_GETFONT:
        return reinterpret_cast<LRESULT>(control.font);
    case WM_ENABLE:
        InvalidateRect(window, nullptr, FALSE);
        return 0;
    }
    return {};
}

// The object is shared with every call that is under way: a parent may destroy the control while it is told
// something.
LRESULT RunControl(MakeControl make, HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    using Holder = std::shared_ptr<Control>;
    auto* holder = reinterpret_cast<Holder*>(GetWindowLongA(window, 0));
    if (!holder && message == WM_NCCREATE) {
        holder = new Holder(make(window));
        SetWindowLongA(window, 0, reinterpret_cast<LONG_PTR>(holder));
    }
    if (!holder)
        return DefWindowProcA(window, message, wParam, lParam);
    Holder control = *holder;
    auto answer = control->Handle(message, wParam, lParam);
    if (!answer)
        answer = HandleCommon(*control, window, message, wParam, lParam);
    if (message == WM_NCDESTROY) {
        SetWindowLongA(window, 0, 0);
        delete holder;
    }
    return answer ? *answer : DefWindowProcA(window, message, wParam, lParam);
}

bool ItemText::Set(LPCSTR text)
{
    const bool wasOnRequest = std::exchange(isOnRequest, text == LPSTR_TEXTCALLBACKA);
    const std::string_view next = text && !isOnRequest ? text : "";
    if (own == next)
        return isOnRequest || wasOnRequest;
    own = next;
    return true;
}

void DrawDisabledText(HDC dc, const std::string& text, RECT rect, UINT format)
{
    OffsetRect(&rect, 1, 1);
    SetTextColor(dc, GetSysColor(COLOR_BTNHIGHLIGHT));
    DrawTextA(dc, text.data(), int(text.size()), &rect, format);
    OffsetRect(&rect, -1, -1);
    SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    DrawTextA(dc, text.data(), int(text.size()), &rect, format);
}

}
