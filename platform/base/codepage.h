// Code page 1252, in which the program keeps its texts.
#pragma once

#include <string>
#include <string_view>

namespace Layer {

char16_t UnicodeOf(char character);
char LowerCase(char character);
std::string ToUtf8(std::string_view text);
std::string FromUtf8(std::string_view text); // '?' for what the code page lacks or isn't UTF-8

}
