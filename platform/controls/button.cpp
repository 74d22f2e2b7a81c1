// Push buttons, check boxes, radio buttons and group boxes.
#include "platform/controls/control.h"
#include "platform/user/classes.h"

namespace Layer {

class Button : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_NCHITTEST:
            if (Kind() == BS_GROUPBOX)
                return HTTRANSPARENT;
            return {};
        case WM_LBUTTONDBLCLK:
            if (Kind() == BS_OWNERDRAW || Kind() == BS_RADIOBUTTON) {
                TellByCommand(BN_DBLCLK);
                return 0;
            }
            [[fallthrough]];
        case WM_LBUTTONDOWN:
            Press(true);
            return 0;
        case WM_MOUSEMOVE:
            if (isHeld && GetCapture() == window)
                Push(IsInside(lParam));
            return 0;
        case WM_LBUTTONUP:
            if (isHeld && GetCapture() == window)
                Release(IsInside(lParam));
            return 0;
        case WM_CAPTURECHANGED:
            isHeld = false;
            Push(false);
            return 0;
        case WM_KEYDOWN:
            if (wParam == VK_SPACE && !isHeld)
                Press(false);
            return 0;
        case WM_KEYUP:
            if (wParam == VK_SPACE && isHeld)
                Release(true);
            return 0;
        case WM_SETFOCUS:
            Draw(ODA_FOCUS);
            return 0;
        case WM_KILLFOCUS:
            if (isHeld)
                Release(false);
            Draw(ODA_FOCUS);
            return 0;
        case WM_SETTEXT:
            DefWindowProcA(window, message, wParam, lParam);
            Repaint();
            return TRUE;
        case WM_GETDLGCODE:
            return DialogCode();
        }
        return HandleOwn(message, wParam, lParam);
    }

    void Paint(HDC dc) override
    {
        switch (Kind()) {
        case BS_OWNERDRAW:
            return AskToDraw(dc, ODA_DRAWENTIRE);
        case BS_GROUPBOX:
            return PaintGroup(dc);
        case BS_PUSHBUTTON:
        case BS_DEFPUSHBUTTON:
            return PaintPush(dc);
        }
        if (Has(BS_PUSHLIKE))
            PaintPush(dc);
        else
            PaintMark(dc);
    }

