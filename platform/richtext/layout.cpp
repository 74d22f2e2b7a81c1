#include "platform/richtext/layout.h"

#include <algorithm>

#include "platform/gdi/typeface.h"
#include "platform/richtext/formats.h"

namespace Layer::Rich {

constexpr int usualTab = 720 / twipsInPixel; // half an inch
constexpr int markWidth = 5; // of a selected line end, in pixels

// The typeface of one letter after another, looked for only where the format changes.
class Typefaces {
public:
    explicit Typefaces(BYTE quality)
        : quality(quality)
    {
    }

    const Typeface& Of(const Letter& letter)
    {
        if (format != letter.format.get()) {
            format = letter.format.get();
            typeface = Typeface::For(FontOf(*format, quality));
        }
        return *typeface;
    }

private:
    BYTE quality;
    const CharFormat* format = nullptr;
    std::shared_ptr<Typeface> typeface;
};

// The left indent is a stop too, so that a first line can hang out with a number or a bullet.
static int NextTabStop(const ParaFormat& paragraph, int x)
{
    const auto own = std::ranges::upper_bound(paragraph.tabs, x, {}, Pixels);
    const int indent = Pixels(paragraph.left);
    if (own == paragraph.tabs.end())
        return x < indent ? indent : (x / usualTab + 1) * usualTab;
    return x < indent ? std::min(indent, Pixels(*own)) : Pixels(*own);
}

Layout::Layout(const Text& text, const Frame& frame)
    : frame(frame)
    , text(text)
    , lefts(text.size())
    , widths(text.size())
{
    Typefaces typefaces(frame.quality);
    for (size_t i = 0; i < text.size(); i++)
        widths[i] = typefaces.Of(text[i]).Advance(text[i].code);

    for (size_t first = 0; first < text.size();) {
        const size_t start = first, mark = MarkOf(text, first);
        const ParaFormat& paragraph = *text[mark].paragraph;
        const int right = frame.width - std::max(Pixels(paragraph.right), 0);
        while (first <= mark) {
            const int left = Pixels(paragraph.left + (first == start ? paragraph.firstLine : 0));
            const size_t end = Fill(first, paragraph, std::max(left, 0), right);
            AddLine(first, end, paragraph.alignment, right);
            first = end;
        }
    }
}

// Places letters until the line is full, and says where it ends: behind a blank, which may stick out, or in a
// word that is longer than the line.
size_t Layout::Fill(size_t first, const ParaFormat& paragraph, int left, int right)
{
    size_t wordStart = first;
    for (size_t i = first;; i++) {
        const Letter& letter = text[i];
        lefts[i] = left;
        if (letter.EndsLine())
            return i + 1;
        if (letter.code == '\t')
            widths[i] = NextTabStop(paragraph, left) - left;
        left += widths[i];
        if (letter.IsBlank())
            wordStart = i + 1;
        else if (frame.wraps && left > right && i > first)
            return wordStart > first ? wordStart : i;
    }
}

void Layout::AddLine(size_t first, size_t end, WORD alignment, int right)
{
    // The mark gives its height only to an empty line.
    const size_t shownEnd = end - (end - first > 1 && text[end - 1].EndsLine());
    Typefaces typefaces(frame.quality);
    int ascent = 0, descent = 1;
    for (size_t i = first; i < shownEnd; i++) {
        if (i > first && text[i].format == text[i - 1].format)
            continue;
        const TEXTMETRICA& metrics = typefaces.Of(text[i]).Metrics();
        const int raised = Pixels(text[i].format->offset);
        ascent = std::max(ascent, metrics.tmAscent + raised);
        descent = std::max(descent, metrics.tmDescent - raised);
    }

    // Blanks before a mark count, so that a centred line moves with each key that is typed.
    size_t last = end - 1;
    while (last > first && (text[last].IsBlank() || (text[last].EndsLine() && lefts[last] > right)))
        last--;
    const int used = lefts[last] + widths[last], room = std::max(right - used, 0);
    const int shift = alignment == PFA_CENTER ? room / 2 : alignment == PFA_RIGHT ? room : 0;
    for (size_t i = first; i < end; i++)
        lefts[i] += shift;
    widest = std::max(widest, used);
    lines.push_back({ first, end, lines.empty() ? 0 : lines.back().Bottom(), ascent, ascent + descent });
}

size_t Layout::LineOf(size_t position) const
{
    return size_t(std::ranges::upper_bound(lines, position, {}, &Line::first) - lines.begin()) - 1;
}

size_t Layout::LineAt(int y) const
{
    return size_t(std::ranges::upper_bound(lines, std::max(y, 0), {}, &Line::top) - lines.begin()) - 1;
}

size_t Layout::PositionAt(size_t line, int x) const
{
    size_t position = lines[line].first;
    while (position + 1 < lines[line].end && x >= lefts[position] + (widths[position] + 1) / 2)
        position++;
    return position;
}

void Layout::Draw(HDC dc, POINT origin, const RECT& visible, Range selection, const Colors& colors) const
{
    SetBkMode(dc, TRANSPARENT);
    SetTextAlign(dc, TA_LEFT | TA_BASELINE);
    SetBkColor(dc, colors.selectedGround);
    auto isSelected
        = [&](size_t position) { return position >= selection.first && position < selection.end; };
    for (size_t number = LineAt(visible.top - origin.y); number < lines.size(); number++) {
        const Line& line = lines[number];
        if (origin.y + line.top >= visible.bottom)
            break;
        const size_t first = std::max(selection.first, line.first), end = std::min(selection.end, line.end);
        if (first < end) {
            const int lastWidth = text[end - 1].EndsLine() ? markWidth : widths[end - 1];
            RECT band = { lefts[first], line.top, lefts[end - 1] + lastWidth, line.Bottom() };
            OffsetRect(&band, origin.x, origin.y);
            ExtTextOutA(dc, 0, 0, ETO_OPAQUE, &band, nullptr, 0, nullptr);
        }
        // The blank at which a line is broken gets no underline.
        const size_t shownEnd = line.end - text[line.end - 1].IsBlank();
        for (Range run = { line.first, line.first }; run.first < shownEnd; run.first = run.end) {
            const Letter& letter = text[run.first];
            while (run.end < shownEnd && text[run.end].LooksLike(letter)
                && isSelected(run.end) == isSelected(run.first))
                run.end++;
            SetTextColor(
                dc, isSelected(run.first) ? colors.selected : letter.format->color.value_or(colors.text));
            DrawRun(dc, origin, line, run);
        }
    }
}

void Layout::DrawRun(HDC dc, POINT origin, const Line& line, Range run) const
{
    const CharFormat& format = *text[run.first].format;
    std::string codes;
    for (size_t i = run.first; i < run.end; i++)
        codes += text[i].code;
    const LOGFONTA description = FontOf(format, frame.quality);
    const HGDIOBJ previous = SelectObject(dc, CreateFontIndirectA(&description));
    ExtTextOutA(dc, origin.x + lefts[run.first], origin.y + line.top + line.ascent - Pixels(format.offset), 0,
        nullptr, codes.data(), UINT(codes.size()), &widths[run.first]);
    DeleteObject(SelectObject(dc, previous));
}

}
