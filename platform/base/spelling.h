// Signs that code page 1252 lacks, in its letters: "->" for an arrow, ">=" for the sign of that meaning.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Layer {

std::optional<std::string_view> SpellingOf(char16_t sign); // none for a sign that isn't in the table
// For texts that people read, and to compare file names; the files themselves keep their names.
std::string SpelledOut(std::string utf8);

}
