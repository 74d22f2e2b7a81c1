// A netfetch.dll whose user waits for lessons, and cancels every other file. Of some its server says nothing.
#include <cstring>
#include <string_view>
#include <urlmon.h>
#include <windows.h>

static int cancelled, unanswered;

EXPORTED int Cancelled() { return cancelled; }
EXPORTED int Unanswered() { return unanswered; }

EXPORTED int WebURLDownloadToCacheFile(const char* address, char* fileName, int capacity)
{
    if (strstr(address, "silent")) {
        SetLastError(ERROR_INTERNET_TIMEOUT);
        unanswered++;
        return 0;
    }
    if (std::string_view(address).ends_with(".xlp"))
        return URLDownloadToCacheFileA(nullptr, address, fileName, capacity, 0, nullptr) == S_OK;
    SetLastError(ERROR_CANCELLED);
    cancelled++;
    return 0;
}
