// A text that is being edited, without its window.
#pragma once

#include <algorithm>
#include <optional>
#include <string>

namespace Layer {

class EditText {
public:
    const std::string& Get() const { return now.text; }
    void Set(std::string text); // by program: can't be undone

    // The selection reaches from where it began to the caret.
    size_t Anchor() const { return now.anchor; }
    size_t Caret() const { return now.caret; }
    size_t First() const { return std::min(now.anchor, now.caret); }
    size_t Last() const { return std::max(now.anchor, now.caret); }
    std::string Selected() const { return now.text.substr(First(), Last() - First()); }
    void Select(size_t anchor, size_t caret);

    void SelectPrevious() { now.anchor = Previous(now.caret); } // without ending a run of typing
    // Characters typed in a row are undone as one change.
    void ReplaceSelection(const std::string& text, bool isTyped = false);
    // Takes back the last change; a second call restores it.
    bool Undo();
    bool CanUndo() const { return before.has_value(); }
    void ForgetUndo() { before.reset(); }

    // A line break of two characters counts as one step.
    size_t Previous(size_t position) const;
    size_t Next(size_t position) const;
    size_t WordBefore(size_t position) const;
    size_t WordAfter(size_t position) const;

private:
    struct State {
        std::string text;
        size_t anchor = 0, caret = 0;
    };
    State now;
    std::optional<State> before;
    bool isTyping = false; // the last change was typed, and the caret hasn't been placed since
};

}
