// The desktop's objects: links to files.
#pragma once

#include <objbase.h>
#include <shellapi.h>
#include <winbase.h>

#pragma GCC visibility push(default)

constexpr GUID CLSID_ShellLink { 0x100 };
constexpr GUID IID_IShellLinkA { 0x101 };

#define SLGP_SHORTPATH 1

// A ".lnk" is a text file: the target's path, then a description. Its IPersistFile reads and writes it.
struct IShellLinkA : IUnknown {
    virtual HRESULT GetPath(LPSTR buffer, int size, WIN32_FIND_DATAA* found, DWORD flags) = 0;
    virtual HRESULT SetPath(LPCSTR path) = 0;
    virtual HRESULT GetDescription(LPSTR buffer, int size) = 0;
    virtual HRESULT SetDescription(LPCSTR description) = 0;
    virtual HRESULT Resolve(HWND owner, DWORD flags) = 0; // fails when the target isn't there
};

#pragma GCC visibility pop
