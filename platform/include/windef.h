// Basic types of the system calls.
#pragma once

#include <cstddef>
#include <cstdint>

using BYTE = uint8_t;
using WORD = uint16_t;
using DWORD = uint32_t;
using UINT = uint32_t;
using INT = int32_t;
using BOOL = int32_t;
using LONG = int32_t; // 32 bits here too, unlike the compiler's long
using ULONG = uint32_t;
using SHORT = int16_t;
using USHORT = uint16_t;
using LONGLONG = int64_t;
using ULONGLONG = uint64_t;
using CHAR = char;
using UCHAR = unsigned char;
using WCHAR = char16_t;
using ATOM = WORD;
using COLORREF = DWORD;
using INT_PTR = intptr_t;
using UINT_PTR = uintptr_t;
using LONG_PTR = intptr_t;
using ULONG_PTR = uintptr_t;
using DWORD_PTR = uintptr_t;
using SIZE_T = size_t;
using WPARAM = UINT_PTR;
using LPARAM = LONG_PTR;
using LRESULT = LONG_PTR;
using HRESULT = LONG;

using LPVOID = void*;
using LPCVOID = const void*;
using LPSTR = char*;
using LPCSTR = const char*;
using LPWSTR = WCHAR*;
using LPCWSTR = const WCHAR*;
using LPBYTE = BYTE*;
using LPWORD = WORD*;
using LPDWORD = DWORD*;
using LPBOOL = BOOL*;
using LPINT = INT*;

#define FALSE 0
#define TRUE 1
#define CALLBACK
#define WINAPI
#define APIENTRY
#define MAX_PATH 260

// A handle carries a small integer that fits 32 bits and is never dereferenced.
using HANDLE = void*;
using HGDIOBJ = void*;
using HGLOBAL = HANDLE;
using HWND = struct HWND_*;
using HMENU = struct HMENU_*;
using HDC = struct HDC_*;
using HBITMAP = struct HBITMAP_*;
using HBRUSH = struct HBRUSH_*;
using HPEN = struct HPEN_*;
using HFONT = struct HFONT_*;
using HRGN = struct HRGN_*;
using HPALETTE = struct HPALETTE_*;
using HICON = struct HICON_*;
using HCURSOR = HICON;
using HHOOK = struct HHOOK_*;
using HRSRC = struct HRSRC_*;
using HIMAGELIST = struct HIMAGELIST_*;
using HKEY = struct HKEY_*;
using HMONITOR = struct HMONITOR_*;
using HACCEL = struct HACCEL_*;
using HINSTANCE = struct HINSTANCE_*; // a module's load address
using HMODULE = HINSTANCE;

#define INVALID_HANDLE_VALUE (reinterpret_cast<HANDLE>(intptr_t { -1 }))

using FARPROC = void (*)();

struct POINT {
    LONG x, y;
};

struct SIZE {
    LONG cx, cy;
};

struct RECT {
    LONG left, top, right, bottom;
};

using LPPOINT = POINT*;
using LPSIZE = SIZE*;
using LPRECT = RECT*;
using LPCRECT = const RECT*;

struct FILETIME {
    DWORD dwLowDateTime, dwHighDateTime;
};

constexpr WORD LOWORD(ULONG_PTR value) { return WORD(value & 0xFFFF); }
constexpr WORD HIWORD(ULONG_PTR value) { return WORD((value >> 16) & 0xFFFF); }
constexpr BYTE LOBYTE(ULONG_PTR value) { return BYTE(value & 0xFF); }
constexpr BYTE HIBYTE(ULONG_PTR value) { return BYTE((value >> 8) & 0xFF); }
constexpr LONG MAKELONG(int low, int high)
{
    return LONG((uint32_t(high) & 0xFFFF) << 16 | (uint32_t(low) & 0xFFFF));
}
constexpr WORD MAKEWORD(int low, int high) { return WORD((high & 0xFF) << 8 | (low & 0xFF)); }
constexpr LPARAM MAKELPARAM(int low, int high) { return LPARAM(uint32_t(MAKELONG(low, high))); }
constexpr WPARAM MAKEWPARAM(int low, int high) { return WPARAM(uint32_t(MAKELONG(low, high))); }

inline LPCSTR MAKEINTRESOURCEA(int number) { return reinterpret_cast<LPCSTR>(uintptr_t(WORD(number))); }
inline bool IS_INTRESOURCE(LPCSTR name) { return reinterpret_cast<uintptr_t>(name) >> 16 == 0; }

// Marks the functions that a library offers by name.
#define EXPORTED extern "C" __attribute__((visibility("default")))
