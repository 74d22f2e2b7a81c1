// The loop that lets the mouse move or size a window.
#include <algorithm>
#include <utility>

#include "platform/desk/desk.h"
#include "platform/user/frame.h"
#include "platform/user/hooks.h"
#include "platform/user/modal.h"
#include "platform/user/places.h"

namespace Layer {

static bool IsOneOf(int hit, std::initializer_list<int> codes) { return std::ranges::count(codes, hit) > 0; }

// The frame, in the parent's client area, once the mouse has moved by x, y. Edges that aren't dragged stay.
static RECT Dragged(RECT frame, int hit, int x, int y, SIZE smallest)
{
    if (hit == HTCAPTION)
        return Moved(frame, x, y);
    if (IsOneOf(hit, { HTLEFT, HTTOPLEFT, HTBOTTOMLEFT }))
        frame.left = std::min(frame.left + x, frame.right - smallest.cx);
    if (IsOneOf(hit, { HTRIGHT, HTTOPRIGHT, HTBOTTOMRIGHT }))
        frame.right = std::max(frame.right + x, frame.left + smallest.cx);
    if (IsOneOf(hit, { HTTOP, HTTOPLEFT, HTTOPRIGHT }))
        frame.top = std::min(frame.top + y, frame.bottom - smallest.cy);
    if (IsOneOf(hit, { HTBOTTOM, HTBOTTOMLEFT, HTBOTTOMRIGHT }))
        frame.bottom = std::max(frame.bottom + y, frame.top + smallest.cy);
    return frame;
}

// The side that moves, as WM_SIZING names it.
static WPARAM SideOf(int hit) { return WPARAM(hit - HTLEFT + 1); }

void RunMoveSize(HWND handle, int hit, POINT start)
{
    RECT frame;
    POINT origin; // of the parent's client area
    SIZE smallest;
    bool mayHandOver; // to the machine's desktop, which then moves the window
    {
        WindowsLock lock;
        const Window* window = Lookup(handle);
        if (!window || window->Has(WS_MAXIMIZE) || !window->parent || hit > HTBOTTOMRIGHT)
            return;
        frame = window->frame;
        origin = ClientOnDesktop(*window->parent);
        const RECT widths = MarginsOf(*window);
        mayHandOver = hit == HTCAPTION && window->IsTopLevel();
        smallest = { widths.left + widths.right, widths.top + widths.bottom };
    }
    if (RunHooks(WH_CBT, HCBT_MOVESIZE, reinterpret_cast<WPARAM>(handle), reinterpret_cast<LPARAM>(&frame)))
        return;

    const RECT original = frame;
    auto place = [&](const RECT& wanted) {
        RECT onDesktop = Moved(wanted, origin.x, origin.y);
        const bool moves = hit == HTCAPTION;
        SendMessageA(handle, moves ? WM_MOVING : WM_SIZING, moves ? 0 : SideOf(hit),
            reinterpret_cast<LPARAM>(&onDesktop));
        const RECT next = Moved(onDesktop, -origin.x, -origin.y);
        if (EqualRect(&next, &frame))
            return;
        frame = next;
        SetWindowPos(handle, nullptr, next.left, next.top, WidthOf(next), HeightOf(next),
            SWP_NOZORDER | SWP_NOACTIVATE);
    };
    bool isDone = false, isHandedOver = false;
    SendMessageA(handle, WM_ENTERSIZEMOVE, 0, 0);
    SetCapture(handle);
    RunModal([&] { return !isDone && GetCapture() == handle; },
        [&](const MSG& message) {
            if (message.message == WM_KEYDOWN && message.wParam == VK_ESCAPE) {
                place(original);
                isDone = true;
                return true;
            }
            if (message.message != WM_MOUSEMOVE && message.message != WM_LBUTTONUP)
                return false;
            const int x = message.pt.x - start.x, y = message.pt.y - start.y;
            if ((x || y) && std::exchange(mayHandOver, false))
                isHandedOver = DesktopMoves(handle, start);
            if (!isHandedOver)
                place(Dragged(original, hit, x, y, smallest));
            isDone = message.message == WM_LBUTTONUP;
            return true;
        });
    if (GetCapture() == handle)
        ReleaseCapture();
    SendMessageA(handle, WM_EXITSIZEMOVE, 0, 0);
}

}
