#include "platform/controls/edit.h"

#include <algorithm>
#include <cstring>

#include "platform/base/codepage.h"
#include "platform/user/classes.h"
#include "platform/user/clipboard.h"

namespace Layer {

constexpr size_t mostText = 0x7FFFFFFE; // when a program sets no limit

std::optional<LRESULT> Edit::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message >= WM_KEYFIRST && message <= WM_KEYLAST)
        return HandleKey(message, int(wParam));
    if (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST)
        return HandleMouse(message, wParam, PointOf(lParam));
    if (message >= EM_GETSEL && message <= EM_CHARFROMPOS)
        return HandleOwn(message, wParam, lParam);
    return HandleWindow(message, wParam, lParam);
}

std::optional<LRESULT> Edit::HandleWindow(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE: {
        auto* title = reinterpret_cast<const CREATESTRUCTA*>(lParam)->lpszName;
        text.Set(Fitting(title ? title : ""));
        Lay();
        return 0;
    }
    case WM_SETTEXT:
        text.Set(Fitting(lParam ? reinterpret_cast<LPCSTR>(lParam) : ""));
        isModified = false;
        shift = 0;
        Changed();
        return TRUE;
    case WM_GETTEXTLENGTH:
        return LRESULT(text.Get().size());
    case WM_GETTEXT:
        return CopyText(reinterpret_cast<char*>(lParam), wParam);
    case WM_SIZE:
        Lay();
        Repaint();
        return 0;
    case WM_SETFOCUS:
        CreateCaret(window, nullptr, 1, lines.LineHeight());
        PlaceCaret();
        ShowCaret(window);
        Repaint();
        TellByCommand(EN_SETFOCUS);
        return 0;
    case WM_KILLFOCUS:
        DestroyCaret();
        Repaint();
        TellByCommand(EN_KILLFOCUS);
        return 0;
    case WM_GETDLGCODE: {
        const bool isDialogsKey = wParam == VK_TAB || wParam == VK_ESCAPE; // else no key would leave the edit
        return DLGC_HASSETSEL | DLGC_WANTCHARS | DLGC_WANTARROWS
            | (IsMultiLine() && !isDialogsKey ? DLGC_WANTALLKEYS : 0);
    }
    case WM_CUT:
    case WM_COPY:
        Copy(message == WM_CUT);
        return 0;
    case WM_PASTE:
        Paste();
        return 0;
    case WM_CLEAR:
        Insert("");
        return 0;
    case WM_UNDO:
        return Undo();
    case WM_VSCROLL:
        ScrollBy(LOWORD(wParam), HIWORD(wParam));
        return 0;
    }
    return {};
}

std::optional<LRESULT> Edit::HandleOwn(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case EM_GETSEL:
        if (wParam)
            *reinterpret_cast<DWORD*>(wParam) = DWORD(text.First());
        if (lParam)
            *reinterpret_cast<DWORD*>(lParam) = DWORD(text.Last());
        return MAKELONG(int(text.First()), int(text.Last()));
    case EM_SETSEL: // start -1: only the caret, where it is; end -1: the text's end
        if (int(wParam) < 0)
            text.Select(text.Caret(), text.Caret());
        else
            text.Select(wParam, int(lParam) < 0 ? text.Get().size() : size_t(lParam));
        PlaceCaret();
        Repaint();
        return 0;
    case EM_SCROLLCARET:
        ShowCaretPosition();
        return TRUE;
    case EM_GETMODIFY:
        return isModified;
    case EM_SETMODIFY:
        isModified = wParam != 0;
        return 0;
    case EM_REPLACESEL:
        Replace(Fitting(reinterpret_cast<LPCSTR>(lParam)));
        if (!wParam)
            text.ForgetUndo();
        return 0;
    case EM_LIMITTEXT:
        limit = wParam ? size_t(wParam) : mostText;
        return 0;
    case EM_GETLIMITTEXT:
        return LRESULT(limit);
    case EM_CANUNDO:
        return text.CanUndo();
    case EM_UNDO:
        return Undo();
    case EM_EMPTYUNDOBUFFER:
        text.ForgetUndo();
        return 0;
    case EM_SETREADONLY:
        SetStyle(ES_READONLY, wParam ? ES_READONLY : 0);
        Repaint();
        return TRUE;
    case EM_SETPASSWORDCHAR:
        password = char(wParam);
        SetStyle(ES_PASSWORD, password ? ES_PASSWORD : 0);
        Lay();
        Repaint();
        return 0;
    case EM_GETPASSWORDCHAR:
        return Has(ES_PASSWORD) ? uint8_t(password) : 0;
    case EM_SETMARGINS:
        if (wParam & EC_LEFTMARGIN)
            leftMargin = LOWORD(ULONG_PTR(lParam));
        if (wParam & EC_RIGHTMARGIN)
            rightMargin = HIWORD(ULONG_PTR(lParam));
        Lay();
        Repaint();
        return 0;
    case EM_GETMARGINS:
        return MAKELONG(leftMargin, rightMargin);
    }
    return HandleLines(message, wParam, lParam);
}

