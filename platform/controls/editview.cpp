// Where an edit's text stands in its window: lines, scrolling, the caret, painting.
#include <algorithm>

#include "platform/controls/edit.h"

namespace Layer {

void Edit::FontChanged()
{
    lines.SetFont(font);
    Lay();
}

void Edit::Paint(HDC dc)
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

// The character of another line that stands above or below the caret.
size_t Edit::InLine(size_t line) const
{
    int height = lines.LineHeight();
    POINT at = PointAt(text.Caret());
    return PositionAt({ at.x, Area().top + (int(line) - int(firstLine)) * height + height / 2 }, line);
}

// The room for the text.
RECT Edit::Area() const
{
    if (given)
        return *given;
    RECT area = Client();
    area.left += 1 + leftMargin;
    area.right -= 1 + rightMargin;
    area.top += area.bottom > lines.LineHeight() ? 1 : 0;
    return area;
}

void Edit::Lay()
{
    RECT area = Area();
    bool wraps = IsMultiLine() && !Has(ES_AUTOHSCROLL);
    lines.Lay(Shown(text.Get()), IsMultiLine(), wraps ? std::max<int>(area.right - area.left, 1) : 0);
    firstLine = std::min(firstLine, lines.All().size() - 1);
    UpdateScrollBar();
}

void Edit::UpdateScrollBar() const
{
    if (!Has(WS_VSCROLL))
        return;
    SCROLLINFO info = { sizeof info, SIF_RANGE | SIF_PAGE | SIF_POS | SIF_DISABLENOSCROLL, 0,
        int(lines.All().size()) - 1, UINT(VisibleLines()), int(firstLine) };
    SetScrollInfo(window, SB_VERT, &info, TRUE);
}

void Edit::ScrollBy(int code, int position)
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

void Edit::ScrollTo(int line)
{
    int highest = std::max(int(lines.All().size()) - VisibleLines(), 0);
    firstLine = size_t(std::clamp(line, 0, highest));
    UpdateScrollBar();
    PlaceCaret();
    Repaint();
}

// The left end of a line, which alignment and scrolling move.
int Edit::LineLeft(const EditLine& line) const
{
    RECT area = Area();
    int room = area.right - area.left - lines.Width(Shown(line.start, line.end));
    int indent = Has(ES_CENTER) ? room / 2 : Has(ES_RIGHT) ? room - 1 : 0;
    return area.left + std::max(indent, 0) - shift;
}

POINT Edit::PointAt(size_t position) const
{
    size_t number = lines.LineOf(position);
    const EditLine& line = lines.All()[number];
    int along = lines.Width(Shown(line.start, position));
    return { LineLeft(line) + along, Area().top + (int(number) - int(firstLine)) * lines.LineHeight() };
}

size_t Edit::PositionAt(POINT point) const
{
    int row = (point.y - Area().top) / lines.LineHeight() + int(firstLine);
    return PositionAt(point, size_t(std::clamp(row, 0, int(lines.All().size()) - 1)));
}

size_t Edit::PositionAt(POINT point, size_t number) const
{
    const EditLine& line = lines.All()[number];
    auto ends = lines.Ends(Shown(line.start, line.end));
    int along = point.x - LineLeft(line), before = 0;
    for (size_t i = 0; i < ends.size(); i++) {
        if (along < (before + ends[i] + 1) / 2)
            return line.start + i;
        before = ends[i];
    }
    return line.end;
}

// Scrolls until the caret can be seen.
void Edit::ShowCaretPosition()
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

void Edit::PlaceCaret() const
{
    if (!HasFocus())
        return;
    POINT at = PointAt(text.Caret());
    SetCaretPos(at.x, at.y);
}

void Edit::PaintLine(HDC dc, const EditLine& line, int y, const RECT& area) const
{
    std::string shown = Shown(line.start, line.end);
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
    size_t first = showsSelection ? text.First() : line.end, last = showsSelection ? text.Last() : line.end;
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

}
