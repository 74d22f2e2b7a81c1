#include "kest/components/warning.h"

#include <cstdarg>
#include <cstdio>

std::atomic<HWND> MainWindowHandle;
static std::string lastWarning;

static void Keep(const char* format, va_list arguments)
{
    char text[1024];
    vsnprintf(text, sizeof text, format, arguments);
    lastWarning = text;
}

static void Show(const char* caption)
{
    if (MainWindowHandle)
        MessageBoxA(MainWindowHandle, lastWarning.c_str(), caption, MB_ICONINFORMATION | MB_SYSTEMMODAL);
}

void ShowWarning(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    Keep(format, arguments);
    va_end(arguments);
    Show("WARNING Message");
}

void ShowError(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    Keep(format, arguments);
    va_end(arguments);
    Show("ERROR Message");
}

void NoteWarning(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    Keep(format, arguments);
    va_end(arguments);
}

const std::string& LastWarning() { return lastWarning; }
