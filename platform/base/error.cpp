#include <winbase.h>

static thread_local DWORD lastError;

DWORD GetLastError() { return lastError; }

void SetLastError(DWORD error) { lastError = error; }
