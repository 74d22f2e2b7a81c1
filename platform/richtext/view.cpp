// Where the text stands in the host's window: drawing, scrolling, the caret.
#include "platform/gdi/typeface.h"
#include "platform/richtext/formats.h"
#include "platform/richtext/services.h"

namespace Layer::Rich {

HRESULT TextServices::TxDraw(DWORD, LONG, void*, DVTARGETDEVICE*, HDC dc, HDC, const RECTL* bounds,
    const RECTL*, LPRECT update, BOOL (*)(DWORD), DWORD, LONG)
{
    if (!dc || (!bounds && !isActive))
        return E_INVALIDARG;
    RECT due = bounds ? *bounds : RECT {};
    if (!bounds)
        host.TxGetClientRect(&due);
    const RECT view = Inside(due);
    if (update)
        IntersectRect(&due, &due, update);

    const int saved = SaveDC(dc);
    TXTBACKSTYLE backStyle = TXTBACK_OPAQUE;
    host.TxGetBackStyle(&backStyle);
    if (backStyle == TXTBACK_OPAQUE) {
        SetBkColor(dc, host.TxGetSysColor(COLOR_WINDOW));
        ExtTextOutA(dc, 0, 0, ETO_OPAQUE, &due, nullptr, 0, nullptr);
    }
    if (IntersectRect(&due, &due, &view)) {
        IntersectClipRect(dc, due.left, due.top, due.right, due.bottom);
        const bool showsSelection = !hidesSelection && (hasFocus || !Is(TXTBIT_HIDESELECTION));
        LaidFor(view).Draw(dc, { view.left - scrolled.x, view.top - scrolled.y }, due,
            showsSelection ? editor.Selection() : Range {},
            { host.TxGetSysColor(COLOR_WINDOWTEXT), host.TxGetSysColor(COLOR_HIGHLIGHTTEXT),
                host.TxGetSysColor(COLOR_HIGHLIGHT) });
    }
    RestoreDC(dc, saved);
    return S_OK;
}

// The room for the text, which has no size where the margins leave none.
RECT TextServices::Inside(RECT bounds) const
{
    RECT inset = {};
    LONG selectionBar = 0;
    host.TxGetViewInset(&inset);
    host.TxGetSelectionBarWidth(&selectionBar);
    bounds.left += FromHimetric(inset.left) + FromHimetric(selectionBar);
    bounds.top += FromHimetric(inset.top);
    bounds.right = std::max(bounds.right - FromHimetric(inset.right), bounds.left);
    bounds.bottom = std::max(bounds.bottom - FromHimetric(inset.bottom), bounds.top);
    return bounds;
}

RECT TextServices::View() const
{
    RECT client = {};
    host.TxGetClientRect(&client);
    return Inside(client);
}

const Layout& TextServices::LaidFor(const RECT& view)
{
    const Frame frame = { view.right - view.left, Is(TXTBIT_MULTILINE) && Is(TXTBIT_WORDWRAP), fontQuality };
    if (!layout || layout->frame != frame)
        layout.emplace(editor.Get(), frame);
    return *layout;
}

POINT TextServices::Origin() const
{
    const RECT view = View();
    return { view.left - scrolled.x, view.top - scrolled.y };
}

// At the top of its line.
POINT TextServices::PointAt(size_t position)
{
    const Layout& laid = Laid();
    const POINT origin = Origin();
    return { origin.x + laid.LeftOf(position), origin.y + laid.Lines()[laid.LineOf(position)].top };
}

size_t TextServices::PositionAt(POINT point)
{
    const Layout& laid = Laid();
    const POINT origin = Origin();
    return laid.PositionAt(laid.LineAt(point.y - origin.y), point.x - origin.x);
}

// Not the nearest gap, but the letter under the point.
size_t TextServices::LetterAt(POINT point)
{
    const size_t position = PositionAt(point);
    const Layout& laid = Laid();
    const bool isBefore
        = point.x < PointAt(position).x && position > laid.Lines()[laid.LineOf(position)].first;
    return position - isBefore;
}

// After every change of what is to be seen.
void TextServices::Refresh()
{
    if (!isActive)
        return;
    const RECT view = View();
    const Layout& laid = LaidFor(view);
    const SIZE range = { laid.frame.wraps ? 0 : std::max(laid.Size().cx + 1 - laid.frame.width, 0),
        std::max(laid.Size().cy - (view.bottom - view.top), 0) };
    scrolled = { std::clamp(scrolled.x, 0, range.cx), std::clamp(scrolled.y, 0, range.cy) };
    TXTBACKSTYLE backStyle = TXTBACK_OPAQUE;
    host.TxGetBackStyle(&backStyle);
    host.TxInvalidateRect(nullptr, backStyle == TXTBACK_TRANSPARENT);
    PlaceCaret();
    UpdateScrollBars(range);
}

// A bar that comes or goes changes the host's size: the host calls back, and that call has set both bars.
void TextServices::UpdateScrollBars(SIZE range)
{
    DWORD styles = 0;
    host.TxGetScrollBars(&styles);
    const RECT view = View();
    for (const int bar : { SB_VERT, SB_HORZ }) {
        const bool isVertical = bar == SB_VERT;
        if (!(styles & (isVertical ? WS_VSCROLL : WS_HSCROLL)))
            continue;
        const int highest = isVertical ? range.cy : range.cx;
        if (styles & ES_DISABLENOSCROLL)
            host.TxEnableScrollBar(bar, highest > 0 ? ESB_ENABLE_BOTH : ESB_DISABLE_BOTH);
        else
            host.TxShowScrollBar(bar, highest > 0);
        if (const RECT now = View(); !EqualRect(&now, &view))
            return;
        host.TxSetScrollRange(bar, 0, highest, FALSE);
        host.TxSetScrollPos(bar, isVertical ? scrolled.y : scrolled.x, TRUE);
    }
}

// The caret is as high as what would be typed. Behind blanks that stick out of the line it stays at the edge.
void TextServices::PlaceCaret()
{
    if (!hasFocus)
        return;
    const RECT view = View();
    const Layout& laid = LaidFor(view);
    const Line& line = laid.Lines()[laid.LineOf(editor.Caret())];
    const TEXTMETRICA& metrics = Typeface::For(FontOf(*editor.Model().format, fontQuality))->Metrics();
    const POINT at = PointAt(editor.Caret());
    const int x = laid.frame.wraps ? std::min(at.x, view.right - 1) : at.x, baseline = at.y + line.ascent;
    RECT caret = { x, baseline - metrics.tmAscent, x + 1, baseline + metrics.tmDescent };
    const bool isShown = IntersectRect(&caret, &caret, &view) && editor.Selection().IsEmpty();
    host.TxCreateCaret(nullptr, 1, caret.bottom - caret.top);
    host.TxSetCaretPos(caret.left, caret.top);
    if (isShown)
        host.TxShowCaret(TRUE);
}

void TextServices::ScrollToCaret()
{
    const RECT view = View();
    const Layout& laid = LaidFor(view);
    const Line& line = laid.Lines()[laid.LineOf(editor.Caret())];
    const int x = laid.LeftOf(editor.Caret());
    scrolled.y = std::min(std::max(scrolled.y, line.Bottom() - (view.bottom - view.top)), line.top);
    scrolled.x = std::min(std::max(scrolled.x, x + 1 - laid.frame.width), x);
    Refresh();
}

void TextServices::Scroll(int bar, int code, int thumb)
{
    const RECT view = View();
    const bool isVertical = bar == SB_VERT;
    const int page = isVertical ? view.bottom - view.top : view.right - view.left;
    LONG& position = isVertical ? scrolled.y : scrolled.x;
    switch (code) {
    case SB_LINEUP:
    case SB_LINEDOWN:
        position += code == SB_LINEUP ? -scrollStep : scrollStep;
        break;
    case SB_PAGEUP:
    case SB_PAGEDOWN:
        position += code == SB_PAGEUP ? -page : page;
        break;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION:
        position = thumb;
        break;
    case SB_TOP:
        position = 0;
        break;
    case SB_BOTTOM:
        position = isVertical ? Laid().Size().cy : Laid().Size().cx;
        break;
    }
    Refresh();
}

}
