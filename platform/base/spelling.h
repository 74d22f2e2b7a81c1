// Signs that code page 1252 lacks, in its letters: "->" for an arrow, ">=" for the sign of that meaning.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Layer {

std::optional<std::string_view> SpellingOf(char16_t sign); // none for whatever has a letter
// Of what somebody reads, or to compare names; what is written under one keeps its own.
std::string SpelledOut(std::string utf8);

}
