#include "platform/controls/combobox.h"

#include <algorithm>

#include "platform/controls/listbox.h"
#include "platform/desk/desk.h"
#include "platform/user/classes.h"

namespace Layer {

constexpr int listId = 1000, editId = 1001; // nobody else uses these, nor the name of the list's class

// The list of a combo box: it reports to the combo box, and leaves the focus there.
class ComboList : public ListBox {
public:
    using ListBox::ListBox;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_NCCREATE)
            combo = HWND(reinterpret_cast<const CREATESTRUCTA*>(lParam)->lpCreateParams);
        if (message == WM_MOUSEACTIVATE)
            return MA_NOACTIVATE;
        return ListBox::Handle(message, wParam, lParam);
    }

protected:
    HWND Parent() const override { return combo; }
    void TakeFocus() override
    {
        if (GetFocus() != combo && !IsChild(combo, GetFocus()))
            SetFocus(combo);
    }

private:
    HWND combo = nullptr;
};

static const SystemClass comboList(
    "ComboLBox", ControlProcedure<ComboList>, CS_DBLCLKS | CS_SAVEBITS, controlBytes);

// Keys that belong to the list although the caret is in the edit.
static bool IsListKey(WPARAM key)
{
    return key == VK_UP || key == VK_DOWN || key == VK_PRIOR || key == VK_NEXT || key == VK_F4
        || key == VK_RETURN || key == VK_ESCAPE;
}

static LRESULT ComboEditProcedure(HWND edit, UINT message, WPARAM wParam, LPARAM lParam)
{
    auto procedure = reinterpret_cast<WNDPROC>(GetPropA(edit, "Edit"));
    if (message == WM_KEYDOWN && IsListKey(wParam))
        return SendMessageA(GetParent(edit), message, wParam, lParam);
    if (message == WM_GETDLGCODE && (wParam == VK_RETURN || wParam == VK_ESCAPE)) // to close a dropped list
        return SendMessageA(GetParent(edit), message, wParam, lParam) | DLGC_HASSETSEL;
    if (message == WM_NCDESTROY)
        RemovePropA(edit, "Edit");
    return CallWindowProcA(procedure, edit, message, wParam, lParam);
}

std::optional<LRESULT> ComboBox::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message >= CB_GETEDITSEL && message <= CB_GETCOMBOBOXINFO)
        return HandleOwn(message, wParam, lParam);
    if (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST)
        return HandleMouse(message, wParam, PointOf(lParam));
    if (message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC)
        return TellParent(message, wParam, lParam);
    return HandleWindow(message, wParam, lParam);
}

void ComboBox::FontChanged()
{
    SendMessageA(list, WM_SETFONT, reinterpret_cast<WPARAM>(font), FALSE);
    SendMessageA(edit, WM_SETFONT, reinterpret_cast<WPARAM>(font), FALSE);
    fieldHeight = FontHeight() + 2;
    Lay();
}

void ComboBox::Paint(HDC dc)
{
    RECT rect = Client(), field = FieldRect(), button = ButtonRect();
    HBRUSH back = AskColors(dc, edit ? WM_CTLCOLOREDIT : WM_CTLCOLORLISTBOX);
    rect.bottom = FieldTotal();
    DrawEdge(dc, &rect, EDGE_SUNKEN, BF_RECT | BF_ADJUST);
    FillRect(dc, &rect, back);
    if (Kind() != CBS_SIMPLE)
        PaintButton(dc, button);
    if (!edit)
        PaintSelected(dc, field);
}

