// Small pieces of text, as the database files write them.
#pragma once

#include <algorithm>
#include <cstring>
#include <string>
#include <string_view>

// N47265700 or W122223050: degrees, minutes, seconds and hundredths of a second without a point between them.
float NDBparseLatLon(std::string_view text);

// A name for the screen: whatever is no letter or digit becomes a single blank, and a parenthesis ends it,
// each if asked for.
std::string NDBcleanName(std::string_view name, bool singleBlanks, bool endAtParenthesis);

// Removes the line end, in place.
void NDBtrimLine(char* line);
