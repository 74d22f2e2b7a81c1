#include <urlmon.h>

#include <algorithm>
#include <cstring>
#include <curl/curl.h>
#include <openfile.h>
#include <windows.h>

#include "platform/base/clock.h"
#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/net/fetching.h"

using namespace Layer;

constexpr int64_t patience = 10'000'000; // microseconds without progress
constexpr long mostRedirects = 10, statusOk = 200;

namespace {

// With all that it stands on it takes longer to load than the layer itself.
struct Curl {
#define CALL(name) decltype(curl_##name)* const name = MachineCall<decltype(curl_##name)>(file, "curl_" #name)
    static constexpr const char* file = "libcurl.so.4";
    CALL(global_init);
    CALL(easy_init);
    CALL(easy_setopt);
    CALL(easy_perform);
    CALL(easy_getinfo);
    CALL(easy_cleanup);
#undef CALL
    const bool isReady = global_init && global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
};

struct Transfer {
    FILE* file;
    int64_t bytes = 0, lastProgress = ClockNow();
};

}

static size_t Store(char* block, size_t, size_t size, Transfer* transfer)
{
    transfer->bytes += size;
    transfer->lastProgress = ClockNow();
    return transfer->bytes <= largestDownload ? fwrite(block, 1, size, transfer->file) : 0;
}

static int HasStalled(Transfer* transfer, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    return ClockNow() - transfer->lastProgress >= patience;
}

// Blanks and letters beyond ASCII may stand in a name, but not in a request.
static std::string Escaped(const std::string& address)
{
    std::string escaped;
    for (const unsigned char byte : ToUtf8(address)) {
        char spelled[4];
        snprintf(spelled, sizeof spelled, byte > ' ' && byte < 0x7F ? "%c" : "%%%02X", byte);
        escaped += spelled;
    }
    return escaped;
}

static bool Download(const std::string& address, FILE* file)
{
    static const Curl curl;
    CURL* request = curl.isReady ? curl.easy_init() : nullptr;
    if (!request)
        return false;
    Transfer transfer = { file };
    auto set
        = [&](CURLoption option, auto value) { return curl.easy_setopt(request, option, value) == CURLE_OK; };
    long status = 0;
    // Certificates are checked, and a password goes to no other host, unless one asks otherwise.
    if (set(CURLOPT_URL, Escaped(address).c_str()) && set(CURLOPT_PROTOCOLS_STR, "http,https")
        && set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https") && set(CURLOPT_FOLLOWLOCATION, 1L)
        && set(CURLOPT_MAXREDIRS, mostRedirects) && set(CURLOPT_FAILONERROR, 1L) && set(CURLOPT_NOSIGNAL, 1L)
        && set(CURLOPT_MAXFILESIZE_LARGE, curl_off_t(largestDownload)) && set(CURLOPT_WRITEFUNCTION, Store)
        && set(CURLOPT_WRITEDATA, &transfer) && set(CURLOPT_NOPROGRESS, 0L)
        && set(CURLOPT_XFERINFOFUNCTION, HasStalled) && set(CURLOPT_XFERINFODATA, &transfer)
        && curl.easy_perform(request) == CURLE_OK)
        curl.easy_getinfo(request, CURLINFO_RESPONSE_CODE, &status);
    curl.easy_cleanup(request);
    return status == statusOk && fflush(file) == 0;
}

// Callers go by the extension, so the end of the name is what stays.
static std::string FileNameOf(std::string_view address)
{
    constexpr size_t longest = 60;
    address = address.substr(0, address.find_first_of("?#"));
    const bool hasPath
        = std::ranges::count(address, '/') > 2; // else the host and a password would be the name
    address.remove_prefix(hasPath ? address.rfind('/') + 1 : address.size());
    std::string name(address.substr(address.size() - std::min(address.size(), longest)));
    std::ranges::replace_if(
        name, [](unsigned char sign) { return !isalnum(sign) && sign != '.' && sign != '-'; }, '_');
    return name.find_first_not_of('.') == name.npos ? "download" : name;
}

HRESULT URLDownloadToCacheFileA(
    IUnknown*, LPCSTR address, LPSTR fileName, DWORD size, DWORD, IBindStatusCallback*)
{
    if (!address || !fileName || !strstr(address, "://"))
        return E_INVALIDARG;
    const std::string folder = NewCacheFolder();
    if (folder.empty())
        return E_FAIL;
    const std::string path = folder + '\\' + FileNameOf(address);
    const bool fits = path.size() < size;
    if (const FilePointer file = OpenFilePath(path, "wbx"); fits && file && Download(address, file.get())) {
        GiveText(path, fileName, size);
        return S_OK;
    }
    DeleteFileA(path.c_str());
    RemoveDirectoryA(folder.c_str());
    return fits ? INET_E_DOWNLOAD_FAILURE : E_OUTOFMEMORY;
}
