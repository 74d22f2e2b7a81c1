#include "platform/controls/editlines.h"

#include <algorithm>

namespace Layer {

EditLines::EditLines()
    : dc(CreateCompatibleDC(nullptr))
{
    SetFont(nullptr);
}

EditLines::~EditLines() { DeleteDC(dc); }

void EditLines::SetFont(HFONT font)
{
    SelectObject(dc, font ? font : GetStockObject(SYSTEM_FONT));
    TEXTMETRICA metrics = {};
    GetTextMetricsA(dc, &metrics);
    lineHeight = std::max<int>(metrics.tmHeight, 1);
    tabWidth = std::max<int>(8 * metrics.tmAveCharWidth, 1);
}

std::vector<INT> EditLines::Ends(std::string_view text) const
{
    std::vector<INT> ends(text.size());
    SIZE size;
    GetTextExtentExPointA(dc, text.data(), int(text.size()), 0, nullptr, ends.data(), &size);
    int added = 0;
    for (size_t i = 0; i < text.size(); i++) {
        ends[i] += added;
        if (text[i] != '\t')
            continue;
        int rest = tabWidth - ends[i] % tabWidth;
        ends[i] += rest;
        added += rest;
    }
    return ends;
}

int EditLines::Width(std::string_view text) const { return text.empty() ? 0 : Ends(text).back(); }

void EditLines::Lay(std::string_view text, bool hasBreaks, int width)
{
    lines.clear();
    size_t start = 0;
    while (true) {
        size_t end = hasBreaks ? std::min(text.find('\n', start), text.size()) : text.size();
        size_t shown = end > start && end < text.size() && text[end - 1] == '\r' ? end - 1 : end;
        auto ends = width > 0 ? Ends(text.substr(start, shown - start)) : std::vector<INT>();
        size_t lineStart = start;
        while (width > 0 && lineStart < shown) {
            int before = lineStart > start ? ends[lineStart - start - 1] : 0;
            auto passing
                = std::upper_bound(ends.begin() + ptrdiff_t(lineStart - start), ends.end(), before + width);
            if (passing == ends.end())
                break;
            size_t limit = std::max(start + size_t(passing - ends.begin()), lineStart + 1);
            size_t blank = text.rfind(' ', limit);
            size_t next = blank != text.npos && blank >= lineStart ? std::min(blank + 1, shown) : limit;
            lines.push_back({ lineStart, next });
            lineStart = next;
        }
        lines.push_back({ lineStart, shown });
        if (end == text.size())
            return;
        start = end + 1;
    }
}

size_t EditLines::LineOf(size_t position) const
{
    auto after = std::ranges::upper_bound(lines, position, {}, &EditLine::start);
    return after == lines.begin() ? 0 : size_t(after - lines.begin()) - 1;
}

}
