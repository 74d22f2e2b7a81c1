// Messages of the panel system.
#pragma once

#include <windows.h>

__attribute__((format(printf, 2, 3))) void ShowMessage(const char* caption, const char* format, ...);
