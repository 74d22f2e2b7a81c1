// Files from web addresses, and the cache in which they lie until the program ends.
#pragma once

#include <objbase.h>
#include <string>

#pragma GCC visibility push(default)

#define INET_E_DOWNLOAD_FAILURE HRESULT(0x800C0008)

struct IBindStatusCallback;

// Only http and https, also after a redirect. Gives up after 10 s without progress and beyond 500 MB. Each
// file gets a folder of its own and keeps the address's last name, where that is a plain one.
HRESULT URLDownloadToCacheFileA(IUnknown* caller, LPCSTR address, LPSTR fileName, DWORD size, DWORD reserved,
    IBindStatusCallback* status);

// An empty folder in the cache that only the user can enter; an empty name when it can't be made.
std::string NewCacheFolder();
// Deletes all that this program has in the cache; its end does so too.
void EmptyDownloadCache();

#pragma GCC visibility pop
