// Small pieces of text, as the database files write them.
#pragma once

#include <algorithm>
#include <cstring>
#include <string>
#include <string_view>

// In degrees, south and west negative. N47265700 is 47 degrees, 26 minutes and 57.00 seconds.
float NDBparseLatLon(std::string_view text);

// A name for the screen. singleBlanks: one blank for all signs between two words, parentheses excepted.
// endAtParenthesis: only what stands before the first one.
std::string NDBcleanName(std::string_view name, bool singleBlanks, bool endAtParenthesis);

// Removes the line end, in place.
void NDBtrimLine(char* line);
