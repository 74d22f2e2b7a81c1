// Texts inside the program are single bytes in code page 1252; file names and the desktop speak UTF-8.
#pragma once

#include <string>
#include <string_view>

namespace Layer {

char16_t ToUnicode(char character);
char FromUnicode(char32_t character); // '?' for what the code page doesn't have
char NearestLetter(char32_t character); // the same, but a letter outside it loses its accent

std::u16string UpperHalfOf(const char* codePage); // 0x80 to 0xFF of another code page; empty if unknown

std::string Utf8Of(char16_t character);
std::string ToUtf8(std::string_view text);
bool IsUtf8(std::string_view text); // to its last byte
std::string FromUtf8(std::string_view text); // bytes that aren't UTF-8 pass unchanged

char LowerCase(char character);
char UpperCase(char character);
bool SameText(std::string_view first, std::string_view second); // in any letter case

}
