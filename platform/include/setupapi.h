// Unpacking cabinet files.
#pragma once

#include <windows.h>

#pragma GCC visibility push(default)

// The first parameter is a FILE_IN_CABINET_INFO_A, the answer a FILEOP. To abort, set the last error first.
#define SPFILENOTIFY_FILEINCABINET 0x11
// The first parameter is a FILEPATHS_A, the answer an error that ends the walk, or NO_ERROR.
#define SPFILENOTIFY_FILEEXTRACTED 0x13

#define FILEOP_ABORT 0
#define FILEOP_DOIT 1
#define FILEOP_SKIP 2

struct FILE_IN_CABINET_INFO_A {
    LPCSTR NameInCabinet;
    DWORD FileSize;
    char FullTargetName[MAX_PATH];
};

struct FILEPATHS_A {
    LPCSTR Target, Source;
};

using PSP_FILE_CALLBACK_A = UINT (*)(LPVOID context, UINT notification, UINT_PTR first, UINT_PTR second);

// Asks about all files before it writes the first, and unpacks no more than 500 MB. What it has made goes
// again when it fails. No file becomes executable.
BOOL SetupIterateCabinetA(LPCSTR cabinet, DWORD reserved, PSP_FILE_CALLBACK_A callback, LPVOID context);

#pragma GCC visibility pop
