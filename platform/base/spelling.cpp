#include "platform/base/spelling.h"

#include <algorithm>
#include <iterator>

#include "platform/base/codepage.h"

namespace Layer {

struct Sign {
    char16_t sign;
    std::string_view spelling;
};

static constexpr Sign signs[] = {
    { 0x200B, "" }, // a zero-width space
    { 0x200C, "" },
    { 0x200D, "" },
    { 0x2028, "\n" },
    { 0x2029, "\n" },
    { 0x2060, "" },
    { 0x2190, "<-" },
    { 0x2192, "->" },
    { 0x21D2, "=>" },
    { 0x2248, "~" },
    { 0x2260, "<>" },
    { 0x2264, "<=" },
    { 0x2265, ">=" },
    { 0xFB00, "ff" }, // joined letters, as printed pages have them
    { 0xFB01, "fi" },
    { 0xFB02, "fl" },
    { 0xFB03, "ffi" },
    { 0xFB04, "ffl" },
    { 0xFEFF, "" },
};

// Accents, which some programs write behind the letter as characters of their own (combining marks).
struct Mark {
    char16_t mark;
    std::string_view plain, marked; // of one byte a letter: the compiler writes texts in code page 1252
};

static constexpr Mark marks[] = {
    { 0x0300, "AEIOUaeiou", "ÀÈÌÒÙàèìòù" },
    { 0x0301, "AEIOUYaeiouy", "ÁÉÍÓÚÝáéíóúý" },
    { 0x0302, "AEIOUaeiou", "ÂÊÎÔÛâêîôû" },
    { 0x0303, "ANOano", "ÃÑÕãñõ" },
    { 0x0308, "AEIOUYaeiouy", "ÄËÏÖÜŸäëïöüÿ" },
    { 0x030A, "Aa", "Åå" },
    { 0x030C, "SZsz", "ŠŽšž" },
    { 0x0327, "Cc", "Çç" },
};

std::optional<std::string_view> SpellingOf(char16_t sign)
{
    const auto found = std::ranges::find(signs, sign, &Sign::sign);
    return found == std::end(signs) ? std::nullopt : std::optional(found->spelling);
}

static void Replace(std::string& text, std::string_view wanted, std::string_view by)
{
    for (size_t at = 0; (at = text.find(wanted, at)) != text.npos; at += by.size())
        text.replace(at, wanted.size(), by);
}

std::string SpelledOut(std::string utf8)
{
    if (std::ranges::none_of(utf8, [](char byte) { return byte & 0x80; })) // nearly always
        return utf8;
    for (const auto& [sign, spelling] : signs)
        Replace(utf8, Utf8Of(sign), spelling);
    for (const auto& [mark, plain, marked] : marks) {
        for (size_t letter = 0; letter < plain.size(); letter++)
            Replace(utf8, plain[letter] + Utf8Of(mark), ToUtf8(marked.substr(letter, 1)));
    }
    return utf8;
}

}
