#include "kest/components/warning.h"

#include "kest/components/print.h"

std::atomic<HWND> MainWindowHandle;
static std::string lastWarning;

static void Show(HWND owner, const std::string& text, const char* caption)
{
    MessageBoxA(owner, text.c_str(), caption, MB_ICONINFORMATION | MB_SYSTEMMODAL);
}

static void ShowLastWarning(const char* caption)
{
    if (MainWindowHandle)
        Show(MainWindowHandle, lastWarning, caption);
}

void ShowWarning(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    lastWarning = PrintedList(format, arguments);
    va_end(arguments);
    ShowLastWarning("WARNING Message");
}

void ShowError(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    lastWarning = PrintedList(format, arguments);
    va_end(arguments);
    ShowLastWarning("ERROR Message");
}

void NoteWarning(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    lastWarning = PrintedList(format, arguments);
    va_end(arguments);
}

const std::string& LastWarning() { return lastWarning; }

void ShowMessage(const char* caption, const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    Show(nullptr, PrintedList(format, arguments), caption);
    va_end(arguments);
}
