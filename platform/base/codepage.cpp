#include "platform/base/codepage.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <winbase.h>

namespace Layer {

// 0x80 to 0x9F; everywhere else the code page is Latin-1. The five unused places stand for themselves.
static const char16_t special[] = { 0x20AC, 0x81, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6,
    0x2030, 0x0160, 0x2039, 0x0152, 0x8D, 0x017D, 0x8F, 0x90, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013,
    0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x9D, 0x017E, 0x0178 };

char16_t UnicodeOf(char character)
{
    uint8_t byte = uint8_t(character);
    return byte >= 0x80 && byte < 0xA0 ? special[byte - 0x80] : byte;
}

char LowerCase(char character)
{
    uint8_t byte = uint8_t(character);
    if ((byte >= 'A' && byte <= 'Z') || (byte >= 0xC0 && byte <= 0xDE && byte != 0xD7))
        return char(byte + 0x20);
    if (byte == 0x8A || byte == 0x8C || byte == 0x8E)
        return char(byte + 0x10);
    return byte == 0x9F ? char(0xFF) : character;
}

std::string ToUtf8(std::string_view text)
{
    std::string result;
    for (char character : text) {
        char16_t code = UnicodeOf(character);
        if (code < 0x80) {
            result += character;
            continue;
        }
        if (code < 0x800) {
            result += char(0xC0 | code >> 6);
        } else {
            result += char(0xE0 | code >> 12);
            result += char(0x80 | (code >> 6 & 0x3F));
        }
        result += char(0x80 | (code & 0x3F));
    }
    return result;
}

static char ByteOf(uint32_t code)
{
    if (code < 0x80 || (code >= 0xA0 && code < 0x100))
        return char(code);
    auto found = std::ranges::find(special, code);
    return found == std::end(special) ? '?' : char(0x80 + (found - special));
}

std::string FromUtf8(std::string_view text)
{
    std::string result;
    for (size_t i = 0; i < text.size();) {
        uint8_t first = uint8_t(text[i++]);
        int more = first < 0xC2 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : first < 0xF5 ? 3 : 0;
        uint32_t code = more ? first & (0x3F >> more) : first < 0x80 ? first : '?';
        for (; more; more--, i++) {
            if (i == text.size() || (uint8_t(text[i]) & 0xC0) != 0x80) {
                code = '?';
                break;
            }
            code = code << 6 | (uint8_t(text[i]) & 0x3F);
        }
        result += ByteOf(code);
    }
    return result;
}

}

int lstrcmpiA(LPCSTR first, LPCSTR second)
{
    if (!first || !second)
        return int(first != nullptr) - int(second != nullptr);
    while (*first && Layer::LowerCase(*first) == Layer::LowerCase(*second))
        first++, second++;
    int difference = uint8_t(Layer::LowerCase(*first)) - uint8_t(Layer::LowerCase(*second));
    return (difference > 0) - (difference < 0);
}
