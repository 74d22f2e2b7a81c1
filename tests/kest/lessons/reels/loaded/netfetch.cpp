// A netfetch.dll whose user waits for lessons, and cancels every other file.
#include <string_view>
#include <urlmon.h>
#include <windows.h>

static int cancelled;

EXPORTED int Cancelled() { return cancelled; }

EXPORTED int WebURLDownloadToCacheFile(const char* address, char* fileName, int capacity)
{
    if (std::string_view(address).ends_with(".xlp"))
        return URLDownloadToCacheFileA(nullptr, address, fileName, capacity, 0, nullptr) == S_OK;
    SetLastError(ERROR_CANCELLED);
    cancelled++;
    return 0;
}