std::optional<LRESULT> ComboBox::HandleWindow(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_NCCREATE: // the scroll bar is the list's
        hasScrollBar = Has(WS_VSCROLL);
        SetStyle(WS_VSCROLL, 0);
        return {};
    case WM_CREATE:
        Create(*reinterpret_cast<const CREATESTRUCTA*>(lParam));
        return 0;
    case WM_DESTROY:
        if (IsWindow(list))
            DestroyWindow(list);
        return 0;
    case WM_SIZE: // a height beyond that of the field is the list's
        if (Kind() != CBS_SIMPLE && Client().bottom > FieldTotal())
            listHeight = Client().bottom - FieldTotal();
        Lay();
        return 0;
    case WM_ENABLE:
        EnableWindow(edit, wParam != 0);
        Repaint();
        return 0;
    case WM_SETFOCUS:
        if (edit) {
            SetFocus(edit);
            SelectText();
            return 0;
        }
        Repaint();
        TellByCommand(CBN_SETFOCUS);
        return 0;
    case WM_KILLFOCUS:
        if (!edit)
            LoseFocus();
        return 0;
    case WM_SETTEXT:
    case WM_GETTEXT:
    case WM_GETTEXTLENGTH:
    case WM_CUT:
    case WM_COPY:
    case WM_PASTE:
    case WM_CLEAR:
        if (!edit)
            return SelectedText(message, wParam, lParam);
        if (const LRESULT answer = SendMessageA(edit, message, wParam, lParam); message != WM_SETTEXT)
            return answer;
        SelectText();
        return TRUE;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS | (isDropped ? DLGC_WANTALLKEYS : 0);
    case WM_KEYDOWN:
        HandleKey(wParam, lParam);
        return 0;
    case WM_CHAR:
        SendMessageA(list, WM_CHAR, wParam, 0);
        return 0;
    case WM_COMMAND:
        HandleChild(LOWORD(wParam), HIWORD(wParam));
        return 0;
    case WM_DRAWITEM:
        return DrawItem(*reinterpret_cast<DRAWITEMSTRUCT*>(lParam));
    case WM_DELETEITEM: {
        auto* item = reinterpret_cast<DELETEITEMSTRUCT*>(lParam);
        return Forward(message, *item, item->hwndItem);
    }
    case WM_MEASUREITEM: {
        HWND unused;
        return Forward(message, *reinterpret_cast<MEASUREITEMSTRUCT*>(lParam), unused);
    }
    }
    return {};
}

std::optional<LRESULT> ComboBox::HandleOwn(UINT message, WPARAM wParam, LPARAM lParam)
{
    static constexpr struct {
        UINT own, lists;
    } forwarded[] = { { CB_ADDSTRING, LB_ADDSTRING }, { CB_INSERTSTRING, LB_INSERTSTRING },
        { CB_DELETESTRING, LB_DELETESTRING }, { CB_DIR, LB_DIR }, { CB_GETCOUNT, LB_GETCOUNT },
        { CB_GETCURSEL, LB_GETCURSEL }, { CB_GETLBTEXT, LB_GETTEXT }, { CB_GETLBTEXTLEN, LB_GETTEXTLEN },
        { CB_FINDSTRING, LB_FINDSTRING }, { CB_FINDSTRINGEXACT, LB_FINDSTRINGEXACT },
        { CB_GETITEMDATA, LB_GETITEMDATA }, { CB_SETITEMDATA, LB_SETITEMDATA },
        { CB_GETTOPINDEX, LB_GETTOPINDEX }, { CB_SETTOPINDEX, LB_SETTOPINDEX },
        { CB_GETHORIZONTALEXTENT, LB_GETHORIZONTALEXTENT },
        { CB_SETHORIZONTALEXTENT, LB_SETHORIZONTALEXTENT } };
    for (auto [own, lists] : forwarded) {
        if (own == message)
            return SendMessageA(list, lists, wParam, lParam);
    }
    switch (message) {
    case CB_SETCURSEL:
    case CB_SELECTSTRING: {
        UINT lists = message == CB_SETCURSEL ? LB_SETCURSEL : LB_SELECTSTRING;
        LRESULT selected = SendMessageA(list, lists, wParam, lParam);
        if (selected != LB_ERR || message == CB_SETCURSEL)
            ShowSelected();
        return selected;
    }
    case CB_RESETCONTENT:
        SendMessageA(list, LB_RESETCONTENT, 0, 0);
        ShowSelected();
        return CB_OKAY;
    case CB_LIMITTEXT:
        return SendMessageA(edit, EM_LIMITTEXT, wParam, 0), TRUE;
    case CB_GETEDITSEL:
        return edit ? SendMessageA(edit, EM_GETSEL, wParam, lParam) : CB_ERR;
    case CB_SETEDITSEL:
        if (!edit)
            return CB_ERR;
        SendMessageA(
            edit, EM_SETSEL, WPARAM(SHORT(LOWORD(ULONG_PTR(lParam)))), SHORT(HIWORD(ULONG_PTR(lParam))));
        return TRUE;
    }
    return HandleSizes(message, wParam, lParam);
}

