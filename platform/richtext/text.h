// Formatted text: letters, each with its look. A paragraph's own format is kept by the mark that ends it.
#pragma once

#include <memory>
#include <optional>
#include <richedit.h>
#include <string>
#include <string_view>
#include <vector>

namespace Layer::Rich {

// Lengths are twips, twenty to the point.
constexpr int smallestSize = 20, largestSize = 10'000, longestDistance = 31'680;
constexpr size_t mostLetters = 500'000;

struct CharFormat {
    std::string face = "Arial";
    BYTE charSet = ANSI_CHARSET, pitchAndFamily = DEFAULT_PITCH;
    int size = 240, offset = 0;
    DWORD effects = 0; // CFE_BOLD ... CFE_STRIKEOUT
    std::optional<COLORREF> color; // none: that of the system's texts

    auto operator<=>(const CharFormat&) const = default;
};

struct ParaFormat {
    WORD alignment = PFA_LEFT;
    int left = 0, right = 0;
    int firstLine = 0; // from the left indent
    std::vector<int> tabs; // rising

    bool operator==(const ParaFormat&) const = default;
};

constexpr char paragraphMark = '\r', lineBreak = '\v';

// Neighbours that look alike share their formats.
struct Letter {
    char code = paragraphMark;
    std::shared_ptr<const CharFormat> format;
    std::shared_ptr<const ParaFormat> paragraph; // counts in a mark only

    bool IsMark() const { return code == paragraphMark; }
    bool EndsLine() const { return IsMark() || code == lineBreak; }
    bool IsBlank() const { return code == ' ' || code == '\t'; }
    bool LooksLike(const Letter& other) const { return format == other.format || *format == *other.format; }
};

// A whole text ends with a mark that nobody can take out and that doesn't count; a piece of one need not.
using Text = std::vector<Letter>;

struct Range {
    size_t first = 0, end = 0;

    bool IsEmpty() const { return first == end; }
    bool operator==(const Range&) const = default;
};

// Any kind of line end becomes a mark, and marks become "\r\n".
Text FromPlain(std::string_view plain, const Letter& model);
std::string ToPlain(const Text& text);

// Of a whole text.
size_t ParagraphStart(const Text& text, size_t position);
size_t MarkOf(const Text& text, size_t position);
Range WordAt(const Text& text, size_t position);
size_t WordBefore(const Text& text, size_t position);
size_t WordAfter(const Text& text, size_t position);

}
