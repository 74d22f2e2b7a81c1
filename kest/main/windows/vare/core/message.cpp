#include "kest/main/windows/vare/core/message.h"

#include <cstdarg>
#include <cstdio>

void ShowMessage(const char* caption, const char* format, ...)
{
    char text[1024];
    va_list arguments;
    va_start(arguments, format);
    vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    MessageBoxA(nullptr, text, caption, MB_SYSTEMMODAL | MB_ICONINFORMATION);
}
