// Fields in which texts are typed, of one line or of many.
#include <algorithm>
#include <cstring>

#include "platform/base/codepage.h"
#include "platform/controls/clipboard.h"
#include "platform/controls/control.h"
#include "platform/controls/editlines.h"
#include "platform/controls/edittext.h"
#include "platform/user/classes.h"

namespace Layer {

class Edit : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message >= WM_KEYFIRST && message <= WM_KEYLAST)
            return HandleKey(message, int(wParam));
        if (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST)
            return HandleMouse(message, wParam, PointOf(lParam));
        if (message >= EM_GETSEL && message <= EM_CHARFROMPOS)
            return HandleOwn(message, wParam, lParam);
        return HandleWindow(message, wParam, lParam);
    }

    void FontChanged() override
    {
        lines.SetFont(font);
        Lay();
    }

    void Paint(HDC dc) override
    {
        bool isPassive = Has(ES_READONLY) || !IsWindowEnabled(window);
        HBRUSH back = AskColors(dc, isPassive ? WM_CTLCOLORSTATIC : WM_CTLCOLOREDIT);
        RECT client = Client();
        FillRect(dc, &client, back);
        if (!IsWindowEnabled(window))
            SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
        const RECT area = Area();
        for (size_t i = firstLine; i < lines.All().size(); i++) {
            int y = area.top + int(i - firstLine) * lines.LineHeight();
            if (y >= area.bottom)
                break;
            PaintLine(dc, lines.All()[i], y, area);
        }
    }

