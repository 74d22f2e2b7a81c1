// Signs that code page 1252 lacks, in its letters: "->" for an arrow, ">=" for the sign of that meaning.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Layer {

std::optional<std::string_view> SpellingOf(char16_t sign); // none for whatever has a letter
std::string SpelledOut(std::string utf8); // of what somebody reads: a file's name would be another one

}
