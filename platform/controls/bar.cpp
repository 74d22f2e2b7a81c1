#include "platform/controls/bar.h"

namespace Layer {

SIZE Bar::Borders() const
{
    RECT rect = {};
    AdjustWindowRectEx(&rect, Style(), FALSE, DWORD(GetWindowLongA(window, GWL_EXSTYLE)));
    return { rect.right - rect.left, rect.bottom - rect.top };
}

int Bar::AlignedWidth() const
{
    RECT parent = {};
    GetClientRect(Parent(), &parent);
    return Style() & (CCS_NORESIZE | CCS_NOPARENTALIGN) ? Client().right : parent.right - Borders().cx;
}

void Bar::Align(Edge edge, int height)
{
    if (Has(CCS_NORESIZE))
        return;
    RECT parent = {};
    GetClientRect(Parent(), &parent);
    const SIZE size = { AlignedWidth() + Borders().cx, height + Borders().cy };
    SetWindowPos(window, nullptr, 0, edge == Edge::Top ? 0 : parent.bottom - size.cy, size.cx, size.cy,
        SWP_NOZORDER | SWP_NOACTIVATE | (Has(CCS_NOPARENTALIGN) ? SWP_NOMOVE : 0));
}

void Bar::MakeTips()
{
    tips = CreateWindowExA(
        0, TOOLTIPS_CLASSA, "", WS_POPUP | TTS_ALWAYSTIP, 0, 0, 0, 0, window, nullptr, nullptr, nullptr);
}

void Bar::SetTip(UINT_PTR id, const RECT& rect, LPCSTR text)
{
    TOOLINFOA tool = { sizeof tool, TTF_SUBCLASS, window, id, rect, nullptr, const_cast<LPSTR>(text) };
    const LPARAM given = reinterpret_cast<LPARAM>(&tool);
    if (tips && SendMessageA(tips, TTM_NEWTOOLRECT, 0, given))
        SendMessageA(tips, TTM_UPDATETIPTEXT, 0, given);
    else if (tips)
        SendMessageA(tips, TTM_ADDTOOL, 0, given);
}

std::optional<LRESULT> Bar::HandleShared(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_COMMAND || message == WM_NOTIFY)
        return TellParent(message, wParam, lParam);
    if (message == WM_DESTROY && tips)
        DestroyWindow(tips);
    return {};
}

}
