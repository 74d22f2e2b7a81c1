// Signs that code page 1252 lacks, spelled with signs that it has: "->" for an arrow.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Layer {

std::optional<std::string_view> SpellingOf(char16_t sign); // none for a sign that isn't in the table
// For texts that people read, and to find a file by a name spelled so. The file keeps its own.
std::string SpelledOut(std::string utf8);

}