private:
    std::optional<LRESULT> HandleOwn(UINT message, WPARAM wParam, LPARAM lParam)
    {
        switch (message) {
        case BM_GETCHECK:
            return check;
        case BM_SETCHECK:
            SetCheck(int(wParam));
            return 0;
        case BM_GETSTATE:
            return check | (isPushed ? pushedBit : 0) | (HasFocus() ? focusBit : 0);
        case BM_SETSTATE:
            Push(wParam != 0);
            return 0;
        case BM_SETSTYLE:
            SetStyle(kindBits, DWORD(wParam) & kindBits);
            Repaint();
            return 0;
        case BM_CLICK:
            SendMessageA(window, WM_LBUTTONDOWN, 0, 0);
            SendMessageA(window, WM_LBUTTONUP, 0, 0);
            return 0;
        case BM_GETIMAGE:
            return reinterpret_cast<LRESULT>(image);
        case BM_SETIMAGE: {
            HANDLE previous = image;
            image = reinterpret_cast<HANDLE>(lParam);
            Repaint();
            return reinterpret_cast<LRESULT>(previous);
        }
        }
        return {};
    }

    static constexpr int kindBits = 0xF; // of the style
    static constexpr int pushedBit = 4, focusBit = 8; // of BM_GETSTATE's answer
    int Kind() const { return int(Style() & kindBits); }
    bool IsRadio() const { return Kind() == BS_RADIOBUTTON || Kind() == BS_AUTORADIOBUTTON; }

    LRESULT DialogCode() const
    {
        constexpr LRESULT radio = 0x40;
        switch (Kind()) {
        case BS_PUSHBUTTON:
            return DLGC_BUTTON | DLGC_UNDEFPUSHBUTTON;
        case BS_DEFPUSHBUTTON:
            return DLGC_BUTTON | DLGC_DEFPUSHBUTTON;
        case BS_GROUPBOX:
            return DLGC_STATIC;
        }
        return DLGC_BUTTON | (IsRadio() ? radio : 0);
    }

    bool IsInside(LPARAM lParam) const
    {
        RECT client = Client();
        return PtInRect(&client, PointOf(lParam));
    }

    void Press(bool byMouse)
    {
        SetFocus(window);
        isHeld = true;
        if (byMouse)
            SetCapture(window);
        Push(true);
    }

    void Release(bool isClick)
    {
        isHeld = false;
        Push(false);
        if (GetCapture() == window)
            ReleaseCapture();
        if (isClick)
            Click();
    }

    void Click()
    {
        if (Kind() == BS_AUTOCHECKBOX)
            SetCheck(check ? BST_UNCHECKED : BST_CHECKED);
        else if (Kind() == BS_AUTORADIOBUTTON)
            CheckInGroup();
        TellByCommand(BN_CLICKED);
    }

    // A group reaches from a control with WS_GROUP to the last before the next such control.
    void CheckInGroup()
    {
        auto startsGroup = [](HWND control) { return (GetWindowLongA(control, GWL_STYLE) & WS_GROUP) != 0; };
        HWND first = window;
        while (!startsGroup(first) && GetWindow(first, GW_HWNDPREV))
            first = GetWindow(first, GW_HWNDPREV);
        for (HWND other = first; other; other = GetWindow(other, GW_HWNDNEXT)) {
            if (other != first && startsGroup(other))
                break;
            if (other != window && (GetWindowLongA(other, GWL_STYLE) & kindBits) == BS_AUTORADIOBUTTON
                && SendMessageA(other, WM_GETDLGCODE, 0, 0) == DialogCode())
                SendMessageA(other, BM_SETCHECK, BST_UNCHECKED, 0);
        }
        SetCheck(BST_CHECKED);
    }

    void SetCheck(int value)
    {
        bool hasMark = Kind() != BS_PUSHBUTTON && Kind() != BS_DEFPUSHBUTTON && Kind() != BS_OWNERDRAW;
        if (!hasMark || check == value)
            return;
        check = value;
        Repaint();
    }

    void Push(bool value)
    {
        if (isPushed == value)
            return;
        isPushed = value;
        Draw(ODA_SELECT);
    }

    // A state has changed: the parent of an owner-drawn button is told which.
    void Draw(UINT action)
    {
        if (Kind() != BS_OWNERDRAW || !IsWindowVisible(window))
            return Repaint();
        HDC dc = GetDC(window);
        {
            Selection selected(dc, font);
            AskToDraw(dc, action);
        }
        ReleaseDC(window, dc);
    }

    void AskToDraw(HDC dc, UINT action)
    {
        UINT id = UINT(GetDlgCtrlID(window));
        DRAWITEMSTRUCT item = { ODT_BUTTON, id, 0, action, 0, window, dc, Client(), 0 };
        item.itemState = (isPushed ? ODS_SELECTED : 0u) | (HasFocus() ? ODS_FOCUS : 0u)
            | (IsWindowEnabled(window) ? 0u : ODS_DISABLED);
        AskColors(dc, WM_CTLCOLORBTN);
        TellParent(WM_DRAWITEM, id, reinterpret_cast<LPARAM>(&item));
    }

    void PaintLabel(HDC dc, RECT rect, UINT format) const
    {
        std::string text = Text();
        SetBkMode(dc, TRANSPARENT);
        if (IsWindowEnabled(window))
            DrawTextA(dc, text.data(), int(text.size()), &rect, format);
        else
            DrawDisabledText(dc, text, rect, format);
    }

    void PaintImage(HDC dc, const RECT& rect) const
    {
        BITMAP bitmap;
        if (!GetObjectA(image, sizeof bitmap, &bitmap))
            return;
        HDC source = CreateCompatibleDC(dc);
        {
            Selection selected(source, image);
            BitBlt(dc, (rect.left + rect.right - bitmap.bmWidth) / 2,
                (rect.top + rect.bottom - bitmap.bmHeight) / 2, bitmap.bmWidth, bitmap.bmHeight, source, 0, 0,
                SRCCOPY);
        }
        DeleteDC(source);
    }

    void PaintPush(HDC dc)
    {
        RECT rect = Client();
        AskColors(dc, WM_CTLCOLORBTN);
        SetTextColor(dc, GetSysColor(COLOR_BTNTEXT));
        if (Kind() == BS_DEFPUSHBUTTON) {
            FrameRect(dc, &rect, GetSysColorBrush(COLOR_WINDOWFRAME));
            InflateRect(&rect, -1, -1);
        }
        bool isDown = isPushed || check;
        RECT face = rect;
        DrawEdge(dc, &face, isDown ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_MIDDLE | BF_ADJUST);
        RECT label = face;
        if (isDown)
            OffsetRect(&label, 1, 1);
        if (Has(BS_BITMAP) && image)
            PaintImage(dc, label);
        else
            PaintLabel(dc, label, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
        if (HasFocus()) {
            InflateRect(&face, -1, -1);
            DrawFocusRect(dc, &face);
        }
    }

    void PaintMark(HDC dc)
    {
        constexpr int size = 13, gap = 4;
        RECT rect = Client();
        FillRect(dc, &rect, AskColors(dc, WM_CTLCOLORSTATIC));
        int top = (rect.bottom - size) / 2;
        RECT mark = { 0, top, size, top + size };
        if (IsRadio())
            PaintRadio(dc, mark);
        else
            PaintCheck(dc, mark);
        RECT label = { size + gap, 0, rect.right, rect.bottom };
        PaintLabel(dc, label, DT_VCENTER | DT_SINGLELINE);
        if (HasFocus()) {
            std::string text = Text();
            RECT around = label;
            DrawTextA(dc, text.data(), int(text.size()), &around, DT_CALCRECT | DT_SINGLELINE);
            OffsetRect(&around, 0, (rect.bottom - around.bottom) / 2);
            InflateRect(&around, 1, 1);
            DrawFocusRect(dc, &around);
        }
    }

    HBRUSH MarkBack() const
    {
        return GetSysColorBrush(isPushed || !IsWindowEnabled(window) ? COLOR_BTNFACE : COLOR_WINDOW);
    }
    HBRUSH MarkInk() const
    {
        return GetSysColorBrush(IsWindowEnabled(window) ? COLOR_WINDOWTEXT : COLOR_GRAYTEXT);
    }

    void PaintCheck(HDC dc, RECT box) const
    {
        DrawEdge(dc, &box, EDGE_SUNKEN, BF_RECT | BF_ADJUST);
        FillRect(dc, &box, MarkBack());
        for (int i = 0; check && i < 7; i++) { // down to the third column, then up
            int y = box.top + (i < 3 ? 3 + i : 7 - i);
            RECT column = { box.left + 1 + i, y, box.left + 2 + i, y + 3 };
            FillRect(dc, &column, MarkInk());
        }
    }

    void PaintRadio(HDC dc, const RECT& box) const
    {
        HPEN dark = CreatePen(PS_SOLID, 1, GetSysColor(COLOR_BTNSHADOW));
        {
            Selection pen(dc, dark), back(dc, MarkBack());
            Ellipse(dc, box.left, box.top, box.right - 1, box.bottom - 1);
        }
        DeleteObject(dark);
        if (check) {
            Selection pen(dc, GetStockObject(NULL_PEN)), ink(dc, MarkInk());
            Ellipse(dc, box.left + 4, box.top + 4, box.right - 4, box.bottom - 4);
        }
    }

    void PaintGroup(HDC dc) const
    {
        std::string text = Text();
        RECT rect = Client(), label = { 9, 0, rect.right - 9, 0 };
        DrawTextA(dc, text.data(), int(text.size()), &label, DT_CALCRECT | DT_SINGLELINE);
        HBRUSH back = AskColors(dc, WM_CTLCOLORSTATIC);
        RECT frame = { 0, label.bottom / 2, rect.right, rect.bottom };
        DrawEdge(dc, &frame, EDGE_ETCHED, BF_RECT);
        if (text.empty())
            return;
        RECT gap = { label.left - 2, 0, label.right + 2, label.bottom };
        FillRect(dc, &gap, back);
        PaintLabel(dc, label, DT_SINGLELINE);
    }

    int check = BST_UNCHECKED;
    bool isPushed = false, isHeld = false;
    HANDLE image = nullptr;
};

static const SystemClass button(
    "Button", ControlProcedure<Button>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW, controlBytes);

}
