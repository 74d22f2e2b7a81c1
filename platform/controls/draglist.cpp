// List boxes whose items the user drags. What comes of it is the parent's business.
#include <commctrl.h>

#include "platform/controls/control.h"

namespace Layer {

constexpr auto ownProcedure = "DragList", isDragging = "DragList.Dragging";
constexpr UINT_PTR timer = 0xD1;
// The parent is told again while the pointer rests, so that the list scrolls on.
constexpr UINT repeatMs = 100;

static LRESULT TellDrag(HWND list, UINT notification)
{
    // Where the pointer was at this message: it may have moved on already.
    DRAGLISTINFO info = { notification, list, PointOf(GetMessagePos()) };
    return SendMessageA(GetParent(list), RegisterWindowMessageA(DRAGLISTMSGSTRING),
        WPARAM(GetDlgCtrlID(list)), reinterpret_cast<LPARAM>(&info));
}

static void BeginDrag(HWND list)
{
    if (!TellDrag(list, DL_BEGINDRAG))
        return;
    SetCapture(list);
    SetPropA(list, isDragging, list);
    SetTimer(list, timer, repeatMs, nullptr);
}

static void Drag(HWND list)
{
    const LRESULT cursor = TellDrag(list, DL_DRAGGING);
    if (cursor != DL_CURSORSET)
        SetCursor(LoadCursorA(nullptr, cursor == DL_STOPCURSOR ? IDC_NO : IDC_ARROW));
}

static void EndDrag(HWND list, UINT how)
{
    RemovePropA(list, isDragging);
    KillTimer(list, timer);
    if (GetCapture() == list)
        ReleaseCapture();
    SetCursor(LoadCursorA(nullptr, IDC_ARROW));
    TellDrag(list, how);
}

static std::optional<LRESULT> HandleWhileDragging(HWND list, UINT message, WPARAM wParam)
{
    if (message == WM_GETDLGCODE)
        return DLGC_WANTALLKEYS;
    if (message == WM_MOUSEMOVE || (message == WM_TIMER && wParam == timer))
        Drag(list);
    else if (message == WM_LBUTTONUP)
        EndDrag(list, DL_DROPPED);
    else if (message == WM_RBUTTONDOWN || message == WM_CAPTURECHANGED
        || (message == WM_KEYDOWN && wParam == VK_ESCAPE))
        EndDrag(list, DL_CANCELDRAG);
    else if (message < WM_KEYFIRST || message > WM_KEYLAST)
        return {};
    return 0;
}

static LRESULT DragListProcedure(HWND list, UINT message, WPARAM wParam, LPARAM lParam)
{
    const auto own = reinterpret_cast<WNDPROC>(GetPropA(list, ownProcedure));
    if (const auto answer
        = GetPropA(list, isDragging) ? HandleWhileDragging(list, message, wParam) : std::nullopt)
        return *answer;
    const LRESULT result = CallWindowProcA(own, list, message, wParam, lParam);
    if (message == WM_LBUTTONDOWN) {
        CallWindowProcA(own, list, WM_LBUTTONUP, wParam, lParam); // for the list the click is over
        if (!HIWORD(SendMessageA(list, LB_ITEMFROMPOINT, 0, lParam)))
            BeginDrag(list);
    }
    return result;
}

}

using namespace Layer;

BOOL MakeDragList(HWND list)
{
    if (!IsWindow(list))
        return FALSE;
    if (!GetPropA(list, ownProcedure)) {
        const LONG_PTR own = SetWindowLongA(list, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(DragListProcedure));
        SetPropA(list, ownProcedure, reinterpret_cast<HANDLE>(own));
    }
    return TRUE;
}

int LBItemFromPt(HWND list, POINT point, BOOL scrolls)
{
    RECT client;
    if (!GetClientRect(list, &client) || !ScreenToClient(list, &point) || point.x < 0
        || point.x >= client.right)
        return -1;
    if (PtInRect(&client, point)) {
        const auto hit = ULONG_PTR(SendMessageA(list, LB_ITEMFROMPOINT, 0, MAKELPARAM(point.x, point.y)));
        return HIWORD(hit) ? -1 : LOWORD(hit);
    }
    if (scrolls)
        SendMessageA(list, WM_VSCROLL, point.y < 0 ? SB_LINEUP : SB_LINEDOWN, 0);
    return -1;
}

// A small arrow on the parent, beside the list, at the item's upper edge.
void DrawInsert(HWND parent, HWND list, int item)
{
    constexpr int length = 5;
    static thread_local RECT drawn;
    RECT mark = {}, frame;
    if (item >= 0
        && SendMessageA(list, LB_GETITEMRECT, WPARAM(item), reinterpret_cast<LPARAM>(&mark)) != LB_ERR) {
        GetWindowRect(list, &frame);
        MapWindowPoints(nullptr, parent, reinterpret_cast<POINT*>(&frame), 2);
        MapWindowPoints(list, parent, reinterpret_cast<POINT*>(&mark), 2);
        mark = { frame.left - 1 - length, mark.top - length + 1, frame.left - 1, mark.top + length };
    }
    if (!EqualRect(&mark, &drawn) && !IsRectEmpty(&drawn))
        RedrawWindow(parent, &drawn, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    drawn = mark;
    const HDC dc = GetDC(parent);
    for (; mark.left < mark.right; mark.left++, mark.top++, mark.bottom--) {
        const RECT column = { mark.left, mark.top, mark.left + 1, mark.bottom };
        FillRect(dc, &column, GetSysColorBrush(COLOR_BTNTEXT));
    }
    ReleaseDC(parent, dc);
}
