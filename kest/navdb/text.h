// Small pieces of text: numbers and coordinates as the database files write them.
#pragma once

#include <algorithm>
#include <cstring>
#include <string>
#include <string_view>

// Leading blanks, a sign, then digits up to the first sign that is no part of the number. No digits give 0, a
// number too large for its type the largest one.
int NDBreadInteger(std::string_view text);
float NDBreadNumber(std::string_view text);

// N47265700 or W1222230.50 written together: degrees, minutes, seconds, hundredths of a second.
float NDBparseLatLon(std::string_view text);

// A name for the screen: whatever is no letter or digit becomes a single blank, and a parenthesis ends it,
// each if asked for.
std::string NDBcleanName(std::string_view name, bool singleBlanks, bool endAtParenthesis);

// The text's first line without its end; the text begins behind it from then on.
std::string_view NDBtakeLine(std::string_view& text);

// Removes the line end, in place.
void NDBtrimLine(char* line);