std::optional<LRESULT> ComboBox::HandleSizes(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case CB_SHOWDROPDOWN:
        if (wParam)
            Drop();
        else
            Close(false);
        return TRUE;
    case CB_GETDROPPEDSTATE:
        return isDropped || Kind() == CBS_SIMPLE;
    case CB_GETDROPPEDCONTROLRECT:
        GetWindowRect(window, reinterpret_cast<RECT*>(lParam));
        reinterpret_cast<RECT*>(lParam)->bottom += listHeight;
        return TRUE;
    case CB_GETDROPPEDWIDTH:
        return std::max<int>(droppedWidth, Client().right);
    case CB_SETDROPPEDWIDTH:
        droppedWidth = int(wParam);
        return std::max<int>(droppedWidth, Client().right);
    case CB_GETITEMHEIGHT:
        return int(wParam) == -1 ? fieldHeight : SendMessageA(list, LB_GETITEMHEIGHT, wParam, 0);
    case CB_SETITEMHEIGHT:
        if (int(wParam) != -1)
            return SendMessageA(list, LB_SETITEMHEIGHT, wParam, lParam);
        fieldHeight = std::clamp(int(lParam), 1, 255);
        Lay();
        return CB_OKAY;
    case CB_GETCOMBOBOXINFO: {
        auto* info = reinterpret_cast<COMBOBOXINFO*>(lParam);
        if (!info || info->cbSize != sizeof *info)
            return FALSE;
        *info = { sizeof *info, FieldRect(), ButtonRect(), 0, window, edit, list };
        return TRUE;
    }
    }
    return {};
}

// Its parts

int ComboBox::FontHeight() const
{
    HDC dc = GetDC(window);
    TEXTMETRICA metrics = {};
    {
        Selection selected(dc, font);
        GetTextMetricsA(dc, &metrics);
    }
    ReleaseDC(window, dc);
    return metrics.tmHeight;
}

void ComboBox::Create(const CREATESTRUCTA& created)
{
    fieldHeight = FontHeight() + 2;
    listHeight = std::max(created.cy - FieldTotal(), 0);
    if (Kind() != CBS_DROPDOWNLIST) {
        DWORD style = WS_CHILD | WS_VISIBLE | (Has(CBS_AUTOHSCROLL) ? ES_AUTOHSCROLL : 0u);
        edit = CreateWindowExA(0, "Edit", created.lpszName, style, 0, 0, 0, 0, window,
            reinterpret_cast<HMENU>(intptr_t { editId }), created.hInstance, nullptr);
        SetPropA(edit, "Edit", reinterpret_cast<HANDLE>(GetWindowLongA(edit, GWL_WNDPROC)));
        SetWindowLongA(edit, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(ComboEditProcedure));
    }
    static constexpr struct {
        DWORD own, lists;
    } styles[] = { { CBS_SORT, LBS_SORT }, { CBS_OWNERDRAWFIXED, LBS_OWNERDRAWFIXED },
        { CBS_OWNERDRAWVARIABLE, LBS_OWNERDRAWVARIABLE }, { CBS_HASSTRINGS, LBS_HASSTRINGS },
        { CBS_NOINTEGRALHEIGHT, LBS_NOINTEGRALHEIGHT } };
    DWORD style = WS_BORDER | LBS_NOTIFY | (hasScrollBar ? WS_VSCROLL : 0)
        | (Kind() == CBS_SIMPLE ? WS_CHILD | WS_VISIBLE | LBS_NOINTEGRALHEIGHT : WS_POPUP);
    for (auto [own, lists] : styles)
        style |= Has(own) ? lists : 0;
    auto* id = reinterpret_cast<HMENU>(intptr_t { Kind() == CBS_SIMPLE ? listId : 0 });
    list = CreateWindowExA(Kind() == CBS_SIMPLE ? 0 : WS_EX_TOOLWINDOW | WS_EX_TOPMOST, "ComboLBox", nullptr,
        style, 0, 0, created.cx, listHeight, window, id, created.hInstance, window);
    Lay();
}