private:
    std::optional<LRESULT> HandleWindow(UINT message, WPARAM wParam, LPARAM lParam)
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
            Notify(EN_SETFOCUS);
            return 0;
        case WM_KILLFOCUS:
            DestroyCaret();
            Repaint();
            Notify(EN_KILLFOCUS);
            return 0;
        case WM_GETDLGCODE:
            return DLGC_HASSETSEL | DLGC_WANTCHARS | DLGC_WANTARROWS | (IsMultiLine() ? DLGC_WANTALLKEYS : 0);
        case WM_CUT:
        case WM_COPY:
            Copy(message == WM_CUT);
            return 0;
        case WM_PASTE:
            Insert(FirstLine(ClipboardText()));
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

    std::optional<LRESULT> HandleOwn(UINT message, WPARAM wParam, LPARAM lParam)
    {
        switch (message) {
        case EM_GETSEL:
            if (wParam)
                *reinterpret_cast<DWORD*>(wParam) = DWORD(text.First());
            if (lParam)
                *reinterpret_cast<DWORD*>(lParam) = DWORD(text.Last());
            return MAKELONG(int(text.First()), int(text.Last()));
        case EM_SETSEL: // from -1: nothing, where the caret is; to -1: the end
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

    std::optional<LRESULT> HandleLines(UINT message, WPARAM wParam, LPARAM lParam)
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
            size_t copied
                = text.Get().copy(buffer, std::min<size_t>(size, line.end - line.start), line.start);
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

    std::optional<LRESULT> HandleKey(UINT message, int key)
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
                text.Select(
                    text.Caret(), hasControl ? text.WordAfter(text.Caret()) : text.Next(text.Caret()));
            if (hasShift)
                Copy(true);
            else if (text.First() != text.Last())
                Insert("");
        } else if (key == VK_INSERT && hasControl) {
            Copy(false);
        } else if (key == VK_INSERT && hasShift) {
            Insert(FirstLine(ClipboardText()));
        } else if (auto target = TargetOf(key, hasControl)) {
            bool hadSelection = text.First() != text.Last() && !hasShift && !hasControl;
            if (hadSelection && (key == VK_LEFT || key == VK_RIGHT)) // to that end of it
                target = key == VK_LEFT ? text.First() : text.Last();
            text.Select(hasShift ? text.Anchor() : *target, *target);
            ShowCaretPosition();
            Repaint();
        }
        return 0;
    }

    // Where a key takes the caret.
    std::optional<size_t> TargetOf(int key, bool hasControl) const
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

    // The character of another line that stands above or below the caret.
    size_t InLine(size_t line) const
    {
        int height = lines.LineHeight();
        POINT at = PointAt(text.Caret());
        return PositionAt({ at.x, Area().top + (int(line) - int(firstLine)) * height + height / 2 }, line);
    }

    std::optional<LRESULT> HandleMouse(UINT message, WPARAM wParam, POINT point)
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
            size_t position = PositionAt(point), end = text.WordAfter(position);
            text.Select(text.WordBefore(std::min(position + 1, text.Get().size())), end);
            break;
        }
        case WM_MOUSEWHEEL:
            if (!IsMultiLine())
                return {};
            ScrollTo(int(firstLine) - SHORT(HIWORD(wParam)) * 3 / WHEEL_DELTA);
            return 0;
        default:
            return {};
        }
        ShowCaretPosition();
        Repaint();
        return 0;
    }

    void Type(char character)
    {
        enum : char { copy = 3, backspace = 8, enter = 13, paste = 22, cut = 24, undo = 26 };
        switch (character) {
        case copy:
            return Copy(false);
        case cut:
            return Copy(true);
        case paste:
            return Insert(FirstLine(ClipboardText()));
        case undo:
            Undo();
            return;
        case backspace:
            if (text.First() == text.Last())
                text.Select(text.Previous(text.Caret()), text.Caret());
            if (text.First() != text.Last())
                Insert("");
            return;
        case enter:
            if (IsMultiLine())
                Insert("\r\n");
            return;
        }
        bool isText = uint8_t(character) >= ' ' || (character == '\t' && IsMultiLine());
        bool isAllowed = !Has(ES_NUMBER) || (character >= '0' && character <= '9');
        if (isText && isAllowed)
            Insert(std::string(1, character));
        else if (isText)
            MessageBeep(0);
    }

    // What the user does. It must fit: into the limit, and into the field if that doesn't scroll.
    void Insert(std::string added)
    {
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
            Notify(EN_MAXTEXT);
            if (added.empty() || (!IsMultiLine() && !Has(ES_AUTOHSCROLL)))
                return;
        }
        Replace(added);
    }

    void Replace(const std::string& added)
    {
        text.ReplaceSelection(added);
        isModified = true;
        Changed();
    }

    LRESULT Undo()
    {
        if (!text.Undo())
            return FALSE;
        isModified = true;
        Changed();
        return TRUE;
    }

    void Copy(bool cuts)
    {
        if (text.First() == text.Last() || Has(ES_PASSWORD))
            return;
        SetClipboardText(text.Selected());
        if (cuts)
            Insert("");
    }

    void Changed()
    {
        Lay();
        ShowCaretPosition();
        Notify(EN_UPDATE);
        Repaint();
        Notify(EN_CHANGE);
    }

    // In the letter case that the style asks for at this moment.
    std::string Fitting(std::string added) const
    {
        if (Has(ES_UPPERCASE))
            std::ranges::transform(added, added.begin(), UpperCase);
        else if (Has(ES_LOWERCASE))
            std::ranges::transform(added, added.begin(), LowerCase);
        return added;
    }

    std::string FirstLine(std::string added) const
    {
        return IsMultiLine() ? added : added.substr(0, added.find_first_of("\r\n"));
    }

    LRESULT CopyText(char* buffer, size_t size) const
    {
        if (!buffer || !size)
            return 0;
        size_t copied = text.Get().copy(buffer, size - 1);
        buffer[copied] = 0;
        return LRESULT(copied);
    }

    bool IsMultiLine() const { return Has(ES_MULTILINE); }
    std::string Shown(const std::string& content) const
    {
        return Has(ES_PASSWORD) ? std::string(content.size(), password) : content;
    }

    // The room for the text.
    RECT Area() const
    {
        if (given)
            return *given;
        RECT area = Client();
        area.left += 1 + leftMargin;
        area.right -= 1 + rightMargin;
        area.top += area.bottom > lines.LineHeight() ? 1 : 0;
        return area;
    }

    int VisibleLines() const { return std::max<int>((Area().bottom - Area().top) / lines.LineHeight(), 1); }

    void Lay()
    {
        RECT area = Area();
        bool wraps = IsMultiLine() && !Has(ES_AUTOHSCROLL);
        lines.Lay(Shown(text.Get()), IsMultiLine(), wraps ? std::max<int>(area.right - area.left, 1) : 0);
        firstLine = std::min(firstLine, lines.All().size() - 1);
        UpdateScrollBar();
    }

    void UpdateScrollBar() const
    {
        if (!Has(WS_VSCROLL))
            return;
        SCROLLINFO info = { sizeof info, SIF_RANGE | SIF_PAGE | SIF_POS | SIF_DISABLENOSCROLL, 0,
            int(lines.All().size()) - 1, UINT(VisibleLines()), int(firstLine) };
        SetScrollInfo(window, SB_VERT, &info, TRUE);
    }

    void ScrollBy(int code, int position)
    {
        int first = int(firstLine), page = VisibleLines();
        switch (code) {
        case SB_LINEUP:
            return ScrollTo(first - 1);
        case SB_LINEDOWN:
            return ScrollTo(first + 1);
        case SB_PAGEUP:
            return ScrollTo(first - page);
        case SB_PAGEDOWN:
            return ScrollTo(first + page);
        case SB_THUMBTRACK:
        case SB_THUMBPOSITION:
            return ScrollTo(position);
        case SB_TOP:
            return ScrollTo(0);
        case SB_BOTTOM:
            return ScrollTo(int(lines.All().size()));
        }
    }

    void ScrollTo(int line)
    {
        int highest = std::max(int(lines.All().size()) - VisibleLines(), 0);
        firstLine = size_t(std::clamp(line, 0, highest));
        UpdateScrollBar();
        PlaceCaret();
        Repaint();
    }

    // The left end of a line, which alignment and scrolling move.
    int LineLeft(const EditLine& line) const
    {
        RECT area = Area();
        int room = area.right - area.left
            - lines.Width(Shown(text.Get()).substr(line.start, line.end - line.start));
        int indent = Has(ES_CENTER) ? room / 2 : Has(ES_RIGHT) ? room - 1 : 0;
        return area.left + std::max(indent, 0) - shift;
    }

    POINT PointAt(size_t position) const
    {
        size_t number = lines.LineOf(position);
        const EditLine& line = lines.All()[number];
        int along = lines.Width(Shown(text.Get()).substr(line.start, position - line.start));
        return { LineLeft(line) + along, Area().top + (int(number) - int(firstLine)) * lines.LineHeight() };
    }

    size_t PositionAt(POINT point) const
    {
        int row = (point.y - Area().top) / lines.LineHeight() + int(firstLine);
        return PositionAt(point, size_t(std::clamp(row, 0, int(lines.All().size()) - 1)));
    }

    size_t PositionAt(POINT point, size_t number) const
    {
        const EditLine& line = lines.All()[number];
        auto ends = lines.Ends(Shown(text.Get()).substr(line.start, line.end - line.start));
        int along = point.x - LineLeft(line), before = 0;
        for (size_t i = 0; i < ends.size(); i++) {
            if (along < (before + ends[i] + 1) / 2)
                return line.start + i;
            before = ends[i];
        }
        return line.end;
    }

    // Scrolls until the caret can be seen.
    void ShowCaretPosition()
    {
        RECT area = Area();
        size_t line = lines.LineOf(text.Caret());
        if (line < firstLine)
            firstLine = line;
        else if (line >= firstLine + size_t(VisibleLines()))
            firstLine = line + 1 - size_t(VisibleLines());
        UpdateScrollBar();
        int x = PointAt(text.Caret()).x, width = area.right - area.left;
        if (Has(ES_AUTOHSCROLL) && x < area.left)
            shift = std::max(shift - (area.left - x) - width / 4, 0);
        else if (Has(ES_AUTOHSCROLL) && x >= area.right)
            shift += x - area.right + 1;
        PlaceCaret();
    }

    void PlaceCaret() const
    {
        if (!HasFocus())
            return;
        POINT at = PointAt(text.Caret());
        SetCaretPos(at.x, at.y);
    }

    void PaintLine(HDC dc, const EditLine& line, int y, const RECT& area) const
    {
        std::string shown = Shown(text.Get()).substr(line.start, line.end - line.start);
        auto ends = lines.Ends(shown);
        int left = LineLeft(line);
        auto paint = [&](size_t from, size_t to) {
            from = std::clamp(from, line.start, line.end) - line.start;
            to = std::clamp(to, line.start, line.end) - line.start;
            if (from >= to)
                return;
            int x = from ? ends[from - 1] : 0;
            std::vector<INT> widths;
            for (size_t i = from; i < to; i++)
                widths.push_back(ends[i] - (i ? ends[i - 1] : 0));
            ExtTextOutA(dc, left + x, y, ETO_CLIPPED, &area, &shown[from], UINT(to - from), widths.data());
        };
        bool showsSelection = HasFocus() || Has(ES_NOHIDESEL);
        size_t first = showsSelection ? text.First() : line.end,
               last = showsSelection ? text.Last() : line.end;
        paint(line.start, first);
        paint(last, line.end);
        COLORREF ink = SetTextColor(dc, GetSysColor(COLOR_HIGHLIGHTTEXT));
        COLORREF back = SetBkColor(dc, GetSysColor(COLOR_HIGHLIGHT));
        int mode = SetBkMode(dc, OPAQUE);
        paint(first, last);
        SetTextColor(dc, ink);
        SetBkColor(dc, back);
        SetBkMode(dc, mode);
    }

    static constexpr size_t mostText = 0x7FFFFFFE;

    EditText text;
    EditLines lines;
    size_t limit = 32767, firstLine = 0;
    int shift = 0; // pixels that are scrolled out to the left
    int leftMargin = 0, rightMargin = 0;
    std::optional<RECT> given; // by EM_SETRECT
    char password = '*';
    bool isModified = false;
};

static const SystemClass edit("Edit", ControlProcedure<Edit>, CS_DBLCLKS, controlBytes, IDC_IBEAM);

}
