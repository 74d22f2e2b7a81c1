#include "platform/user/metrics.h"

#include <endsession.h>
#include <winbase.h>

#include "platform/desk/desk.h"
#include "platform/desk/session.h"
#include "platform/user/places.h"

namespace Layer {

// What all monitors together take up
static RECT VirtualScreen()
{
    RECT all = {};
    for (const Monitor& monitor : AllMonitors())
        UnionRect(&all, &all, &monitor.whole);
    return all;
}

static constexpr bool Holds(DWORD style, DWORD bits) { return (style & bits) == bits; }

RECT FrameWidths(DWORD style, DWORD exStyle)
{
    int width = 0;
    if (style & WS_THICKFRAME)
        width = GetSystemMetrics(SM_CXFRAME);
    else if (style & WS_DLGFRAME || exStyle & WS_EX_DLGMODALFRAME)
        width = GetSystemMetrics(SM_CXDLGFRAME);
    else if (style & WS_BORDER)
        width = GetSystemMetrics(SM_CXBORDER);
    if (exStyle & WS_EX_CLIENTEDGE)
        width += GetSystemMetrics(SM_CXEDGE);
    else if (exStyle & WS_EX_STATICEDGE)
        width += GetSystemMetrics(SM_CXBORDER);

    RECT widths = { width, width, width, width };
    if (Holds(style, WS_CAPTION))
        widths.top += GetSystemMetrics(exStyle & WS_EX_TOOLWINDOW ? SM_CYSMCAPTION : SM_CYCAPTION);
    return widths;
}

}

using namespace Layer;

int GetSystemMetrics(int index)
{
    switch (index) {
    case SM_CXSCREEN:
        return MainMonitor().whole.right;
    case SM_CYSCREEN:
        return MainMonitor().whole.bottom;
    case SM_XVIRTUALSCREEN:
        return VirtualScreen().left;
    case SM_YVIRTUALSCREEN:
        return VirtualScreen().top;
    case SM_CXVIRTUALSCREEN:
        return WidthOf(VirtualScreen());
    case SM_CYVIRTUALSCREEN:
        return HeightOf(VirtualScreen());
    case SM_CMONITORS:
        return int(AllMonitors().size());
    case SM_CXVSCROLL:
    case SM_CYHSCROLL:
    case SM_CYVSCROLL:
    case SM_CXHSCROLL:
    case SM_CXSMICON:
    case SM_CYSMICON:
    case SM_CYSMCAPTION:
        return 16;
    case SM_CYCAPTION:
    case SM_CYMENU:
        return 19; // the screen's size and the clicks in docs/architecture.md count on this and the frame's 4
    case SM_CYMENUSIZE:
        return 18;
    case SM_CXDLGFRAME:
    case SM_CYDLGFRAME:
        return 3;
    case SM_CXFRAME:
    case SM_CYFRAME:
    case SM_CXDOUBLECLK:
    case SM_CYDOUBLECLK:
        return 4;
    case SM_CXICON:
    case SM_CYICON:
        return 32;
    case SM_CXEDGE:
    case SM_CYEDGE:
        return 2;
    case SM_CXBORDER:
    case SM_CYBORDER:
    case SM_MOUSEWHEELPRESENT:
        return 1;
    case SM_SHUTTINGDOWN:
        return IsSessionEnding();
    }
    return 0;
}

BOOL AdjustWindowRectEx(RECT* rect, DWORD style, BOOL menu, DWORD exStyle)
{
    if (!rect) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return FALSE;
    }
    const RECT widths = FrameWidths(style, exStyle);
    rect->left -= widths.left;
    rect->top -= widths.top + (menu ? GetSystemMetrics(SM_CYMENU) : 0);
    rect->right += widths.right;
    rect->bottom += widths.bottom;
    return TRUE;
}

BOOL AdjustWindowRect(RECT* rect, DWORD style, BOOL menu) { return AdjustWindowRectEx(rect, style, menu, 0); }
