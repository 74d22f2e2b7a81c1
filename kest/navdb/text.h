// Small pieces of text, as the database files write them.
#pragma once

#include <algorithm>
#include <cstring>
#include <string>
#include <string_view>

// N47265700 or W122223050 (122 degrees, 22 minutes, 30.50 seconds) in degrees, south and west negative.
float NDBparseLatLon(std::string_view text);

// A name for the screen. singleBlanks: one blank for all signs between two words, parentheses excepted.
// endAtParenthesis: only what stands before the first one.
std::string NDBcleanName(std::string_view name, bool singleBlanks, bool endAtParenthesis);

// Removes the line end, in place.
void NDBtrimLine(char* line);