RECT ComboBox::ButtonRect() const
{
    if (Kind() == CBS_SIMPLE)
        return {};
    int right = Client().right - 2;
    return { std::max(right - GetSystemMetrics(SM_CXVSCROLL), 2), 2, right, FieldTotal() - 2 };
}

RECT ComboBox::FieldRect() const
{
    int right = Kind() == CBS_SIMPLE ? Client().right - 3 : ButtonRect().left - 1;
    return { 3, 3, std::max(right, 3), FieldTotal() - 3 };
}

void ComboBox::Lay()
{
    RECT frame, client = Client(), field = FieldRect();
    GetWindowRect(window, &frame);
    int borders = frame.bottom - frame.top - client.bottom;
    if (Kind() == CBS_SIMPLE) {
        SetWindowPos(list, nullptr, 0, FieldTotal(), client.right,
            std::max<int>(client.bottom - FieldTotal(), 0), SWP_NOZORDER | SWP_NOACTIVATE);
    } else if (client.bottom != FieldTotal()) {
        SetWindowPos(window, nullptr, 0, 0, frame.right - frame.left, FieldTotal() + borders,
            SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    if (edit)
        MoveWindow(edit, field.left, field.top, field.right - field.left, field.bottom - field.top, TRUE);
    Repaint();
}

// The list drops down and closes

void ComboBox::Drop()
{
    if (isDropped || Kind() == CBS_SIMPLE)
        return;
    TellByCommand(CBN_DROPDOWN);
    before = Selected();
    RECT frame;
    GetWindowRect(window, &frame);
    int width = std::max<int>(droppedWidth, frame.right - frame.left), height = listHeight;
    int count = int(SendMessageA(list, LB_GETCOUNT, 0, 0));
    int all = std::max(count, 1) * int(SendMessageA(list, LB_GETITEMHEIGHT, 0, 0)) + 2;
    if (!Has(CBS_NOINTEGRALHEIGHT) && !Has(CBS_OWNERDRAWVARIABLE))
        height = std::min(height, all);
    const RECT screen = MonitorAt({ frame.left, frame.top }).whole;
    bool fitsBelow = frame.bottom + height <= screen.bottom || frame.top - height < screen.top;
    isDropped = true;
    SetWindowPos(list, HWND_TOPMOST, frame.left, fitsBelow ? frame.bottom : frame.top - height, width, height,
        SWP_NOACTIVATE | SWP_SHOWWINDOW);
    SetCapture(window);
    Repaint();
}

// Accepts the selected item, or selects again what was selected when the list dropped down.
void ComboBox::Close(bool isAccepted)
{
    if (!isDropped)
        return;
    isDropped = false;
    if (GetCapture() == window)
        ReleaseCapture();
    ShowWindow(list, SW_HIDE);
    if (!isAccepted)
        SendMessageA(list, LB_SETCURSEL, WPARAM(before), 0);
    TellByCommand(isAccepted ? CBN_SELENDOK : CBN_SELENDCANCEL);
    if (isAccepted && Selected() >= 0) // the list's own message, for programs that subclass the combo box
        SendMessageA(window, WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(list), LBN_SELCHANGE),
            reinterpret_cast<LPARAM>(list));
    Repaint();
    TellByCommand(CBN_CLOSEUP);
}

std::string ComboBox::TextOfItem(int index) const
{
    int length = int(SendMessageA(list, LB_GETTEXTLEN, WPARAM(index), 0));
    if (length <= 0)
        return {};
    std::string text(size_t(length) + 1, 0);
    SendMessageA(list, LB_GETTEXT, WPARAM(index), reinterpret_cast<LPARAM>(text.data()));
    text.pop_back();
    return text;
}

// A list without an edit has the text of its selected item.
LRESULT ComboBox::SelectedText(UINT message, WPARAM size, LPARAM buffer) const
{
    std::string text = SelectedText();
    if (message == WM_GETTEXTLENGTH)
        return LRESULT(text.size());
    if (message != WM_GETTEXT || !size)
        return message == WM_SETTEXT ? CB_ERR : 0;
    size_t copied = text.copy(reinterpret_cast<char*>(buffer), size - 1);
    reinterpret_cast<char*>(buffer)[copied] = 0;
    return LRESULT(copied);
}

void ComboBox::ShowSelected()
{
    if (!edit)
        return Repaint();
    isFilling = true;
    SetWindowTextA(edit, SelectedText().c_str());
    isFilling = false;
    SelectText();
}

// Selects the text, so that typing replaces it.
void ComboBox::SelectText() const
{
    if (GetFocus() == edit)
        SendMessageA(edit, EM_SETSEL, 0, -1);
}

// The user

std::optional<LRESULT> ComboBox::HandleMouse(UINT message, WPARAM wParam, POINT point)
{
    if (message == WM_MOUSEWHEEL) {
        Step(SHORT(HIWORD(wParam)) > 0 ? -1 : 1);
        return 0;
    }
    if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) {
        if (isDropped)
            return PressWhileDropped(point), 0;
        SetFocus(window);
        Drop();
        return 0;
    }
    if (!isDropped || (message != WM_MOUSEMOVE && message != WM_LBUTTONUP))
        return 0;
    POINT inList = point;
    MapWindowPoints(window, list, &inList, 1);
    LRESULT hit = SendMessageA(list, LB_ITEMFROMPOINT, 0, MAKELPARAM(inList.x, inList.y));
    if (HIWORD(ULONG_PTR(hit)))
        return 0; // on none of the items
    if (Selected() != LOWORD(ULONG_PTR(hit)))
        SendMessageA(list, LB_SETCURSEL, LOWORD(ULONG_PTR(hit)), 0);
    if (message == WM_LBUTTONUP)
        Close(true);
    return 0;
}