std::optional<LRESULT> Edit::HandleLines(UINT message, WPARAM wParam, LPARAM lParam)
{
    const auto& all = lines.All();
    size_t caretLine = lines.LineOf(text.Caret());
    switch (message) {
    case EM_GETRECT:
        *reinterpret_cast<RECT*>(lParam) = Area();
        return 0;
    case EM_SETRECT:
        if (IsMultiLine()) {
            given = lParam ? std::optional(*reinterpret_cast<const RECT*>(lParam)) : std::nullopt;
            Lay();
            Repaint();
        }
        return 0;
    case EM_GETLINECOUNT:
        return LRESULT(all.size());
    case EM_GETFIRSTVISIBLELINE:
        return LRESULT(firstLine);
    case EM_LINEINDEX: {
        size_t line = int(wParam) < 0 ? caretLine : size_t(wParam);
        return line < all.size() ? LRESULT(all[line].start) : -1;
    }
    case EM_LINEFROMCHAR:
        return LRESULT(int(wParam) < 0 ? caretLine : lines.LineOf(wParam));
    case EM_LINELENGTH: {
        const EditLine& line = all[lines.LineOf(int(wParam) < 0 ? text.First() : size_t(wParam))];
        return LRESULT(line.end - line.start);
    }
    case EM_GETLINE: {
        WORD size;
        auto* buffer = reinterpret_cast<char*>(lParam);
        memcpy(&size, buffer, sizeof size);
        if (wParam >= all.size())
            return 0;
        const EditLine& line = all[wParam];
        size_t copied = text.Get().copy(buffer, std::min<size_t>(size, line.end - line.start), line.start);
        if (copied < size)
            buffer[copied] = 0;
        return LRESULT(copied);
    }
    case EM_POSFROMCHAR: {
        if (wParam >= text.Get().size())
            return -1;
        POINT point = PointAt(wParam);
        return MAKELONG(point.x, point.y);
    }
    case EM_CHARFROMPOS: {
        size_t position = PositionAt(PointOf(lParam));
        return MAKELONG(int(position), int(lines.LineOf(position)));
    }
    }
    return {};
}

std::optional<LRESULT> Edit::HandleKey(UINT message, int key)
{
    if (message == WM_CHAR) {
        Type(char(key));
        return 0;
    }
    if (message != WM_KEYDOWN)
        return {};
    bool hasControl = GetKeyState(VK_CONTROL) < 0, hasShift = GetKeyState(VK_SHIFT) < 0;
    if (key == VK_DELETE) {
        if (text.First() == text.Last() && !hasShift)
            text.Select(text.Caret(), hasControl ? text.WordAfter(text.Caret()) : text.Next(text.Caret()));
        if (hasShift)
            Copy(true);
        else
            Insert("");
    } else if (key == VK_INSERT && hasControl) {
        Copy(false);
    } else if (key == VK_INSERT && hasShift) {
        Paste();
    } else if (auto target = TargetOf(key, hasControl)) {
        bool hadSelection = text.First() != text.Last() && !hasShift && !hasControl;
        if (hadSelection && (key == VK_LEFT || key == VK_RIGHT)) // to that end of the selection
            target = key == VK_LEFT ? text.First() : text.Last();
        text.Select(hasShift ? text.Anchor() : *target, *target);
        ShowCaretPosition();
        Repaint();
    }
    return 0;
}

// Where a key takes the caret.
std::optional<size_t> Edit::TargetOf(int key, bool hasControl) const
{
    size_t caret = text.Caret(), line = lines.LineOf(caret), last = lines.All().size() - 1;
    size_t page = std::max<size_t>(size_t(VisibleLines()), 2) - 1;
    switch (key) {
    case VK_LEFT:
        return hasControl ? text.WordBefore(caret) : text.Previous(caret);
    case VK_RIGHT:
        return hasControl ? text.WordAfter(caret) : text.Next(caret);
    case VK_HOME:
        return hasControl ? 0 : lines.All()[line].start;
    case VK_END:
        return hasControl ? text.Get().size() : lines.All()[line].end;
    case VK_UP:
        return IsMultiLine() ? InLine(line ? line - 1 : 0) : text.Previous(caret);
    case VK_DOWN:
        return IsMultiLine() ? InLine(std::min(line + 1, last)) : text.Next(caret);
    case VK_PRIOR:
        return InLine(line > page ? line - page : 0);
    case VK_NEXT:
        return InLine(std::min(line + page, last));
    }
    return {};
}

