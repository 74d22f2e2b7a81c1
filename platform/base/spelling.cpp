#include "platform/base/spelling.h"

#include <algorithm>
#include <iterator>

namespace Layer {

constexpr struct {
    char32_t sign;
    std::string_view spelling;
} signs[] = { { 0x2190, "<-" }, { 0x2192, "->" }, { 0x21D2, "=>" }, { 0x2248, "~" }, { 0x2260, "<>" },
    { 0x2264, "<=" }, { 0x2265, ">=" } };

std::string_view SpellingOf(char32_t sign)
{
    const auto found = std::ranges::find(signs, sign, [](const auto& entry) { return entry.sign; });
    return found == std::end(signs) ? std::string_view() : found->spelling;
}

std::string SpelledOut(std::string utf8)
{
    for (const auto& [sign, spelling] : signs) {
        const char bytes[]
            = { char(0xE0 | sign >> 12), char(0x80 | (sign >> 6 & 0x3F)), char(0x80 | (sign & 0x3F)) };
        const std::string_view wanted(bytes, sizeof bytes);
        for (size_t at = 0; (at = utf8.find(wanted, at)) != utf8.npos; at += spelling.size())
            utf8.replace(at, wanted.size(), spelling);
    }
    return utf8;
}

}
