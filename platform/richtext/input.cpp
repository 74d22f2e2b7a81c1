// What the user does with keys and the mouse.
#include <utility>

#include "platform/controls/control.h"
#include "platform/richtext/services.h"

namespace Layer::Rich {

// Scrolls on while the mouse rests outside. Its number has to differ from those of the host's own timers.
constexpr UINT dragTimer = 0x71C4, dragInterval = 100;

TextServices::Answer TextServices::HandleInput(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        SetFocused(message == WM_SETFOCUS);
        return 0;
    case WM_KEYDOWN:
        PressKey(int(wParam));
        return 0;
    case WM_CHAR:
        Type(char(wParam));
        return 0;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        PressButton(PointOf(lParam), wParam, message == WM_LBUTTONDBLCLK);
        return 0;
    case WM_MOUSEMOVE:
        DragTo(PointOf(lParam));
        return 0;
    case WM_TIMER:
        if (wParam != dragTimer || !drag)
            return {};
        DragTo(drag->point);
        return 0;
    case WM_LBUTTONUP:
    case WM_CAPTURECHANGED:
        EndDrag();
        return 0;
    case WM_MOUSEWHEEL:
        scrolled.y -= SHORT(HIWORD(wParam)) * wheelLines * scrollStep / WHEEL_DELTA;
        Refresh();
        return 0;
    case WM_VSCROLL:
    case WM_HSCROLL:
        Scroll(message == WM_VSCROLL ? SB_VERT : SB_HORZ, LOWORD(wParam), HIWORD(wParam));
        return 0;
    }
    return {};
}

void TextServices::SetFocused(bool isFocused)
{
    if (std::exchange(hasFocus, isFocused) && !isFocused)
        host.TxShowCaret(FALSE);
    Refresh();
    host.TxNotify(isFocused ? EN_SETFOCUS : EN_KILLFOCUS, nullptr);
}

void TextServices::PressKey(int key)
{
    const bool hasControl = GetKeyState(VK_CONTROL) < 0, hasShift = GetKeyState(VK_SHIFT) < 0;
    const size_t caret = editor.Caret();
    if (key == VK_DELETE && hasShift)
        Handle(WM_CUT, 0, 0);
    else if (key == VK_DELETE)
        Erase(hasControl ? WordAfter(editor.Get(), caret) : caret + 1);
    else if (key == VK_BACK && hasControl)
        Erase(WordBefore(editor.Get(), caret));
    else if (key == VK_INSERT && hasControl)
        Copy();
    else if (key == VK_INSERT && hasShift)
        Paste();
    else if (key >= VK_PRIOR && key <= VK_DOWN)
        MoveCaret(key, hasControl, hasShift);
}

void TextServices::MoveCaret(int key, bool hasControl, bool hasShift)
{
    const Text& text = editor.Get();
    const size_t caret = editor.Caret();
    const Range selection = editor.Selection();
    const bool leavesSelection = !selection.IsEmpty() && !hasShift && !hasControl;
    const Layout& laid = Laid();
    const Line& line = laid.Lines()[laid.LineOf(caret)];
    const int x = column.value_or(laid.LeftOf(caret));
    std::optional<int> y;
    size_t target = caret;
    switch (key) {
    case VK_LEFT:
        target = leavesSelection ? selection.first
            : hasControl         ? WordBefore(text, caret)
                                 : caret - (caret > 0);
        break;
    case VK_RIGHT:
        target = leavesSelection ? selection.end : hasControl ? WordAfter(text, caret) : caret + 1;
        break;
    case VK_HOME:
        target = hasControl ? 0 : line.first;
        break;
    case VK_END:
        target = hasControl ? editor.Length() : line.end - 1;
        break;
    case VK_UP:
    case VK_DOWN:
        y = key == VK_UP ? line.top - 1 : line.Bottom();
        break;
    case VK_PRIOR:
    case VK_NEXT: {
        const RECT view = View();
        const int page = (view.bottom - view.top) * (key == VK_PRIOR ? -1 : 1);
        y = line.top + line.height / 2 + page;
        scrolled.y += page;
        break;
    }
    }
    if (y)
        target = laid.PositionAt(laid.LineAt(*y), x);
    Select(hasShift ? editor.Anchor() : target, target);
    if (y)
        column = x;
}

