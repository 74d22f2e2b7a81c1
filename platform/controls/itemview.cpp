#include "platform/controls/itemview.h"

#include <algorithm>
#include <commctrl/tooltips.h>
#include <cstring>
#include <winbase.h>

namespace Layer {

constexpr UINT endEdit = WM_USER + 200; // from the label's edit, with whether the text is accepted
constexpr UINT_PTR editTimer = 1;

std::optional<LRESULT> ItemView::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST)
        return HandleMouse(message, wParam, PointOf(lParam));
    switch (message) {
    case WM_CREATE:
        FontChanged();
        return 0;
    case WM_DESTROY:
        edit = nullptr; // destroyed as a child, without LabelEdited
        if (ownTips)
            DestroyWindow(ownTips);
        return 0;
    case WM_SIZE:
        if (!isArranging)
            Changed();
        return 0;
    case WM_SETREDRAW:
        isDrawing = wParam != 0;
        if (isDrawing)
            Repaint();
        return 0;
    case WM_PAINT:
    case WM_PRINTCLIENT:
        Lay(); // scroll bars may come or go
        return {};
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        KillTimer(window, editTimer);
        Repaint();
        TellByNotify(message == WM_SETFOCUS ? NM_SETFOCUS : NM_KILLFOCUS);
        return 0;
    case WM_CAPTURECHANGED:
        press.isHeld = false;
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_KEYDOWN:
        if (wParam == VK_RETURN)
            TellByNotify(NM_RETURN);
        KeyPressed(int(wParam));
        return 0;
    case WM_CHAR:
        Type(char(wParam));
        return 0;
    case WM_HSCROLL:
    case WM_VSCROLL:
        Scroll(message == WM_HSCROLL ? SB_HORZ : SB_VERT, LOWORD(wParam));
        return 0;
    case WM_TIMER:
        KillTimer(window, editTimer);
        EditLabel(itemToEdit);
        return 0;
    case WM_COMMAND:
        if (HIWORD(wParam) == EN_KILLFOCUS)
            CloseEdit(true);
        return 0;
    case endEdit:
        return CloseEdit(wParam != 0);
    case WM_NOTIFY:
        return GiveTip(*reinterpret_cast<NMHDR*>(lParam));
    }
    return {};
}

void ItemView::FontChanged()
{
    if (!font)
        font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
    textHeight = TextSize("X").cy;
    Changed();
}

// Places and scrolling

void ItemView::Changed()
{
    if (!std::exchange(isStale, true) && isDrawing)
        Repaint();
}

// One scroll bar may take so much room that the other is needed too.
void ItemView::Lay()
{
    if (!isStale || isArranging)
        return;
    isStale = false;
    isArranging = true;
    const SIZE bars = { GetSystemMetrics(SM_CXVSCROLL), GetSystemMetrics(SM_CYHSCROLL) };
    const RECT client = Client();
    const SIZE whole
        = { client.right + (Has(WS_VSCROLL) ? bars.cx : 0), client.bottom + (Has(WS_HSCROLL) ? bars.cy : 0) };
    bool down = false, across = false, isSettled = false;
    while (!isSettled) {
        const SIZE room = { whole.cx - (down ? bars.cx : 0), whole.cy - (across ? bars.cy : 0) };
        extent = Arrange(room);
        isSettled = (down || extent.all.cy <= room.cy) && (across || extent.all.cx <= room.cx);
        down |= extent.all.cy > room.cy;
        across |= extent.all.cx > room.cx;
    }
    ShowScrollBar(window, SB_VERT, down);
    ShowScrollBar(window, SB_HORZ, across);
    SetBars();
    isArranging = false;
}

// Also keeps the scrolled position within the range.
void ItemView::SetBars()
{
    const RECT client = Client();
    const int row = extent.isInRows ? extent.step.cy : 1;
    const int height = std::max<int>(client.bottom / row, 1) * row;
    scrolled.x = std::clamp<int>(scrolled.x, 0, std::max(extent.all.cx - client.right, 0));
    scrolled.y = std::clamp<int>(scrolled.y, 0, std::max(extent.all.cy - height, 0)) / row * row;
    constexpr UINT all = SIF_RANGE | SIF_PAGE | SIF_POS;
    const SCROLLINFO across = { sizeof across, all, 0, extent.all.cx - 1, UINT(client.right), scrolled.x };
    const SCROLLINFO down = { sizeof down, all, 0, extent.all.cy - 1, UINT(height), scrolled.y };
    SetScrollInfo(window, SB_HORZ, &across, TRUE);
    SetScrollInfo(window, SB_VERT, &down, TRUE);
}

