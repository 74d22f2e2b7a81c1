#include <algorithm>
#include <cstdint>
#include <programtext.h>

#include "platform/base/codepage.h"
#include "platform/base/spelling.h"

// What some editors call Unicode: two bytes for each letter, behind a byte order mark.
static bool IsUtf16(std::string_view stored)
{
    return stored.size() % 2 == 0 && (stored.starts_with("\xFF\xFE") || stored.starts_with("\xFE\xFF"));
}

std::string Utf8Text(std::string_view stored)
{
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    if (stored.starts_with(mark))
        stored.remove_prefix(mark.size());
    if (!IsUtf16(stored))
        return Layer::IsUtf8(stored) ? std::string(stored) : Layer::ToUtf8(stored);
    const int high = stored[0] == '\xFF' ? 1 : 0;
    std::string text;
    for (size_t at = 2; at < stored.size(); at += 2)
        text += Layer::Utf8Of(char16_t(uint8_t(stored[at + high]) << 8 | uint8_t(stored[at + 1 - high])));
    return text;
}

std::string ProgramText(std::string_view stored)
{
    if (IsUtf16(stored))
        return Layer::FromUtf8(Utf8Text(stored));
    if (std::ranges::all_of(stored, [](char byte) { return uint8_t(byte) < 0x80; }))
        return std::string(stored); // nearly every file
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    const bool isMarked = stored.starts_with(mark);
    if (isMarked)
        stored.remove_prefix(mark.size());
    if (!Layer::IsUtf8(stored))
        return std::string(stored);
    std::string text = Layer::FromUtf8(stored);
    // Text in the code page, such as "É»", is UTF-8 only by chance, and mostly for signs that the page lacks.
    const auto others = std::ranges::count_if(stored, [](char byte) { return (byte & 0xC0) == 0xC0; });
    const auto lost = std::ranges::count(text, '?') - std::ranges::count(stored, '?');
    return isMarked || lost < others ? text : std::string(stored);
}

std::string TextOfUtf8(std::string_view text)
{
    return Layer::FromUtf8(Layer::SpelledOut(std::string(text)));
}

std::string TerminalText(std::string_view text)
{
    return Layer::IsUtf8(text) ? std::string(text) : Layer::ToUtf8(text);
}
