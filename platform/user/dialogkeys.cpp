// How keys lead through the controls of a dialog.
#include <algorithm>

#include "platform/base/codepage.h"
#include "platform/user/dialog.h"
#include "platform/user/window.h"

namespace Layer {

static bool CanFocus(const Window& window) { return window.Has(WS_VISIBLE) && !window.Has(WS_DISABLED); }

// In the order in which keys visit them. A control that holds others gives way to those.
static void CollectControls(const Window& parent, std::vector<const Window*>& controls)
{
    for (const Window* child : parent.children) {
        if (child->exStyle & WS_EX_CONTROLPARENT && !child->children.empty()) {
            if (CanFocus(*child))
                CollectControls(*child, controls);
        } else {
            controls.push_back(child);
        }
    }
}

static std::vector<const Window*> ControlsOf(HWND dialog)
{
    std::vector<const Window*> controls;
    if (const Window* window = Lookup(dialog))
        CollectControls(*window, controls);
    return controls;
}

static std::vector<HWND> HandlesOf(HWND dialog)
{
    WindowsLock lock;
    std::vector<HWND> handles;
    for (const Window* control : ControlsOf(dialog))
        handles.push_back(control->handle);
    return handles;
}

// The next control from start that fits; without a start the first one, or backwards the last.
template <typename Fits>
static HWND NextControl(
    const std::vector<const Window*>& controls, HWND start, bool backwards, const Fits& fits)
{
    const size_t count = controls.size();
    const size_t at = size_t(std::ranges::find(controls, start, &Window::handle) - controls.begin());
    for (size_t step = at < count ? 1 : 0; step <= count && count > 0; step++) {
        const size_t from = at < count ? at : backwards ? count - 1 : 0;
        const Window* control = controls[(from + (backwards ? count * 2 - step : step)) % count];
        if (fits(*control))
            return control->handle;
    }
    return nullptr;
}

HWND NextTabStop(HWND dialog, HWND start, bool backwards)
{
    WindowsLock lock;
    const std::vector<const Window*> controls = ControlsOf(dialog);
    const Window* from = Lookup(start);
    while (from && std::ranges::count(controls, from) == 0) // the edit in a combo box counts as the combo box
        from = from->parent;
    return NextControl(controls, from ? from->handle : nullptr, backwards,
        [](const Window& control) { return CanFocus(control) && control.Has(WS_TABSTOP); });
}

HWND NextInGroup(HWND dialog, HWND start, bool backwards)
{
    WindowsLock lock;
    const std::vector<const Window*> controls = ControlsOf(dialog);
    auto startsGroup = [](const Window* control) { return control->Has(WS_GROUP); };
    const auto at = std::ranges::find(controls, start, &Window::handle);
    if (at == controls.end())
        return nullptr;
    auto first = at;
    while (first != controls.begin() && !startsGroup(*first))
        --first;
    const auto last = std::find_if(at + 1, controls.end(), startsGroup);
    return NextControl(std::vector(first, last), start, backwards, CanFocus);
}

static LRESULT CodeOf(HWND control, const MSG* message = nullptr)
{
    return SendMessageA(
        control, WM_GETDLGCODE, message ? message->wParam : 0, reinterpret_cast<LPARAM>(message));
}

// The default button, which Enter presses, has a thick frame: the one with the focus, else the dialog's own.
static void MarkDefaultButton(HWND dialog, HWND focus)
{
    const LRESULT focusCode = focus ? CodeOf(focus) : 0;
    const bool isButton = focusCode & (DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON);
    const LRESULT usual = SendMessageA(dialog, DM_GETDEFID, 0, 0);
    const HWND marked = isButton ? focus : usual ? GetDlgItem(dialog, LOWORD(usual)) : nullptr;
    for (HWND control = GetWindow(dialog, GW_CHILD); control; control = GetWindow(control, GW_HWNDNEXT)) {
        const LRESULT code = CodeOf(control);
        if (control == marked && code & DLGC_UNDEFPUSHBUTTON)
            SendMessageA(control, BM_SETSTYLE, BS_DEFPUSHBUTTON, TRUE);
        else if (control != marked && code & DLGC_DEFPUSHBUTTON)
            SendMessageA(control, BM_SETSTYLE, BS_PUSHBUTTON, TRUE);
    }
}

void FocusControl(HWND dialog, HWND control)
{
    SetFocus(control);
    if (CodeOf(control) & DLGC_HASSETSEL)
        SendMessageA(control, EM_SETSEL, 0, -1);
    MarkDefaultButton(dialog, control);
}

static void Command(HWND dialog, int id)
{
    const HWND control = GetDlgItem(dialog, id);
    if (!control || IsWindowEnabled(control))
        SendMessageA(dialog, WM_COMMAND, MAKEWPARAM(id, BN_CLICKED), reinterpret_cast<LPARAM>(control));
}

static void PressEnter(HWND dialog, HWND focus)
{
    if (focus && CodeOf(focus) & DLGC_DEFPUSHBUTTON)
        return Command(dialog, GetDlgCtrlID(focus));
    const LRESULT usual = SendMessageA(dialog, DM_GETDEFID, 0, 0);
    Command(dialog, HIWORD(usual) == DC_HASDEFID ? LOWORD(usual) : IDOK);
}

// In a group of radio buttons the arrow also chooses.
static void StepInGroup(HWND dialog, HWND focus, bool backwards)
{
    const HWND next = NextInGroup(dialog, focus, backwards);
    if (!next || next == focus)
        return;
    FocusControl(dialog, next);
    const bool isRadio
        = CodeOf(next) & DLGC_BUTTON && (GetWindowLongA(next, GWL_STYLE) & 0xF) == BS_AUTORADIOBUTTON;
    if (isRadio)
        SendMessageA(next, BM_CLICK, 0, 0);
}

// False when the key is the control's own business.
static bool HandleKey(HWND dialog, const MSG& message)
{
    const LRESULT code = CodeOf(message.hwnd, &message);
    if (code & DLGC_WANTALLKEYS)
        return false;
    const bool shift = GetKeyState(VK_SHIFT) < 0;
    switch (message.wParam) {
    case VK_TAB:
        if (code & DLGC_WANTTAB)
            return false;
        if (const HWND next = NextTabStop(dialog, GetFocus(), shift))
            FocusControl(dialog, next);
        return true;
    case VK_LEFT:
    case VK_UP:
    case VK_RIGHT:
    case VK_DOWN:
        if (code & DLGC_WANTARROWS)
            return false;
        StepInGroup(dialog, GetFocus(), message.wParam == VK_LEFT || message.wParam == VK_UP);
        return true;
    case VK_RETURN:
        PressEnter(dialog, GetFocus());
        return true;
    case VK_ESCAPE:
    case VK_CANCEL:
        Command(dialog, IDCANCEL);
        return true;
    }
    return false;
}

char MarkedLetter(const std::string& text)
{
    for (size_t at = text.find('&'); at != std::string::npos && at + 1 < text.size();
         at = text.find('&', at + 2)) {
        if (text[at + 1] != '&')
            return LowerCase(text[at + 1]);
    }
    return 0;
}

// The letter that a text marks with '&' leads to the control, or past a plain text to the next one.
static bool HandleLetter(HWND dialog, char letter)
{
    for (HWND control : HandlesOf(dialog)) {
        char text[256] = "";
        const LRESULT code = CodeOf(control);
        if (!IsWindowVisible(control) || !IsWindowEnabled(control) || !(code & (DLGC_BUTTON | DLGC_STATIC)))
            continue;
        GetWindowTextA(control, text, sizeof text);
        if (MarkedLetter(text) != LowerCase(letter))
            continue;
        if (code & DLGC_STATIC) {
            if (const HWND next = NextTabStop(dialog, control, false))
                FocusControl(dialog, next);
        } else {
            FocusControl(dialog, control);
            SendMessageA(control, BM_CLICK, 0, 0);
        }
        return true;
    }
    return false;
}

}

using namespace Layer;

BOOL IsDialogMessageA(HWND dialog, MSG* message)
{
    if (!message || !IsWindow(dialog) || (message->hwnd != dialog && !IsChild(dialog, message->hwnd)))
        return FALSE;
    if (message->message == WM_KEYDOWN && HandleKey(dialog, *message))
        return TRUE;
    const bool isLetter = message->message == WM_SYSCHAR
        || (message->message == WM_CHAR
            && !(CodeOf(message->hwnd, message) & (DLGC_WANTCHARS | DLGC_WANTALLKEYS)));
    if (isLetter && HandleLetter(dialog, char(message->wParam)))
        return TRUE;
    TranslateMessage(message);
    DispatchMessageA(message);
    return TRUE;
}
