// The operating system's errors under the numbers that callers of the layer ask for.
#pragma once

#include <string>
#include <windows.h>

namespace Layer {

DWORD ErrorOf(int systemError);

// Keep the error of the failed system call just made for GetLastError, and return FALSE. With the native path
// of what it was about, a missing file and a missing folder are told apart.
BOOL Failed();
BOOL Failed(const std::string& native);
// The same with an error that the layer itself found.
BOOL FailedWith(DWORD error);

}
