// Files from web addresses, and the cache in which they lie until the program ends.
#pragma once

#include <objbase.h>
#include <string>

#pragma GCC visibility push(default)

#define E_ABORT HRESULT(0x80004004)
#define INET_E_DOWNLOAD_FAILURE HRESULT(0x800C0008)
#define INET_E_CONNECTION_TIMEOUT HRESULT(0x800C000B)
#define INET_E_INVALID_CERTIFICATE HRESULT(0x800C0019)
#define ERROR_CANCELLED 1223
#define ERROR_INTERNET_TIMEOUT 12002
#define ERROR_INTERNET_INVALID_CA 12045

struct IBindStatusCallback;

// Only http and https, also after a redirect. Gives up when 10 s bring less than 10 kB, beyond 500 MB, and
// where the cache would exceed 1 GB. After a second a window tells what is being fetched. Who cancels it
// there gets E_ABORT, and the last error is ERROR_CANCELLED; a thread that is to quit gets the same. A server
// that is too slow is ERROR_INTERNET_TIMEOUT, an untrusted certificate ERROR_INTERNET_INVALID_CA. Each file
// gets a folder of its own and keeps the address's last name, where that is a plain one.
HRESULT URLDownloadToCacheFileA(IUnknown* caller, LPCSTR address, LPSTR fileName, DWORD size, DWORD reserved,
    IBindStatusCallback* status);

// An empty folder in the cache that only the user can enter; an empty name when it can't be made.
std::string NewCacheFolder();
void RemoveCacheFolder(const std::string& folder); // with all that lies in it
bool HasCacheRoom(); // for the largest file that may be fetched
// Deletes all that this program has in the cache; its end does so too.
void EmptyDownloadCache();

#pragma GCC visibility pop
