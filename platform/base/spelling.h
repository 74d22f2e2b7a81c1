// Signs that code page 1252 lacks, in its letters: "->" for an arrow, ">=" for the sign of that meaning.
#pragma once

#include <string>
#include <string_view>

namespace Layer {

std::string_view SpellingOf(char32_t sign); // empty for whatever has a letter, or no spelling
std::string SpelledOut(std::string utf8); // of what somebody reads: a file's name would be another one

}
