#include "platform/richtext/text.h"

#include <cctype>

#include "platform/base/codepage.h"

namespace Layer::Rich {

Text FromPlain(std::string_view plain, const Letter& model)
{
    Text text;
    char previous = 0;
    for (const char code : plain.substr(0, mostLetters)) {
        if (code == '\r' || (code == '\n' && previous != '\r'))
            text.push_back({ paragraphMark, model.format, model.paragraph });
        else if (uint8_t(code) >= ' ' || code == '\t' || code == lineBreak)
            text.push_back({ code, model.format, model.paragraph });
        previous = code;
    }
    return text;
}

std::string ToPlain(const Text& text)
{
    std::string plain;
    for (const Letter& letter : text) {
        if (letter.EndsLine())
            plain += "\r\n";
        else
            plain += letter.code;
    }
    return plain;
}

size_t ParagraphStart(const Text& text, size_t position)
{
    while (position > 0 && !text[position - 1].IsMark())
        position--;
    return position;
}

size_t MarkOf(const Text& text, size_t position)
{
    while (!text[position].IsMark())
        position++;
    return position;
}

enum class Sort { word, blank, sign, lineEnd };

static Sort SortOf(const Letter& letter)
{
    const char code = letter.code;
    if (letter.EndsLine())
        return Sort::lineEnd;
    if (letter.IsBlank())
        return Sort::blank;
    const bool isLetter = isalnum(uint8_t(code)) || LowerCase(code) != UpperCase(code) || code == 'ß';
    return isLetter || code == '_' || code == '\'' ? Sort::word : Sort::sign;
}

// At the end of a line: the word before it.
Range WordAt(const Text& text, size_t position)
{
    if (text[position].EndsLine() && position > 0 && !text[position - 1].EndsLine())
        position--;
    const Sort sort = SortOf(text[position]);
    Range word = { position, position };
    if (sort == Sort::lineEnd)
        return word;
    while (word.first > 0 && SortOf(text[word.first - 1]) == sort)
        word.first--;
    while (SortOf(text[word.end]) == sort)
        word.end++;
    return word;
}

size_t WordBefore(const Text& text, size_t position)
{
    while (position > 0 && text[position - 1].IsBlank())
        position--;
    if (position == 0)
        return 0;
    return text[position - 1].EndsLine() ? position - 1 : WordAt(text, position - 1).first;
}

size_t WordAfter(const Text& text, size_t position)
{
    if (text[position].EndsLine())
        return std::min(position + 1, text.size() - 1);
    position = WordAt(text, position).end;
    while (text[position].IsBlank())
        position++;
    return position;
}

}
