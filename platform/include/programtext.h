// Texts that somebody has written by hand, with any editor.
#pragma once

#include <string>
#include <string_view>

#pragma GCC visibility push(default)

// The content of a text file in the program's code page, whether it is stored in that, in UTF-8 or in UTF-16,
// without a byte order mark.
std::string ProgramText(std::string_view stored);

// The same in UTF-8, for who can show more signs than the code page has.
std::string Utf8Text(std::string_view stored);

// Turns a text that surely is UTF-8 into the code page, for people to read: signs which the page lacks are
// spelled out.
std::string TextOfUtf8(std::string_view text);

// The way back, for a terminal. What is UTF-8 already stays as it is.
std::string TerminalText(std::string_view text);

#pragma GCC visibility pop