void ItemView::ScrollTo(POINT corner)
{
    Lay();
    const POINT before = std::exchange(scrolled, corner);
    SetBars();
    if (scrolled.x == before.x && scrolled.y == before.y)
        return;
    Repaint();
    CloseEdit(true);
}

// Of a rectangle larger than the client area its top left part is shown.
void ItemView::ScrollIntoView(const RECT& rect)
{
    const RECT client = Client();
    const int roundUp = extent.isInRows ? extent.step.cy - 1 : 0;
    const int below = rect.bottom > client.bottom ? rect.bottom - client.bottom + roundUp : 0;
    ScrollTo({ scrolled.x + std::min(rect.left, std::max(rect.right - client.right, 0)),
        scrolled.y + std::min<int>(rect.top, below) });
}

void ItemView::Scroll(int bar, int code)
{
    Lay();
    SCROLLINFO info = { sizeof info, SIF_ALL };
    GetScrollInfo(window, bar, &info);
    const int line = bar == SB_HORZ ? extent.step.cx : extent.step.cy, page = int(info.nPage);
    const int targets[] = { info.nPos - line, info.nPos + line, info.nPos - page, info.nPos + page,
        info.nTrackPos, info.nTrackPos, 0, info.nMax }; // SB_LINEUP to SB_BOTTOM
    if (code <= SB_BOTTOM)
        ScrollTo(bar == SB_HORZ ? POINT { targets[code], scrolled.y } : POINT { scrolled.x, targets[code] });
}

// A view without a vertical scroll bar moves sideways.
void ItemView::TurnWheel(int delta)
{
    Lay();
    if (Has(WS_VSCROLL))
        ScrollTo({ scrolled.x,
            scrolled.y - delta * (extent.isInRows ? wheelLines : 1) * extent.step.cy / WHEEL_DELTA });
    else
        ScrollTo({ scrolled.x - delta * extent.step.cx / WHEEL_DELTA, scrolled.y });
}

// The mouse and the keys

std::optional<LRESULT> ItemView::HandleMouse(UINT message, WPARAM keys, POINT point)
{
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONDBLCLK:
        Press(message == WM_RBUTTONDBLCLK ? WM_RBUTTONDOWN : message, keys, point);
        return 0;
    case WM_MOUSEMOVE:
        Move(keys, point);
        return 0;
    case WM_LBUTTONUP:
    case WM_RBUTTONUP:
        if (!press.isHeld)
            return 0;
        ReleaseCapture();
        Clicked(message == WM_LBUTTONUP ? NM_CLICK : NM_RCLICK, press.point);
        return 0;
    case WM_MOUSEWHEEL:
        TurnWheel(SHORT(HIWORD(keys)));
        return 0;
    }
    return {};
}

void ItemView::Press(UINT message, WPARAM keys, POINT point)
{
    KillTimer(window, editTimer);
    if (tips)
        SendMessageA(tips, TTM_POP, 0, 0);
    hadFocus = HasFocus();
    SetFocus(window);
    if (message != WM_LBUTTONDBLCLK) {
        SetCapture(window);
        press = { true, point, ItemAt(point) };
    }
    Pressed(message, point, keys);
}

void ItemView::Move(WPARAM keys, POINT point)
{
    constexpr int slack = 6; // a finger or a hand doesn't keep still
    if (!press.isHeld)
        return FollowWithTip(point);
    const bool isFar = std::abs(point.x - press.point.x) > slack || std::abs(point.y - press.point.y) > slack;
    if (!press.item || !isFar || !(keys & MK_LBUTTON))
        return;
    ReleaseCapture(); // whoever drags takes the mouse
    if (Dragged(std::exchange(press.item, 0), press.point))
        return;
    SetCapture(window);
    press.isHeld = true;
}

// The same letter again and again goes from one item that begins with it to the next.
void ItemView::Type(char character)
{
    if (GetTickCount() - std::exchange(typedAt, GetTickCount()) > searchMs)
        searchText.clear();
    if (uint8_t(character) < ' ' || (character == ' ' && searchText.empty()))
        return searchText.clear();
    searchText += character;
    const bool isOneLetter = searchText.find_first_not_of(character) == std::string::npos;
    Typed(isOneLetter ? searchText.substr(0, 1) : std::string(searchText), isOneLetter);
}

int ItemView::GiveSearchText(char* buffer) const
{
    const std::string text = GetTickCount() - typedAt > searchMs ? "" : searchText;
    if (buffer)
        strcpy(buffer, text.c_str());
    return int(text.size());
}

// Editing a label

