#include "kest/components/print.h"

#include <cstdio>
#include <plainnumbers.h>

std::string PrintedList(const char* format, va_list arguments)
{
    const PlainNumbers plain; // a decimal point also in threads with another locale
    va_list again;
    va_copy(again, arguments);
    std::string text(vsnprintf(nullptr, 0, format, again), '\0');
    va_end(again);
    vsnprintf(text.data(), text.size() + 1, format, arguments);
    return text;
}

std::string Printed(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    std::string text = PrintedList(format, arguments);
    va_end(arguments);
    return text;
}

void Print(std::string& text, const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    text += PrintedList(format, arguments);
    va_end(arguments);
}
