// Texts laid out in a rectangle.
#include <algorithm>
#include <cstring>
#include <string>
#include <vector>
#include <winuser.h>

#include "platform/gdi/typeface.h"

namespace Layer {

struct LaidLine {
    std::string text;
    std::vector<INT> widths; // of each character; a tab reaches to the next stop
    int width = 0;
    int marked = -1; // the underlined character, which stands for a key
};

class TextLayout {
public:
    TextLayout(const Typeface& typeface, UINT format, int available)
        : typeface(typeface)
        , format(format)
        , available(available)
    {
    }

    std::vector<LaidLine> Lines(std::string_view text) const
    {
        std::vector<LaidLine> lines;
        if (format & DT_SINGLELINE) {
            lines.push_back(Lay(text));
        } else {
            while (!text.empty()) {
                size_t end = LineEnd(text);
                lines.push_back(Lay(text.substr(0, end)));
                text.remove_prefix(SkipBreak(text, end));
            }
        }
        if (format & DT_END_ELLIPSIS && !lines.empty())
            Shorten(lines.back());
        return lines;
    }

private:
    static bool IsBreak(char character) { return character == '\n' || character == '\r'; }

    // A line ends at a break, or where the next word would pass the edge.
    size_t LineEnd(std::string_view text) const
    {
        size_t end = std::min(text.find_first_of("\r\n"), text.size());
        if (!(format & DT_WORDBREAK))
            return end;
        size_t lastBlank = 0; // none yet; one that begins the line doesn't count
        int width = 0;
        for (size_t i = 0; i < end; i++) {
            if (text[i] == ' ')
                lastBlank = i;
            width += WidthAt(text[i], width);
            if (width <= available || text[i] == ' ') // blanks may pass the edge
                continue;
            if (lastBlank)
                return lastBlank;
            if (format & DT_EDITCONTROL)
                return std::max<size_t>(i, 1);
            return std::min(text.find(' ', i), end); // a word wider than the line stays whole
        }
        return end;
    }

    // Where the next line begins: after one line break, or after the blanks of a soft one.
    static size_t SkipBreak(std::string_view text, size_t end)
    {
        if (end < text.size() && IsBreak(text[end]))
            return end + (text.substr(end, 2) == "\r\n" ? 2 : 1);
        return std::min(text.find_first_not_of(' ', end), text.size());
    }

    int WidthAt(char character, int position) const
    {
        if (character != '\t' || !(format & DT_EXPANDTABS))
            return typeface.Advance(character);
        int stop = 8 * typeface.Metrics().tmAveCharWidth;
        return stop - position % stop;
    }

    LaidLine Lay(std::string_view text) const
    {
        LaidLine line;
        for (size_t i = 0; i < text.size(); i++) {
            if (text[i] == '&' && !(format & DT_NOPREFIX) && i + 1 < text.size()) {
                i++;
                if (text[i] != '&')
                    line.marked = int(line.text.size());
            }
            line.text += text[i];
            line.widths.push_back(WidthAt(text[i], line.width));
            line.width += line.widths.back();
        }
        return line;
    }

    void Shorten(LaidLine& line) const
    {
        if (line.width <= available)
            return;
        int dots = 3 * typeface.Advance('.');
        while (!line.text.empty() && line.width + dots > available) {
            line.width -= line.widths.back();
            line.widths.pop_back();
            line.text.pop_back();
        }
        line.text += "...";
        line.widths.insert(line.widths.end(), 3, typeface.Advance('.'));
        line.width += dots;
    }

    const Typeface& typeface;
    UINT format;
    int available;
};

// How far a line or the whole text moves from the left or upper edge.
static int Shift(UINT format, UINT centre, UINT end, int available, int size)
{
    return format & end ? available - size : format & centre ? (available - size) / 2 : 0;
}

static void MarkKey(HDC dc, const LaidLine& line, int x, int baseline)
{
    int left = x;
    for (int i = 0; i < line.marked; i++)
        left += line.widths[size_t(i)];
    RECT bar = { left, baseline + 1, left + line.widths[size_t(line.marked)], baseline + 2 };
    HBRUSH brush = CreateSolidBrush(GetTextColor(dc));
    FillRect(dc, &bar, brush);
    DeleteObject(brush);
}

}

using namespace Layer;

// Answers how far below the rectangle's top the text ends.
int DrawTextA(HDC dc, LPCSTR text, int length, RECT* rect, UINT format)
{
    std::shared_ptr<Typeface> typeface;
    {
        LockedContext context(dc);
        if (!context || !text || !rect)
            return 0;
        typeface = context->state.font->typeface;
    }
    std::string_view whole(text, length < 0 ? strlen(text) : size_t(length));
    auto lines = TextLayout(*typeface, format, rect->right - rect->left).Lines(whole);
    const TEXTMETRICA& metrics = typeface->Metrics();
    int lineHeight = metrics.tmHeight + (format & DT_EXTERNALLEADING ? metrics.tmExternalLeading : 0);
    int height = lineHeight * int(lines.size());
    if (format & DT_CALCRECT) {
        int width = 0;
        for (const LaidLine& line : lines)
            width = std::max(width, line.width);
        rect->right = rect->left + width;
        rect->bottom = rect->top + height;
        return height;
    }
    int y = rect->top;
    if (format & DT_SINGLELINE)
        y += Shift(format, DT_VCENTER, DT_BOTTOM, rect->bottom - rect->top, height);
    UINT align = SetTextAlign(dc, TA_LEFT | TA_TOP);
    for (const LaidLine& line : lines) {
        int x = rect->left + Shift(format, DT_CENTER, DT_RIGHT, rect->right - rect->left, line.width);
        UINT options = format & DT_NOCLIP ? 0 : ETO_CLIPPED;
        ExtTextOutA(dc, x, y, options, rect, line.text.data(), UINT(line.text.size()), line.widths.data());
        if (line.marked >= 0)
            MarkKey(dc, line, x, y + metrics.tmAscent);
        y += lineHeight;
    }
    SetTextAlign(dc, align);
    return y - rect->top;
}
