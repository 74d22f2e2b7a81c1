// Two arrows that count the number in the field beside them, their buddy, up and down.
#include <algorithm>
#include <commctrl/updown.h>

#include "platform/controls/control.h"
#include "platform/user/classes.h"

namespace Layer {

constexpr auto ownProcedure = "UpDown.Procedure", arrowsOfBuddy = "UpDown";

static LRESULT BuddyProcedure(HWND buddy, UINT message, WPARAM wParam, LPARAM lParam)
{
    const auto arrows = static_cast<HWND>(GetPropA(buddy, arrowsOfBuddy));
    if (message == WM_KEYDOWN && (wParam == VK_UP || wParam == VK_DOWN) && IsWindow(arrows))
        return SendMessageA(arrows, message, wParam, lParam);
    return CallWindowProcA(
        reinterpret_cast<WNDPROC>(GetPropA(buddy, ownProcedure)), buddy, message, wParam, lParam);
}

class UpDown : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_CREATE:
            if (Has(UDS_AUTOBUDDY))
                SetBuddy(GetWindow(window, GW_HWNDPREV));
            return 0;
        case UDM_SETBUDDY:
            return reinterpret_cast<LRESULT>(SetBuddy(reinterpret_cast<HWND>(wParam)));
        case UDM_GETBUDDY:
            return reinterpret_cast<LRESULT>(buddy);
        case UDM_SETRANGE:
            upper = PointOf(lParam).x;
            lower = PointOf(lParam).y;
            return 0;
        case UDM_SETRANGE32:
            lower = int(wParam);
            upper = int(lParam);
            return 0;
        case UDM_GETRANGE:
            return MAKELONG(upper, lower);
        case UDM_SETPOS: {
            const int previous = position;
            MoveTo(PointOf(lParam).x);
            return previous;
        }
        case UDM_GETPOS: {
            const bool isGood = ReadBuddy();
            return MAKELONG(position, !isGood);
        }
        case WM_KEYDOWN:
            if ((wParam == VK_UP || wParam == VK_DOWN) && IsWindowEnabled(window))
                Step(wParam == VK_UP ? 1 : -1);
            return 0;
        case WM_LBUTTONDOWN:
            Press(PointOf(lParam).y < Client().bottom / 2 ? 1 : -1);
            return 0;
        case WM_TIMER:
            SetTimer(window, timer, repeatMs, nullptr);
            Step(pressed);
            return 0;
        case WM_LBUTTONUP:
            if (pressed)
                ReleaseCapture();
            return 0;
        case WM_CAPTURECHANGED:
            Release();
            return 0;
        }
        return {};
    }

    void Paint(HDC dc) override
    {
        const RECT client = Client();
        PaintButton(dc, { 0, 0, client.right, client.bottom / 2 }, 1);
        PaintButton(dc, { 0, client.bottom / 2, client.right, client.bottom }, -1);
    }

private:
    static constexpr UINT timer = 1, firstRepeatMs = 400, repeatMs = 60;
    static constexpr int width = 15;

    void PaintButton(HDC dc, RECT rect, int arrow) const
    {
        DrawEdge(dc, &rect, pressed == arrow ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_MIDDLE);
        const int x = (rect.left + rect.right) / 2, tip = (rect.top + rect.bottom) / 2 - arrow;
        for (int i = 0; i < 3; i++) {
            const RECT line = { x - i, tip + i * arrow, x + i + 1, tip + i * arrow + 1 };
            FillRect(dc, &line, GetSysColorBrush(IsWindowEnabled(window) ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
        }
    }

    HWND SetBuddy(HWND next)
    {
        const HWND previous = std::exchange(buddy, next);
        if (previous == buddy)
            return previous;
        RemovePropA(previous, arrowsOfBuddy);
        RECT rect;
        if (!GetWindowRect(buddy, &rect))
            return previous;
        if (Has(UDS_ARROWKEYS)) {
            SetPropA(buddy, arrowsOfBuddy, window);
            if (!GetPropA(buddy, ownProcedure)) {
                const LONG_PTR own
                    = SetWindowLongA(buddy, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(BuddyProcedure));
                SetPropA(buddy, ownProcedure, reinterpret_cast<HANDLE>(own));
            }
        }
        if (Has(UDS_ALIGNRIGHT)) {
            MapWindowPoints(nullptr, Parent(), reinterpret_cast<POINT*>(&rect), 2);
            MoveWindow(
                buddy, rect.left, rect.top, rect.right - rect.left - width, rect.bottom - rect.top, TRUE);
            MoveWindow(window, rect.right - width, rect.top, width, rect.bottom - rect.top, TRUE);
        }
        return previous;
    }

    int Limited(int64_t value) const
    {
        return int(std::clamp<int64_t>(value, std::min(lower, upper), std::max(lower, upper)));
    }

    // Takes over what the user has typed there. False when that is no number of the range.
    bool ReadBuddy()
    {
        if (!buddy || !Has(UDS_SETBUDDYINT))
            return true;
        char text[32] = "", *end;
        GetWindowTextA(buddy, text, sizeof text);
        const int64_t typed = strtoll(text, &end, 10);
        if (end != text)
            position = Limited(typed);
        return end != text && !*end && typed == position;
    }

    void MoveTo(int64_t wanted)
    {
        position = Limited(wanted);
        if (buddy && Has(UDS_SETBUDDYINT))
            SetWindowTextA(buddy, std::to_string(position).c_str());
    }

    void Step(int arrow)
    {
        ReadBuddy();
        NMUPDOWN step = { .iPos = position, .iDelta = upper >= lower ? arrow : -arrow };
        if (TellByNotify(UDN_DELTAPOS, step))
            return;
        const int64_t wanted = int64_t { position } + step.iDelta;
        MoveTo(Has(UDS_WRAP) && wanted != Limited(wanted) ? (arrow > 0 ? lower : upper) : wanted);
        TellParent(WM_VSCROLL, MAKEWPARAM(SB_THUMBPOSITION, position), reinterpret_cast<LPARAM>(window));
    }

    void Press(int arrow)
    {
        if (buddy)
            SetFocus(buddy);
        SetCapture(window);
        pressed = arrow;
        SetTimer(window, timer, firstRepeatMs, nullptr);
        Repaint();
        Step(arrow);
    }

    void Release()
    {
        if (!std::exchange(pressed, 0))
            return;
        KillTimer(window, timer);
        Repaint();
        TellParent(WM_VSCROLL, MAKEWPARAM(SB_ENDSCROLL, position), reinterpret_cast<LPARAM>(window));
    }

    HWND buddy = nullptr;
    int lower = 100, upper = 0; // until a range is set, the upper arrow counts down to 0
    int position = 0;
    int pressed = 0; // 1: the upper arrow, -1: the lower one
};

static const SystemClass upDown(
    UPDOWN_CLASSA, ControlProcedure<UpDown>, CS_HREDRAW | CS_VREDRAW, controlBytes);

}
