// What the desktop knows of files: their icons and names, and what opens them.
#pragma once

#include <winuser.h>

#pragma GCC visibility push(default)

#define SHGFI_LARGEICON 0
#define SHGFI_SMALLICON 1
#define SHGFI_OPENICON 2
#define SHGFI_USEFILEATTRIBUTES 0x10 // the file needn't be there
#define SHGFI_ICON 0x100
#define SHGFI_DISPLAYNAME 0x200
#define SHGFI_SYSICONINDEX 0x4000 // the result is the system's image list

struct SHFILEINFOA {
    HICON hIcon;
    int iIcon;
    DWORD dwAttributes;
    char szDisplayName[MAX_PATH];
    char szTypeName[80];
};

DWORD_PTR SHGetFileInfoA(LPCSTR path, DWORD attributes, SHFILEINFOA* info, UINT size, UINT flags);

#define SE_ERR_FNF 2
#define SE_ERR_NOASSOC 31

// "open", of a file or a web address. A value above 32 is a success.
HINSTANCE ShellExecuteA(HWND owner, LPCSTR verb, LPCSTR file, LPCSTR parameters, LPCSTR folder, int show);

#define SEE_MASK_NOCLOSEPROCESS 0x40 // the caller wants the handle, and closes it

struct SHELLEXECUTEINFOA {
    DWORD cbSize;
    ULONG fMask;
    HWND hwnd;
    LPCSTR lpVerb, lpFile, lpParameters, lpDirectory;
    int nShow;
    HINSTANCE hInstApp; // what ShellExecuteA answers
    HANDLE hProcess; // what opens it: with another exit code than 0 it couldn't. Null without a desktop
};

BOOL ShellExecuteExA(SHELLEXECUTEINFOA* info);
BOOL GetExitCodeProcess(HANDLE process, DWORD* code); // STILL_ACTIVE until it has ended

#pragma GCC visibility pop