// The combo box captures the mouse while its list is dropped; presses on the scroll bar go to the list.
void ComboBox::PressWhileDropped(POINT point)
{
    ClientToScreen(window, &point);
    RECT frame;
    GetWindowRect(list, &frame);
    if (!PtInRect(&frame, point))
        return Close(false);
    LRESULT part = SendMessageA(list, WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y));
    if (part != HTVSCROLL)
        return;
    SendMessageA(list, WM_NCLBUTTONDOWN, WPARAM(part), MAKELPARAM(point.x, point.y));
    if (isDropped)
        SetCapture(window);
}

void ComboBox::HandleKey(WPARAM key, LPARAM lParam)
{
    if (key == VK_F4)
        return isDropped ? Close(true) : Drop();
    if (isDropped && (key == VK_RETURN || key == VK_ESCAPE))
        return Close(key == VK_RETURN);
    int before = Selected();
    SendMessageA(list, WM_KEYDOWN, key, lParam); // moves the selection, of which HandleChild hears
    if (Selected() != before && !isDropped)
        TellByCommand(CBN_SELENDOK);
}

void ComboBox::Step(int distance)
{
    int count = int(SendMessageA(list, LB_GETCOUNT, 0, 0)), next = Selected() + distance;
    if (isDropped || next < 0 || next >= count)
        return;
    SendMessageA(list, LB_SETCURSEL, WPARAM(next), 0);
    ShowSelected();
    TellByCommand(CBN_SELCHANGE);
}

