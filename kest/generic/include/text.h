// Small helpers for single-byte texts.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>

// Letters outside ASCII stay as they are.
constexpr char LowerCase(char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; }

inline std::string LowerCase(std::string_view text)
{
    std::string lower(text);
    for (char& c : lower)
        c = LowerCase(c);
    return lower;
}

inline bool SameIgnoringCase(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, [](char x, char y) { return LowerCase(x) == LowerCase(y); });
}

inline std::string_view WithoutBlanks(std::string_view text)
{
    size_t first = text.find_first_not_of(" \t");
    if (first == text.npos)
        return {};
    return text.substr(first, text.find_last_not_of(" \t") - first + 1);
}

// Takes the first line off a text, and gives it without its line end.
inline std::string_view TakeLine(std::string_view& text)
{
    size_t length = text.find('\n');
    std::string_view line = text.substr(0, length);
    text.remove_prefix(length == text.npos ? text.size() : length + 1);
    return line.substr(0, line.find_last_not_of('\r') + 1);
}

// Copies what fits into a fixed field; the rest of the field becomes zero, its last byte always.
template <size_t N> void SetText(char (&field)[N], std::string_view text)
{
    size_t length = std::min(text.size(), N - 1);
    std::copy_n(text.data(), length, field);
    std::fill(field + length, field + N, '\0');
}
