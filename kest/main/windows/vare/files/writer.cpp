#include "kest/main/windows/vare/files/writer.h"

#include <cstdarg>
#include <cstdio>

void Print(std::string& file, const char* format, ...)
{
    va_list arguments, again;
    va_start(arguments, format);
    va_copy(again, arguments);
    int length = vsnprintf(nullptr, 0, format, arguments);
    va_end(arguments);
    size_t end = file.size();
    file.resize(end + length);
    vsnprintf(file.data() + end, length + 1, format, again);
    va_end(again);
}
