// What programs keep for their user under a name, from one start to the next. Only texts so far.
#pragma once

#include <winbase.h>

#pragma GCC visibility push(default)

#define HKEY_CURRENT_USER (reinterpret_cast<HKEY>(uintptr_t { 0x80000001 }))
#define REG_SZ 1
#define ERROR_MORE_DATA 234

// All give ERROR_SUCCESS or what has failed. A key comes into being with its first value.
LONG RegCreateKeyExA(HKEY parent, LPCSTR name, DWORD reserved, LPSTR keyClass, DWORD options, DWORD access,
    SECURITY_ATTRIBUTES*, HKEY* key, DWORD* disposition);
LONG RegCloseKey(HKEY key);

// A text's size counts the NUL at its end. Without a buffer only the size is told.
LONG RegSetValueExA(HKEY key, LPCSTR name, DWORD reserved, DWORD type, const BYTE* data, DWORD size);
LONG RegQueryValueExA(HKEY key, LPCSTR name, LPDWORD reserved, LPDWORD type, BYTE* data, LPDWORD size);
LONG RegDeleteValueA(HKEY key, LPCSTR name);

#pragma GCC visibility pop
