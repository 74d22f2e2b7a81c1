#include "platform/controls/edittext.h"

#include <utility>

namespace Layer {

void EditText::Set(std::string text)
{
    now = { std::move(text) };
    before.reset();
    isTyping = false;
}

void EditText::Select(size_t anchor, size_t caret)
{
    now.anchor = std::min(anchor, now.text.size());
    now.caret = std::min(caret, now.text.size());
    isTyping = false;
}

void EditText::ReplaceSelection(const std::string& text, bool isTyped)
{
    const bool goesOn = std::exchange(isTyping, isTyped) && isTyped;
    if (!goesOn || !before)
        before = now;
    size_t first = First();
    now.text.replace(first, Last() - first, text);
    now.anchor = now.caret = first + text.size();
}

bool EditText::Undo()
{
    if (!before)
        return false;
    std::swap(now, *before);
    isTyping = false;
    return true;
}

size_t EditText::Previous(size_t position) const
{
    if (position >= 2 && now.text.compare(position - 2, 2, "\r\n") == 0)
        return position - 2;
    return position ? position - 1 : 0;
}

size_t EditText::Next(size_t position) const
{
    if (now.text.compare(position, 2, "\r\n") == 0)
        return position + 2;
    return std::min(position + 1, now.text.size());
}

static bool IsBlank(char character)
{
    return character == ' ' || character == '\t' || character == '\r' || character == '\n';
}

size_t EditText::WordBefore(size_t position) const
{
    while (position && IsBlank(now.text[position - 1]))
        position--;
    while (position && !IsBlank(now.text[position - 1]))
        position--;
    return position;
}

size_t EditText::WordAfter(size_t position) const
{
    while (position < now.text.size() && !IsBlank(now.text[position]))
        position++;
    while (position < now.text.size() && IsBlank(now.text[position]))
        position++;
    return position;
}

}
