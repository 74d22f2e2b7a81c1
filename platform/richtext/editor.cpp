#include "platform/richtext/editor.h"

#include "platform/richtext/formats.h"

namespace Layer::Rich {

void Editor::Set(Text whole)
{
    now = { std::move(whole) };
    chosen = nullptr;
    ForgetUndo();
}

void Editor::Select(size_t anchor, size_t caret)
{
    anchor = std::min(anchor, Length());
    caret = std::min(caret, Length());
    if (anchor == now.anchor && caret == now.caret)
        return;
    now.anchor = anchor;
    now.caret = caret;
    chosen = nullptr;
    isTyping = false;
}

// The formats of the first selected letter, else of the one before the caret in its paragraph.
Letter Editor::Model() const
{
    const auto [first, end] = Selection();
    const bool goesOn = first == end && first > 0 && !now.text[first - 1].IsMark();
    return { paragraphMark, chosen ? chosen : now.text[first - goesOn].format,
        now.text[MarkOf(now.text, first)].paragraph };
}

void Editor::ReplaceSelection(const Text& piece, bool isTyped)
{
    if (!isTyped || !isTyping)
        Remember();
    Text& text = now.text;
    const auto [first, end] = Selection();
    const Letter model = Model();
    if (first > ParagraphStart(text, first)) // letters that stay before it keep their paragraph's format
        text[MarkOf(text, end)].paragraph = model.paragraph;
    text.insert(text.erase(text.begin() + ptrdiff_t(first), text.begin() + ptrdiff_t(end)), piece.begin(),
        piece.end());
    now.anchor = now.caret = first + piece.size();
    chosen = nullptr;
    if (IsInEmptyParagraph(now.caret)) // its mark keeps the letters' format for what is typed next
        text[now.caret].format = piece.empty() ? model.format : piece.back().format;
    isTyping = isTyped;
}

void Editor::FormatLetters(Range range, const std::function<CharFormat(const CharFormat&)>& change)
{
    if (range.IsEmpty() && !IsInEmptyParagraph(range.first)) {
        chosen = std::make_shared<CharFormat>(change(*Model().format));
        return;
    }
    Remember();
    chosen = nullptr;
    if (range.end == Length() || range.IsEmpty()) // with the text's last mark, or the empty paragraph's
        range.end++;
    std::shared_ptr<const CharFormat> old, changed;
    for (size_t i = range.first; i < range.end; i++) {
        if (now.text[i].format != old) {
            old = now.text[i].format;
            changed = std::make_shared<CharFormat>(change(*old));
        }
        now.text[i].format = changed;
    }
}

void Editor::FormatParagraphs(Range range, const std::function<ParaFormat(const ParaFormat&)>& change)
{
    Remember();
    const auto [first, end] = Paragraphs(range);
    for (size_t i = first; i < end; i++) {
        if (Letter& letter = now.text[i]; letter.IsMark())
            letter.paragraph = std::make_shared<ParaFormat>(change(*letter.paragraph));
    }
}

CHARFORMATA Editor::SelectedLetters() const
{
    const Letter model = Model();
    CHARFORMATA record = RecordOf(*model.format);
    for (size_t i = Selection().first; i < Selection().end; i++)
        record.dwMask &= ~Differences(*model.format, *now.text[i].format);
    return record;
}

PARAFORMAT2 Editor::SelectedParagraphs() const
{
    const Letter model = Model();
    PARAFORMAT2 record = RecordOf(*model.paragraph);
    const auto [first, end] = Paragraphs(Selection());
    for (size_t i = first; i < end; i++) {
        if (now.text[i].IsMark())
            record.dwMask &= ~Differences(*model.paragraph, *now.text[i].paragraph);
    }
    return record;
}

void Editor::ForgetUndo()
{
    before.clear();
    undone.clear();
    isTyping = false;
}

// The longer the text, the fewer of its states are kept.
void Editor::Remember()
{
    constexpr size_t mostSteps = 100;
    const size_t steps = std::clamp<size_t>(mostLetters / now.text.size(), 1, mostSteps);
    before.push_back(now);
    while (before.size() > steps)
        before.pop_front();
    undone.clear();
    isTyping = false;
}

bool Editor::Step(std::deque<State>& from, std::deque<State>& to)
{
    if (from.empty())
        return false;
    to.push_back(std::move(now));
    now = std::move(from.back());
    from.pop_back();
    chosen = nullptr;
    isTyping = false;
    return true;
}

// Up to and with the mark of the last paragraph that the range touches.
Range Editor::Paragraphs(Range range) const
{
    const bool reachesOn = range.IsEmpty() || range.end == Length();
    return { range.first, MarkOf(now.text, reachesOn ? range.end : range.end - 1) + 1 };
}

bool Editor::IsInEmptyParagraph(size_t position) const
{
    return now.text[position].IsMark() && (position == 0 || now.text[position - 1].IsMark());
}

}