void ComboBox::LoseFocus()
{
    Close(false);
    Repaint();
    TellByCommand(CBN_KILLFOCUS);
}

// What is typed over a dropped list counts, not the item that was selected in it.
void ComboBox::TextTyped()
{
    if (isDropped)
        SendMessageA(list, LB_SETCURSEL, WPARAM(-1), 0);
    TellByCommand(CBN_EDITCHANGE);
}

void ComboBox::HandleChild(int id, int code)
{
    if (id == editId && edit) {
        if (code == EN_SETFOCUS)
            TellByCommand(CBN_SETFOCUS);
        else if (code == EN_KILLFOCUS)
            LoseFocus();
        else if (code == EN_UPDATE && !isFilling)
            TellByCommand(CBN_EDITUPDATE);
        else if (code == EN_CHANGE && !isFilling)
            TextTyped();
        return;
    }
    if (code == LBN_SELCHANGE) {
        ShowSelected();
        TellByCommand(CBN_SELCHANGE);
    } else if (code == LBN_DBLCLK) {
        TellByCommand(CBN_DBLCLK);
    }
}

// Painting

// The parent knows the combo box, not its list.
template <typename Item> LRESULT ComboBox::Forward(UINT message, Item& item, HWND& sender)
{
    item.CtlType = ODT_COMBOBOX;
    item.CtlID = UINT(GetDlgCtrlID(window));
    sender = window;
    return TellParent(message, item.CtlID, reinterpret_cast<LPARAM>(&item));
}

LRESULT ComboBox::DrawItem(DRAWITEMSTRUCT& item) { return Forward(WM_DRAWITEM, item, item.hwndItem); }

void ComboBox::PaintButton(HDC dc, RECT button) const
{
    DrawEdge(dc, &button, isDropped ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT | BF_MIDDLE | BF_ADJUST);
    int x = (button.left + button.right) / 2, y = (button.top + button.bottom) / 2 - 1;
    for (int i = 0; i < 4; i++) {
        RECT line = { x - 3 + i, y + i, x + 4 - i, y + i + 1 };
        FillRect(dc, &line, GetSysColorBrush(IsWindowEnabled(window) ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
    }
}

void ComboBox::PaintSelected(HDC dc, RECT field)
{
    bool isLit = HasFocus() && !isDropped;
    int selected = Selected();
    if (Style() & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE)) {
        UINT state = ODS_COMBOBOXEDIT | (isLit ? ODS_SELECTED | ODS_FOCUS : 0u);
        DRAWITEMSTRUCT item = { ODT_COMBOBOX, 0, UINT(selected), ODA_DRAWENTIRE, state, window, dc, field,
            ULONG_PTR(selected < 0 ? 0 : SendMessageA(list, LB_GETITEMDATA, WPARAM(selected), 0)) };
        DrawItem(item);
        return;
    }
    if (isLit) {
        FillRect(dc, &field, GetSysColorBrush(COLOR_HIGHLIGHT));
        DrawFocusRect(dc, &field);
        SetTextColor(dc, GetSysColor(COLOR_HIGHLIGHTTEXT));
    } else if (!IsWindowEnabled(window)) {
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    }
    SetBkMode(dc, TRANSPARENT);
    std::string text = SelectedText();
    field.left++;
    DrawTextA(dc, text.data(), int(text.size()), &field, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

static const SystemClass comboBox(
    "ComboBox", ControlProcedure<ComboBox>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW, controlBytes);

}

BOOL GetComboBoxInfo(HWND combo, COMBOBOXINFO* info)
{
    return BOOL(SendMessageA(combo, CB_GETCOMBOBOXINFO, 0, reinterpret_cast<LPARAM>(info)));
}