std::optional<LRESULT> Edit::HandleMouse(UINT message, WPARAM wParam, POINT point)
{
    switch (message) {
    case WM_LBUTTONDOWN: {
        SetFocus(window);
        SetCapture(window);
        size_t position = PositionAt(point);
        text.Select(wParam & MK_SHIFT ? text.Anchor() : position, position);
        break;
    }
    case WM_MOUSEMOVE:
        if (GetCapture() != window)
            return 0;
        text.Select(text.Anchor(), PositionAt(point));
        break;
    case WM_LBUTTONUP:
        if (GetCapture() == window)
            ReleaseCapture();
        return 0;
    case WM_LBUTTONDBLCLK: {
        SetFocus(window); // a parent may take the keyboard whenever it hears of a press
        size_t position = PositionAt(point), end = text.WordAfter(position);
        text.Select(text.WordBefore(std::min(position + 1, text.Get().size())), end);
        break;
    }
    case WM_MOUSEWHEEL:
        if (!IsMultiLine())
            return {};
        ScrollTo(int(firstLine) - SHORT(HIWORD(wParam)) * wheelLines / WHEEL_DELTA);
        return 0;
    default:
        return {};
    }
    ShowCaretPosition();
    Repaint();
    return 0;
}

void Edit::Type(char character)
{
    enum : char { all = 1, copy = 3, backspace = 8, enter = 13, paste = 22, cut = 24, undo = 26 };
    switch (character) {
    case all:
        text.Select(0, text.Get().size());
        ShowCaretPosition();
        Repaint();
        return;
    case copy:
        return Copy(false);
    case cut:
        return Copy(true);
    case paste:
        return Paste();
    case undo:
        Undo();
        return;
    case backspace:
        if (text.First() == text.Last())
            text.SelectPrevious();
        return Insert("", true);
    case enter:
        if (IsMultiLine())
            Insert("\r\n", true);
        return;
    }
    bool isText = uint8_t(character) >= ' ' || (character == '\t' && IsMultiLine());
    bool isAllowed = !Has(ES_NUMBER) || (character >= '0' && character <= '9');
    if (isText && isAllowed)
        Insert(std::string(1, character), true);
    else if (isText)
        MessageBeep(0);
}

// What the user types, pastes or deletes. It must fit into the limit, and into a field that doesn't scroll.
void Edit::Insert(std::string added, bool isTyped)
{
    if (added.empty() && text.First() == text.Last())
        return;
    if (Has(ES_READONLY)) {
        MessageBeep(0);
        return;
    }
    size_t kept = text.Get().size() - (text.Last() - text.First());
    size_t room = limit > kept ? limit - kept : 0;
    bool isFull = added.size() > room;
    added = Fitting(added.substr(0, room));
    if (!IsMultiLine() && !Has(ES_AUTOHSCROLL) && !added.empty()) {
        std::string result = text.Get();
        result.replace(text.First(), text.Last() - text.First(), added);
        isFull = isFull || lines.Width(Shown(result)) > Area().right - Area().left;
    }
    if (isFull) {
        MessageBeep(0);
        TellByCommand(EN_MAXTEXT);
        if (added.empty() || (!IsMultiLine() && !Has(ES_AUTOHSCROLL)))
            return;
    }
    Replace(added, isTyped);
}

void Edit::Replace(const std::string& added, bool isTyped)
{
    text.ReplaceSelection(added, isTyped);
    isModified = true;
    Changed();
}

LRESULT Edit::Undo()
{
    if (!text.Undo())
        return FALSE;
    isModified = true;
    Changed();
    return TRUE;
}

void Edit::Copy(bool cuts)
{
    if (text.First() == text.Last() || Has(ES_PASSWORD))
        return;
    SetClipboardText(text.Selected());
    if (cuts)
        Insert("");
}

void Edit::Paste()
{
    if (const std::string added = FirstLine(ClipboardText()); !added.empty())
        Insert(added);
}

void Edit::Changed()
{
    Lay();
    ShowCaretPosition();
    TellByCommand(EN_UPDATE);
    Repaint();
    TellByCommand(EN_CHANGE);
}

// In the letter case that the style asks for at this moment.
std::string Edit::Fitting(std::string added) const
{
    if (Has(ES_UPPERCASE))
        std::ranges::transform(added, added.begin(), UpperCase);
    else if (Has(ES_LOWERCASE))
        std::ranges::transform(added, added.begin(), LowerCase);
    return added;
}

std::string Edit::FirstLine(std::string added) const
{
    return IsMultiLine() ? added : added.substr(0, added.find_first_of("\r\n"));
}

LRESULT Edit::CopyText(char* buffer, size_t size) const
{
    if (!buffer || !size)
        return 0;
    size_t copied = text.Get().copy(buffer, size - 1);
    buffer[copied] = 0;
    return LRESULT(copied);
}

std::string Edit::Shown(const std::string& content) const
{
    return Has(ES_PASSWORD) ? std::string(content.size(), password) : content;
}

static const SystemClass edit("Edit", ControlProcedure<Edit>, CS_DBLCLKS, controlBytes, IDC_IBEAM);

}