static LRESULT LabelEditProcedure(HWND edit, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_GETDLGCODE)
        return DLGC_WANTALLKEYS;
    if (message == WM_MOUSEACTIVATE) // the windows around it might take the focus for themselves
        return MA_ACTIVATE;
    if (message == WM_KEYDOWN && (wParam == VK_RETURN || wParam == VK_ESCAPE))
        return SendMessageA(GetParent(edit), endEdit, wParam == VK_RETURN, 0);
    return CallWindowProcA(
        reinterpret_cast<WNDPROC>(GetWindowLongA(edit, GWL_USERDATA)), edit, message, wParam, lParam);
}

// The edit is wider than its text, as far as the view has room.
void ItemView::OpenEdit(ItemKey item, const RECT& label, const std::string& text)
{
    const int height = textHeight + 4, room = Client().right;
    const int width = std::min<int>(std::max<int>(TextSize(text).cx + 3 * textHeight, 6 * textHeight), room);
    const int left = std::clamp<int>(label.left - 1, 0, room - width);
    SetStyle(WS_CLIPCHILDREN, WS_CLIPCHILDREN);
    editedItem = item;
    edit = CreateWindowExA(WS_EX_NOPARENTNOTIFY, "Edit", text.c_str(),
        WS_CHILD | WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL, left, (label.top + label.bottom - height) / 2,
        width, height, window, nullptr, nullptr, nullptr);
    SetWindowLongA(edit, GWL_USERDATA,
        SetWindowLongA(edit, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(LabelEditProcedure)));
    SendMessageA(edit, WM_SETFONT, reinterpret_cast<WPARAM>(font), FALSE);
    SendMessageA(edit, EM_LIMITTEXT, MAX_PATH - 1, 0);
    SendMessageA(edit, EM_SETSEL, 0, -1);
    SetFocus(edit);
    Repaint();
}

bool ItemView::CloseEdit(bool isAccepted)
{
    const HWND closed = std::exchange(edit, nullptr);
    if (!closed)
        return false;
    const ItemKey item = std::exchange(editedItem, 0);
    char text[MAX_PATH] = "";
    GetWindowTextA(closed, text, sizeof text);
    if (GetFocus() == closed)
        SetFocus(window);
    DestroyWindow(closed);
    Repaint();
    LabelEdited(item, isAccepted ? text : nullptr);
    return true;
}

void ItemView::EditAfterPause(ItemKey item)
{
    itemToEdit = item;
    SetTimer(window, editTimer, GetDoubleClickTime(), nullptr);
}

// Tips: one tool over the whole view, which is made anew for each item.

void ItemView::FollowWithTip(POINT point)
{
    if (!HasTips())
        return;
    if (!tips)
        tips = ownTips = CreateWindowExA(0, TOOLTIPS_CLASSA, nullptr, WS_POPUP | TTS_ALWAYSTIP, 0, 0, 0, 0,
            window, nullptr, nullptr, nullptr);
    TOOLINFOA tool = { .cbSize = sizeof tool,
        .hwnd = window,
        .uId = tipItem,
        .rect = Client(),
        .lpszText = LPSTR_TEXTCALLBACKA };
    if (const ItemKey item = ItemAt(point); item != tipItem) {
        SendMessageA(tips, TTM_DELTOOL, 0, reinterpret_cast<LPARAM>(&tool));
        tool.uId = tipItem = item;
        if (item)
            SendMessageA(tips, TTM_ADDTOOL, 0, reinterpret_cast<LPARAM>(&tool));
    }
    const MSG move = { window, WM_MOUSEMOVE, 0, MAKELPARAM(point.x, point.y) };
    SendMessageA(tips, TTM_RELAYEVENT, 0, reinterpret_cast<LPARAM>(&move));
}

LRESULT ItemView::GiveTip(NMHDR& request)
{
    constexpr int longest = 1024;
    if (request.code != TTN_GETDISPINFO)
        return 0;
    tipText.assign(longest, '\0');
    AskTip(request.idFrom, tipText.data(), longest);
    reinterpret_cast<NMTTDISPINFOA&>(request).lpszText = tipText.data();
    return 0;
}

// Painting

ItemView::LabelColors ItemView::SelectedColors(LabelColors usual, bool isShownWithoutFocus) const
{
    if (HasFocus())
        return { GetSysColor(COLOR_HIGHLIGHTTEXT), GetSysColor(COLOR_HIGHLIGHT) };
    return isShownWithoutFocus ? LabelColors { usual.text, GetSysColor(COLOR_BTNFACE) } : usual;
}

void ItemView::Fill(HDC dc, const RECT& rect, COLORREF color)
{
    if (color == CLR_NONE)
        return;
    const COLORREF before = SetBkColor(dc, color);
    ExtTextOutA(dc, 0, 0, ETO_OPAQUE, &rect, "", 0, nullptr);
    SetBkColor(dc, before);
}

}
