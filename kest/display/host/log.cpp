#include "kest/display/host/log.h"

#include "kest/components/print.h"

#include <windows.h>

void DisplayLog(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    OutputDebugStringA(("KRD7300 Interface: " + PrintedList(format, arguments) + "\n").c_str());
    va_end(arguments);
}
