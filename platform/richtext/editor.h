// A formatted text that is being edited, without its window.
#pragma once

#include <algorithm>
#include <deque>
#include <functional>

#include "platform/richtext/text.h"

namespace Layer::Rich {

class Editor {
public:
    const Text& Get() const { return now.text; }
    size_t Length() const { return now.text.size() - 1; }
    Text Piece(Range range) const
    {
        return { &now.text[range.first], &now.text[range.first] + (range.end - range.first) };
    }
    void Set(Text whole); // by program: can't be undone

    // The selection reaches from where it began to the caret.
    size_t Anchor() const { return now.anchor; }
    size_t Caret() const { return now.caret; }
    Range Selection() const { return { std::min(now.anchor, now.caret), std::max(now.anchor, now.caret) }; }
    void Select(size_t anchor, size_t caret);

    // What is typed now gets these formats.
    Letter Model() const;
    // Keys that follow each other are undone together.
    void ReplaceSelection(const Text& piece, bool isTyped = false);

    // An empty range is the caret: what is typed there next has the changed format.
    void FormatLetters(Range range, const std::function<CharFormat(const CharFormat&)>& change);
    void FormatParagraphs(Range range, const std::function<ParaFormat(const ParaFormat&)>& change);
    // The answer's mask has only what all of the selection shares.
    CHARFORMATA SelectedLetters() const;
    PARAFORMAT2 SelectedParagraphs() const;

    bool Undo() { return Step(before, undone); }
    bool Redo() { return Step(undone, before); }
    bool CanUndo() const { return !before.empty(); }
    void ForgetUndo();

private:
    struct State {
        Text text;
        size_t anchor = 0, caret = 0;
    };

    void Remember();
    bool Step(std::deque<State>& from, std::deque<State>& to);
    Range Paragraphs(Range range) const;
    bool IsInEmptyParagraph(size_t position) const;

    State now;
    std::deque<State> before, undone;
    std::shared_ptr<const CharFormat> chosen; // for what is typed, until the caret is moved
    bool isTyping = false;
};

}
