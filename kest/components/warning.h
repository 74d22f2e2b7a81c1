// Message boxes of the libraries. Nothing is shown before the main window exists or after it has gone.
#pragma once

#include <atomic>
#include <string>
#include <windows.h>

extern std::atomic<HWND> MainWindowHandle; // set by the shell

[[gnu::format(printf, 1, 2)]] void ShowWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void ShowError(const char* format, ...);
// Keeps the text without showing it.
[[gnu::format(printf, 1, 2)]] void NoteWarning(const char* format, ...);

// The latest message, shown or not.
const std::string& LastWarning();
