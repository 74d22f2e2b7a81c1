// The desktop's objects: links to files, and the folder that holds everything.
#pragma once

#include <objbase.h>
#include <shellapi.h>
#include <winbase.h>

#pragma GCC visibility push(default)

constexpr GUID CLSID_ShellLink { 0x100 };
constexpr GUID IID_IShellLinkA { 0x101 }, IID_IShellFolder { 0x102 }, IID_IShellIconOverlay { 0x103 };

#define SLGP_SHORTPATH 1

// A ".lnk" is a text file: the target's path, then a description. Its IPersistFile reads and writes it.
struct IShellLinkA : IUnknown {
    virtual HRESULT GetPath(LPSTR buffer, int size, WIN32_FIND_DATAA* found, DWORD flags) = 0;
    virtual HRESULT SetPath(LPCSTR path) = 0;
    virtual HRESULT GetDescription(LPSTR buffer, int size) = 0;
    virtual HRESULT SetDescription(LPCSTR description) = 0;
    virtual HRESULT Resolve(HWND owner, DWORD flags) = 0; // fails when the target isn't there
};

struct ITEMIDLIST; // stands for a file; SHGetMalloc's object frees it
using LPITEMIDLIST = ITEMIDLIST*;

struct IShellFolder : IUnknown {
    virtual HRESULT ParseDisplayName(
        HWND owner, void* context, LPWSTR path, ULONG* eaten, LPITEMIDLIST* item, ULONG* attributes)
        = 0;
};

// Of the desktop's folder. S_FALSE for a file whose icon has no overlay.
struct IShellIconOverlay : IUnknown {
    virtual HRESULT GetOverlayIndex(const ITEMIDLIST* item, int* overlay) = 0;
};

HRESULT SHGetDesktopFolder(IShellFolder** folder);
HRESULT SHGetMalloc(IMalloc** allocator);

#pragma GCC visibility pop
