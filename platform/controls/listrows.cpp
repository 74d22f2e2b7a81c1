// How a list lies in its window: rows, columns, scrolling, painting.
#include <algorithm>

#include "platform/controls/listbox.h"
#include "platform/user/classes.h"

namespace Layer {

std::optional<LRESULT> ListBox::HandleView(UINT message, WPARAM wParam, LPARAM lParam)
{
    int index = int(wParam);
    switch (message) {
    case LB_GETTOPINDEX:
        return top;
    case LB_SETTOPINDEX:
        if (!items.Has(index))
            return LB_ERR;
        ScrollTo(index);
        return LB_OKAY;
    case LB_GETITEMRECT:
        if (!items.Has(index))
            return LB_ERR;
        *reinterpret_cast<RECT*>(lParam) = RectOf(index);
        return LB_OKAY;
    case LB_ITEMFROMPOINT: {
        bool isOutside = false;
        int found = IndexAt(PointOf(lParam), &isOutside);
        return MAKELONG(found, isOutside);
    }
    case LB_GETITEMHEIGHT:
        return HeightOf(index);
    case LB_SETITEMHEIGHT: {
        int height = std::clamp(int(LOWORD(ULONG_PTR(lParam))), 1, 255);
        if (Has(LBS_OWNERDRAWVARIABLE) && items.Has(index))
            items[index].height = height;
        else
            itemHeight = height;
        UpdateScrollBars();
        Repaint();
        return LB_OKAY;
    }
    case LB_GETHORIZONTALEXTENT:
        return extent;
    case LB_SETHORIZONTALEXTENT:
        extent = std::max(index, 0);
        UpdateScrollBars();
        return 0;
    case LB_SETCOLUMNWIDTH:
        columnWidth = std::max(index, 1);
        UpdateScrollBars();
        Repaint();
        return 0;
    case LB_SETTABSTOPS: { // in dialog units, a quarter of a letter wide
        tabStops.clear();
        int letter = LOWORD(ULONG_PTR(GetDialogBaseUnits()));
        for (int i = 0; i < index; i++)
            tabStops.push_back(reinterpret_cast<const int*>(lParam)[i] * letter / 4);
        Repaint();
        return TRUE;
    }
    }
    return {};
}

void ListBox::FontChanged()
{
    HDC dc = GetDC(window);
    TEXTMETRICA metrics = {};
    {
        Selection selected(dc, font);
        GetTextMetricsA(dc, &metrics);
    }
    ReleaseDC(window, dc);
    if (!IsOwnerDrawn())
        itemHeight = std::max<int>(metrics.tmHeight, 1);
    else if (!wasMeasured) {
        itemHeight = std::max<int>(metrics.tmHeight, 1);
        if (Has(LBS_OWNERDRAWFIXED))
            itemHeight = AskHeight(0);
        wasMeasured = true;
    }
    FitHeight();
    UpdateScrollBars();
}

int ListBox::HeightOf(int index) const
{
    return Has(LBS_OWNERDRAWVARIABLE) && items.Has(index) ? items[index].height : itemHeight;
}

int ListBox::RowsInView() const
{
    int height = Client().bottom, rows = 0;
    if (!Has(LBS_OWNERDRAWVARIABLE))
        return std::max(height / itemHeight, 1);
    for (int i = top; i < items.Count() && height >= HeightOf(i); i++, rows++)
        height -= HeightOf(i);
    return std::max(rows, 1);
}

RECT ListBox::RectOf(int index) const
{
    RECT client = Client();
    if (Has(LBS_MULTICOLUMN)) {
        int rows = RowsInView(), column = index / rows - top / rows, row = index % rows;
        return { column * columnWidth, row * itemHeight, (column + 1) * columnWidth, (row + 1) * itemHeight };
    }
    int y = 0;
    if (Has(LBS_OWNERDRAWVARIABLE)) {
        for (int i = top; i < index; i++)
            y += HeightOf(i);
        for (int i = index; i < top; i++)
            y -= HeightOf(i);
    } else {
        y = (index - top) * itemHeight;
    }
    return { -scrolled, y, std::max<LONG>(client.right, extent - scrolled), y + HeightOf(index) };
}

// The nearest item; outside means that the point is not on the list or on none of its items.
int ListBox::IndexAt(POINT point, bool* isOutside) const
{
    RECT client = Client();
    bool isIn = PtInRect(&client, point);
    int index = top;
    if (Has(LBS_MULTICOLUMN)) {
        int rows = RowsInView(), row = std::clamp(int(point.y) / itemHeight, 0, rows - 1);
        index = (top / rows + int(point.x) / columnWidth) * rows + row;
    } else if (point.y < 0) {
        index = top - 1;
    } else {
        while (index < items.Count() && RectOf(index).bottom <= point.y)
            index++;
    }
    if (isOutside)
        *isOutside = !isIn || !items.Has(index);
    return std::clamp(index, 0, std::max(items.Count() - 1, 0));
}

void ListBox::ShowItem(int index)
{
    if (index < top)
        return ScrollTo(index);
    if (Has(LBS_MULTICOLUMN)) {
        while (RectOf(index).right > Client().right && top < index && RectOf(index).left > 0)
            ScrollTo(top + RowsInView());
        return;
    }
    while (top < index && RectOf(index).bottom > Client().bottom) {
        int before = top;
        ScrollTo(top + 1);
        if (top == before)
            return;
    }
}

void ListBox::ScrollTo(int index)
{
    int rows = RowsInView(), last = std::max(items.Count() - 1, 0);
    if (Has(LBS_MULTICOLUMN)) {
        index = std::clamp(index, 0, last) / rows * rows;
    } else if (Has(LBS_OWNERDRAWVARIABLE)) {
        int room = Client().bottom, lowest = items.Count();
        while (lowest > 0 && (room -= HeightOf(lowest - 1)) >= 0)
            lowest--;
        index = std::clamp(index, 0, std::min(lowest, last));
    } else {
        index = std::clamp(index, 0, std::max(items.Count() - rows, 0));
    }
    if (index == top)
        return;
    top = index;
    UpdateScrollBars();
    Repaint();
}

// Where a scroll code leads from a position.
static std::optional<int> Target(int code, int from, int page, int last, int thumb)
{
    switch (code) {
    case SB_LINEUP:
        return from - 1;
    case SB_LINEDOWN:
        return from + 1;
    case SB_PAGEUP:
        return from - page;
    case SB_PAGEDOWN:
        return from + page;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION:
        return thumb;
    case SB_TOP:
        return 0;
    case SB_BOTTOM:
        return last;
    }
    return {};
}

void ListBox::ScrollBy(int code, int position)
{
    int step = Has(LBS_MULTICOLUMN) ? RowsInView() : 1;
    int page = Has(LBS_MULTICOLUMN) ? std::max<int>(Client().right / columnWidth, 1) : RowsInView();
    if (auto target = Target(code, top / step, page, items.Count(), position))
        ScrollTo(*target * step);
}

void ListBox::ScrollAcross(int code, int position)
{
    constexpr int line = 8;
    int width = Client().right;
    if (auto target = Target(code, scrolled / line, width / line, extent / line, position / line))
        scrolled = std::clamp(*target * line, 0, std::max(extent - width, 0));
    UpdateScrollBars();
    Repaint();
}

void ListBox::UpdateScrollBars()
{
    UINT always = Has(LBS_DISABLENOSCROLL) ? SIF_DISABLENOSCROLL : 0;
    SCROLLINFO info = { sizeof info, SIF_RANGE | SIF_PAGE | SIF_POS | always };
    if (Has(LBS_MULTICOLUMN)) {
        int rows = RowsInView();
        info.nMax = std::max((items.Count() + rows - 1) / rows - 1, 0);
        info.nPage = UINT(std::max<int>(Client().right / columnWidth, 1));
        info.nPos = top / rows;
        if (hasHorizontalBar)
            SetScrollInfo(window, SB_HORZ, &info, TRUE);
        return;
    }
    if (hasVerticalBar) {
        info.nMax = std::max(items.Count() - 1, 0);
        info.nPage = UINT(RowsInView());
        info.nPos = top;
        SetScrollInfo(window, SB_VERT, &info, TRUE);
    }
    if (hasHorizontalBar) {
        info.nMax = std::max(extent - 1, 0);
        info.nPage = UINT(std::max<int>(Client().right, 1));
        info.nPos = scrolled;
        SetScrollInfo(window, SB_HORZ, &info, TRUE);
    }
}

// Shows whole items only, unless the style says otherwise.
void ListBox::FitHeight()
{
    if (Style() & (LBS_NOINTEGRALHEIGHT | LBS_OWNERDRAWVARIABLE))
        return;
    RECT frame;
    GetWindowRect(window, &frame);
    int rest = Client().bottom % itemHeight;
    if (rest && Client().bottom > itemHeight)
        SetWindowPos(window, nullptr, 0, 0, frame.right - frame.left, frame.bottom - frame.top - rest,
            SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void ListBox::Paint(HDC dc)
{
    HBRUSH back = AskColors(dc, WM_CTLCOLORLISTBOX);
    RECT client = Client();
    int index = top;
    for (; index < items.Count(); index++) {
        RECT rect = RectOf(index);
        if (Has(LBS_MULTICOLUMN) ? rect.left >= client.right : rect.top >= client.bottom)
            break;
        PaintItem(dc, index, back);
    }
    if (Has(LBS_MULTICOLUMN)) {
        int rows = RowsInView(), used = index - top;
        RECT below = { used / rows * columnWidth, used % rows * itemHeight, (used / rows + 1) * columnWidth,
            client.bottom };
        RECT right = { below.right, 0, client.right, client.bottom };
        RECT under = { 0, rows * itemHeight, client.right, client.bottom };
        for (const RECT& rest : { below, right, under })
            FillRect(dc, &rest, back);
        return;
    }
    RECT rest = { 0, items.Count() > top ? RectOf(index - 1).bottom : 0, client.right, client.bottom };
    FillRect(dc, &rest, back);
}

void ListBox::PaintItem(HDC dc, int index, HBRUSH back)
{
    const ListItem& item = items[index];
    RECT rect = RectOf(index);
    bool isSelected = HasManySelected() ? item.isSelected : index == current;
    bool isFocused = HasFocus() && index == caret;
    if (IsOwnerDrawn()) {
        UINT id = UINT(GetDlgCtrlID(window)),
             state = (isSelected ? ODS_SELECTED : 0u) | (isFocused ? ODS_FOCUS : 0u)
            | (IsWindowEnabled(window) ? 0u : ODS_DISABLED);
        FillRect(dc, &rect, back);
        int saved = SaveDC(dc);
        DRAWITEMSTRUCT drawn
            = { ODT_LISTBOX, id, UINT(index), ODA_DRAWENTIRE, state, window, dc, rect, item.data };
        TellParent(WM_DRAWITEM, id, reinterpret_cast<LPARAM>(&drawn));
        RestoreDC(dc, saved);
        return;
    }
    COLORREF ink = GetTextColor(dc);
    FillRect(dc, &rect, isSelected ? GetSysColorBrush(COLOR_HIGHLIGHT) : back);
    if (isSelected)
        SetTextColor(dc, GetSysColor(COLOR_HIGHLIGHTTEXT));
    else if (!IsWindowEnabled(window))
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    int mode = SetBkMode(dc, TRANSPARENT);
    PaintText(dc, item.text, rect);
    SetBkMode(dc, mode);
    SetTextColor(dc, ink);
    if (isFocused)
        DrawFocusRect(dc, &rect);
}

void ListBox::PaintText(HDC dc, const std::string& text, const RECT& rect) const
{
    constexpr int indent = 2;
    int x = rect.left + indent;
    size_t stop = 0, start = 0;
    while (true) {
        size_t end = Has(LBS_USETABSTOPS) ? std::min(text.find('\t', start), text.size()) : text.size();
        ExtTextOutA(dc, x, rect.top, ETO_CLIPPED, &rect, &text[start], UINT(end - start), nullptr);
        if (end == text.size())
            return;
        SIZE size = {};
        GetTextExtentPoint32A(dc, &text[start], int(end - start), &size);
        x += size.cx;
        // The next stop to the right; without stops of its own the list has one every eight letters.
        while (stop < tabStops.size() && rect.left + indent + tabStops[stop] <= x)
            stop++;
        TEXTMETRICA metrics = {};
        GetTextMetricsA(dc, &metrics);
        int step = std::max<int>(8 * metrics.tmAveCharWidth, 1), along = x - rect.left - indent;
        x = rect.left + indent + (stop < tabStops.size() ? tabStops[stop] : (along / step + 1) * step);
        start = end + 1;
    }
}

static const SystemClass listBox("ListBox", ControlProcedure<ListBox>, CS_DBLCLKS, controlBytes);

}