void TextServices::Type(char code)
{
    enum : char {
        all = 1,
        copy = 3,
        backspace = 8,
        paste = 22,
        cut = 24,
        redo = 25,
        undo = 26,
        erased = 127
    };
    switch (code) {
    case all:
        return Select(0, editor.Length());
    case copy:
        return Copy();
    case paste:
        return Paste();
    case cut:
        Handle(WM_CUT, 0, 0);
        return;
    case undo:
    case redo:
        Undo(code == undo ? &Editor::Undo : &Editor::Redo);
        return;
    case backspace:
        if (GetKeyState(VK_CONTROL) >= 0) // with Ctrl, PressKey has erased a word already
            Erase(editor.Caret() - (editor.Caret() > 0));
        return;
    case erased:
    case lineBreak:
        return;
    case paragraphMark:
        code = GetKeyState(VK_SHIFT) < 0 ? lineBreak : paragraphMark;
        break;
    }
    if (Text typed = FromPlain({ &code, 1 }, editor.Model()); !typed.empty())
        Insert(std::move(typed), code != paragraphMark);
}

// Erases the selection, or without one what lies between the caret and reach.
void TextServices::Erase(size_t reach)
{
    if (editor.Selection().IsEmpty() && !Is(TXTBIT_READONLY))
        editor.Select(reach, editor.Caret());
    Insert({});
}

// What the user types, pastes or erases. It must fit the host's limit.
void TextServices::Insert(Text piece, bool isTyped)
{
    if (Is(TXTBIT_READONLY))
        return;
    const Range selection = editor.Selection();
    const bool onlyErases = piece.empty();
    if (!Is(TXTBIT_MULTILINE))
        piece.erase(std::ranges::find_if(piece, &Letter::EndsLine), piece.end());
    DWORD limit = mostLetters;
    host.TxGetMaxLength(&limit);
    const size_t kept = editor.Length() - (selection.end - selection.first);
    const size_t room = std::max(std::min<size_t>(limit, mostLetters), kept) - kept;
    if (piece.size() > room) {
        piece.resize(room);
        MessageBeep(0);
        host.TxNotify(EN_MAXTEXT, nullptr);
    }
    if (piece.empty() && (!onlyErases || selection.IsEmpty()))
        return;
    editor.ReplaceSelection(piece, isTyped);
    Edited();
    ScrollToCaret();
}

bool TextServices::Undo(bool (Editor::*step)())
{
    if (Is(TXTBIT_READONLY) || !(editor.*step)())
        return false;
    Edited();
    ScrollToCaret();
    return true;
}

// A read-only text doesn't take the focus; its host may.
void TextServices::PressButton(POINT point, WPARAM keys, bool isDouble)
{
    if (!hasFocus && !Is(TXTBIT_READONLY))
        host.TxSetFocus();
    if (!hasFocus)
        return;
    host.TxSetCapture(TRUE);
    host.TxSetTimer(dragTimer, dragInterval);
    const size_t position = keys & MK_SHIFT ? editor.Anchor() : PositionAt(point);
    drag = { isDouble ? WordAt(editor.Get(), LetterAt(point)) : Range { position, position }, isDouble };
    DragTo(point);
}

void TextServices::DragTo(POINT point)
{
    if (!drag)
        return;
    drag->point = point;
    const Text& text = editor.Get();
    const size_t position = PositionAt(point);
    Range start = drag->start, reached = { position, position };
    bool isByWords = drag->isByWords;
    if (!isByWords && Is(TXTBIT_AUTOWORDSEL)) { // once the drag has left the word where it began
        const Range word = WordAt(text, std::min(start.first, editor.Length()));
        isByWords = position < word.first || position > word.end;
        start = isByWords ? word : start;
    }
    if (isByWords)
        reached = WordAt(text, LetterAt(point));
    if (reached.first < start.first)
        Select(start.end, reached.first);
    else
        Select(start.first, std::max(reached.end, start.end));
}

void TextServices::EndDrag()
{
    if (!std::exchange(drag, {}))
        return;
    host.TxKillTimer(dragTimer);
    host.TxSetCapture(FALSE);
}

}
