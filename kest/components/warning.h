// Message boxes of the libraries.
#pragma once

#include <atomic>
#include <string>
#include <windows.h>

extern std::atomic<HWND> MainWindowHandle; // set by the shell

// Both show nothing before the main window exists or after it has gone.
[[gnu::format(printf, 1, 2)]] void ShowWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void ShowError(const char* format, ...);
// Keeps the text without showing it.
[[gnu::format(printf, 1, 2)]] void NoteWarning(const char* format, ...);

// The latest text given to any of the three, shown or not.
const std::string& LastWarning();

// Shown whether there is a main window or not.
[[gnu::format(printf, 2, 3)]] void ShowMessage(const char* caption, const char* format, ...);
