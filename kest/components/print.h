// Texts made by the rules of printf, of any length.
#pragma once

#include <cstdarg>
#include <string>

[[gnu::format(printf, 1, 2)]] std::string Printed(const char* format, ...);
std::string PrintedList(const char* format, va_list arguments);

// Adds to a text.
[[gnu::format(printf, 2, 3)]] void Print(std::string& text, const char* format, ...);
