#include "platform/base/codepage.h"

#include <algorithm>
#include <cstdint>
#include <iconv.h>
#include <iterator>

namespace Layer {

// The Unicode values of 0x80 to 0x9F; every other byte has its own value there.
static constexpr char16_t special[32] = { 0x20AC, 0x81, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
    0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0x8D, 0x017D, 0x8F, 0x90, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
    0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x9D, 0x017E, 0x0178 };

char16_t ToUnicode(char character)
{
    uint8_t byte = uint8_t(character);
    return byte >= 0x80 && byte < 0xA0 ? special[byte - 0x80] : byte;
}

char FromUnicode(char32_t character)
{
    if (character < 0x80 || (character >= 0xA0 && character <= 0xFF))
        return char(character);
    auto found = std::find(std::begin(special), std::end(special), character);
    return found == std::end(special) ? '?' : char(0x80 + (found - special));
}

// Letters outside the code page. Where upper and lower case take turns, `plain` has only the upper ones.
struct MarkedLetters {
    char16_t first, last;
    std::string_view plain;
    bool takesTurns;
};

static constexpr MarkedLetters markedLetters[] = {
    { 0x0100, 0x017F,
        "AaAaAaCcCcCcCcDdDdEeEeEeEeEeGgGgGgGgHhHhIiIiIiIiIiIiJjKkkLlLlLlLlLlNnNnNnnNnOoOoOoOo"
        "RrRrRrSsSsSsSsTtTtTtUuUuUuUuUuUuWwYyYZzZzZzs",
        false },
    { 0x01A0, 0x01A1, "O", true },
    { 0x01AF, 0x01B0, "U", true },
    { 0x0218, 0x021B, "ST", true },
    { 0x1E80, 0x1E85, "WWW", true },
    { 0x1E9E, 0x1E9E, "ß", false }, // the capital ß, as Caps Lock types it
    { 0x1EA0, 0x1EF9, "AAAAAAAAAAAAEEEEEEEEIIOOOOOOOOOOOOUUUUUUUYYYY", true },
    { 0x2000, 0x200A, "           ", false },
    { 0x2010, 0x2012, "---", false },
    { 0x202F, 0x202F, "\xA0", false }, // the narrow space before a French question mark
    { 0x2032, 0x2033, "'\"", false },
    { 0x2212, 0x2212, "-", false },
    { 0x25AA, 0x25AA, "•", false },
    { 0x25CF, 0x25CF, "•", false },
};

char NearestLetter(char32_t character)
{
    const char exact = FromUnicode(character);
    if (exact != '?')
        return exact;
    for (const auto& [first, last, plain, takesTurns] : markedLetters) {
        if (character < first || character > last)
            continue;
        const size_t place = character - first;
        return !takesTurns ? plain[place] : char(plain[place / 2] | (place % 2 ? 0x20 : 0));
    }
    return exact;
}

std::u16string UpperHalfOf(const char* codePage)
{
    const iconv_t converter = iconv_open("UTF-16LE", codePage);
    if (converter == iconv_t(-1))
        return {};
    std::u16string letters(0x80, u'?');
    for (size_t place = 0; place < letters.size(); place++) {
        char code = char(0x80 + place), *from = &code, *to = reinterpret_cast<char*>(&letters[place]);
        size_t size = sizeof code, room = sizeof letters[place];
        iconv(converter, &from, &size, &to, &room);
    }
    iconv_close(converter);
    return letters;
}

std::string Utf8Of(char16_t character)
{
    const char last = char(0x80 | (character & 0x3F));
    if (character < 0x80)
        return { char(character) };
    if (character < 0x800)
        return { char(0xC0 | character >> 6), last };
    return { char(0xE0 | character >> 12), char(0x80 | (character >> 6 & 0x3F)), last };
}

std::string ToUtf8(std::string_view text)
{
    std::string utf8;
    for (char character : text)
        utf8 += Utf8Of(ToUnicode(character));
    return utf8;
}

// Length in bytes of the UTF-8 character that starts with this byte; 0 when none starts so.
static size_t LengthOfCharacter(uint8_t first)
{
    if (first < 0x80)
        return 1;
    if (first < 0xC2 || first > 0xF4)
        return 0;
    return first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
}

// The same if all bytes of the character are there, else 0.
static size_t LengthOfWholeCharacter(std::string_view text)
{
    const size_t length = LengthOfCharacter(uint8_t(text[0]));
    const std::string_view rest = text.substr(1, length ? length - 1 : 0);
    const bool isWhole = rest.size() + 1 == length
        && std::ranges::all_of(rest, [](char next) { return (next & 0xC0) == 0x80; });
    return isWhole ? length : 0;
}

bool IsUtf8(std::string_view text)
{
    while (!text.empty()) {
        const size_t length = LengthOfWholeCharacter(text);
        if (length == 0)
            return false;
        text.remove_prefix(length);
    }
    return true;
}

std::string FromUtf8(std::string_view text)
{
    std::string bytes;
    while (!text.empty()) {
        const size_t length = LengthOfWholeCharacter(text);
        if (length <= 1) {
            bytes += text[0];
            text.remove_prefix(1);
            continue;
        }
        char32_t character = uint8_t(text[0]) & (0x7F >> length);
        for (char next : text.substr(1, length - 1))
            character = character << 6 | (next & 0x3F);
        bytes += NearestLetter(character);
        text.remove_prefix(length);
    }
    return bytes;
}

struct CasePair {
    uint8_t upper, lower;
};

static constexpr CasePair distantPairs[] = { { 0x8A, 0x9A }, { 0x8C, 0x9C }, { 0x8E, 0x9E }, { 0x9F, 0xFF } };

char LowerCase(char character)
{
    uint8_t byte = uint8_t(character);
    if ((byte >= 'A' && byte <= 'Z') || (byte >= 0xC0 && byte <= 0xDE && byte != 0xD7))
        return char(byte + 0x20);
    for (CasePair pair : distantPairs) {
        if (byte == pair.upper)
            return char(pair.lower);
    }
    return character;
}

char UpperCase(char character)
{
    uint8_t byte = uint8_t(character);
    if ((byte >= 'a' && byte <= 'z') || (byte >= 0xE0 && byte <= 0xFE && byte != 0xF7))
        return char(byte - 0x20);
    for (CasePair pair : distantPairs) {
        if (byte == pair.lower)
            return char(pair.upper);
    }
    return character;
}

bool SameText(std::string_view first, std::string_view second)
{
    return std::ranges::equal(first, second, {}, LowerCase, LowerCase);
}

}
