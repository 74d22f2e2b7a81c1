#include "platform/files/names.h"

#include <charconv>
#include <cstdint>
#include <cstdio>

#include "platform/base/codepage.h"

namespace Layer {

constexpr char mark = '^';
constexpr size_t spelledLength = 5;
constexpr std::string_view spelledInTexts = "^", spelledInNames = "^\\", spelledInFolders = "^\\,;";

// Bytes that aren't UTF-8 are spelled as this number plus the byte: surrogates, which are no characters.
constexpr unsigned firstByte = 0xDC00;

static void Spell(std::string& shown, unsigned number)
{
    char digits[16];
    snprintf(digits, sizeof digits, "%c%04X", mark, number);
    shown += digits;
}

static std::string BytesOf(unsigned number)
{
    const bool isByte = number >= firstByte + 0x80 && number <= firstByte + 0xFF;
    return isByte ? std::string { char(number) } : Utf8Of(char16_t(number));
}

// The character of up to three bytes at the text's beginning, or else its first byte.
static unsigned FirstOf(std::string_view text)
{
    auto byte = [&](size_t at) { return at < text.size() ? unsigned(uint8_t(text[at])) : 0u; };
    const unsigned ofTwo = (byte(0) & 0x1F) << 6 | (byte(1) & 0x3F);
    const unsigned ofThree = (byte(0) & 0x0F) << 12 | (byte(1) & 0x3F) << 6 | (byte(2) & 0x3F);
    if (byte(0) < 0x80)
        return byte(0);
    for (unsigned number : { ofTwo, ofThree }) {
        if (text.starts_with(BytesOf(number)))
            return number;
    }
    return firstByte + byte(0);
}

static bool IsAmong(unsigned number, std::string_view signs)
{
    return number < 0x80 && signs.find(char(number)) != signs.npos;
}

static std::string Shown(std::string_view native, std::string_view spelledSigns)
{
    std::string shown;
    while (!native.empty()) {
        const unsigned number = FirstOf(native);
        const char plain = FromUnicode(number);
        if (ToUnicode(plain) != number || IsAmong(number, spelledSigns))
            Spell(shown, number);
        else
            shown += plain;
        native.remove_prefix(BytesOf(number).size());
    }
    return shown;
}

std::string ShownName(std::string_view native) { return Shown(native, spelledInNames); }

std::string ShownText(std::string_view native) { return Shown(native, spelledInTexts); }

std::string ShownFolderName(std::string_view native) { return Shown(native, spelledInFolders); }

// 0 when nothing is spelled there. A dot or a slash never is: a name can't turn into a path.
static unsigned SpelledAt(std::string_view text)
{
    unsigned number = 0;
    const char* end = text.data() + spelledLength;
    if (text.size() < spelledLength || text[0] != mark
        || std::from_chars(text.data() + 1, end, number, 16).ptr != end)
        return 0;
    return number >= 0x80 || IsAmong(number, spelledInFolders) ? number : 0;
}

std::string NativeName(std::string_view shown)
{
    std::string native;
    while (!shown.empty()) {
        const unsigned spelled = SpelledAt(shown);
        native += BytesOf(spelled ? spelled : ToUnicode(shown[0]));
        shown.remove_prefix(spelled ? spelledLength : 1);
    }
    return native;
}

}
