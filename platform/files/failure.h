// The operating system's errors under the numbers that callers of the layer ask for.
#pragma once

#include <windows.h>

namespace Layer {

DWORD ErrorOf(int systemError);

// Keeps the error of the failed system call just made for GetLastError; returns FALSE.
BOOL Failed();

}
