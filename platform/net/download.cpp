#include <urlmon.h>

#include <algorithm>
#include <clocale>
#include <cstring>
#include <curl/curl.h>
#include <openfile.h>
#include <windows.h>

#include "platform/base/clock.h"
#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/net/fetching.h"
#include "platform/net/fetchwindow.h"

using namespace Layer;

constexpr int64_t patience = 10'000'000; // microseconds without progress
constexpr int64_t progress = 10'000; // bytes; a server that sends a few now and then makes none
constexpr int reaction = 50; // milliseconds until somebody who cancels is heard
constexpr long mostRedirects = 10, statusOk = 200;
constexpr HRESULT unknownPacking = HRESULT(0x800C0100); // no caller sees it

namespace {

// Loaded on first use: with all its libraries it takes longer to load than the layer itself.
struct Curl {
#define CALL(name) decltype(curl_##name)* const name = MachineCall<decltype(curl_##name)>(file, "curl_" #name)
    static constexpr const char* file = "libcurl.so.4";
    CALL(global_init);
    CALL(easy_init);
    CALL(easy_setopt);
    CALL(easy_getinfo);
    CALL(easy_cleanup);
    CALL(multi_init);
    CALL(multi_add_handle);
    CALL(multi_perform);
    CALL(multi_poll);
    CALL(multi_info_read);
    CALL(multi_remove_handle);
    CALL(multi_cleanup);
#undef CALL
    const bool isReady = global_init && global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
};

struct Transfer {
    FILE* file;
    const int64_t largest;
    int64_t bytes = 0, bytesAtProgress = 0, lastProgress = ClockNow();
};

}

static size_t Store(char* block, size_t, size_t size, Transfer* transfer)
{
    transfer->bytes += size;
    if (transfer->bytes - transfer->bytesAtProgress >= progress) {
        transfer->bytesAtProgress = transfer->bytes;
        transfer->lastProgress = ClockNow();
    }
    return transfer->bytes <= transfer->largest ? fwrite(block, 1, size, transfer->file) : 0;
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

// Callers go by the extension, so the end of the name is what stays.
static std::string FileNameOf(std::string_view address)
{
    constexpr size_t longest = 60;
    address = address.substr(0, address.find_first_of("?#"));
    // Without a path the host, and a password before it, would be the name.
    const bool hasPath = std::ranges::count(address, '/') > 2;
    address.remove_prefix(hasPath ? address.rfind('/') + 1 : address.size());
    std::string name(address.substr(address.size() - std::min(address.size(), longest)));
    std::ranges::replace_if(
        name, [](unsigned char sign) { return !isalnum(sign) && sign != '.' && sign != '-'; }, '_');
    return name.find_first_not_of('.') == name.npos ? "download" : name;
}

// The calling thread does the transfer itself, and between its steps looks whether somebody cancels.
static HRESULT Perform(const Curl& curl, CURLM* all, const Transfer& transfer, const std::string& name)
{
    FetchWindow window("Fetching " + name);
    int running = 0, left = 0;
    while (curl.multi_perform(all, &running) == CURLM_OK && running) {
        if (ClockNow() - transfer.lastProgress >= patience)
            return INET_E_CONNECTION_TIMEOUT;
        if (window.IsCancelled())
            return E_ABORT;
        curl.multi_poll(all, nullptr, 0, reaction, nullptr);
    }
    const CURLMsg* end = curl.multi_info_read(all, &left);
    if (end && end->data.result == CURLE_PEER_FAILED_VERIFICATION)
        return INET_E_INVALID_CERTIFICATE;
    if (end && end->data.result == CURLE_BAD_CONTENT_ENCODING)
        return unknownPacking;
    return end && end->data.result == CURLE_OK ? S_OK : INET_E_DOWNLOAD_FAILURE;
}

enum class Packing { isUndone, stays };

static HRESULT Download(
    const std::string& address, FILE* file, int64_t largest, Packing packing = Packing::isUndone)
{
    static const Curl curl;
    CURL* request = curl.isReady ? curl.easy_init() : nullptr;
    if (!request)
        return INET_E_DOWNLOAD_FAILURE;
    // curl converts a server's name with umlauts (IDN) by its thread's locale.
    static const locale_t utf8 = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    const locale_t before = uselocale(utf8);
    HRESULT result = INET_E_DOWNLOAD_FAILURE;
    Transfer transfer = { file, largest };
    auto set
        = [&](CURLoption option, auto value) { return curl.easy_setopt(request, option, value) == CURLE_OK; };
    long status = 0;
    // Some servers refuse requests without a user agent, and some caches compress files unless told not to.
    // Curl checks certificates and sends a password to no other host by itself.
    if (set(CURLOPT_URL, Escaped(address).c_str()) && set(CURLOPT_PROTOCOLS_STR, "http,https")
        && set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https") && set(CURLOPT_FOLLOWLOCATION, 1L)
        && set(CURLOPT_MAXREDIRS, mostRedirects) && set(CURLOPT_FAILONERROR, 1L) && set(CURLOPT_NOSIGNAL, 1L)
        && set(CURLOPT_MAXFILESIZE_LARGE, curl_off_t(transfer.largest)) && set(CURLOPT_WRITEFUNCTION, Store)
        && set(CURLOPT_WRITEDATA, &transfer) && set(CURLOPT_USERAGENT, "CockpitTrainer/1.0")
        && set(CURLOPT_ACCEPT_ENCODING, "identity") && set(CURLOPT_QUICK_EXIT, 1L)
        && set(CURLOPT_HTTP_CONTENT_DECODING, long(packing == Packing::isUndone))) {
        CURLM* all = curl.multi_init();
        curl.multi_add_handle(all, request);
        result = Perform(curl, all, transfer, FileNameOf(address));
        curl.easy_getinfo(request, CURLINFO_RESPONSE_CODE, &status);
        curl.multi_remove_handle(all, request);
        curl.multi_cleanup(all);
    }
    curl.easy_cleanup(request);
    uselocale(before);
    // Some servers name a content encoding that doesn't exist, and send the file as it is.
    if (result == unknownPacking)
        return packing == Packing::isUndone && ftell(file) == 0
            ? Download(address, file, largest, Packing::stays)
            : INET_E_DOWNLOAD_FAILURE;
    const bool isWhole = status == statusOk && fflush(file) == 0;
    return result == S_OK && !isWhole ? INET_E_DOWNLOAD_FAILURE : result;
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
    HRESULT result = E_OUTOFMEMORY;
    if (path.size() < size) {
        const FilePointer file = OpenFilePath(path, "wbx");
        result = file ? Download(address, file.get(), RoomFor(path)) : E_FAIL;
    }
    if (result == S_OK) {
        GiveText(path, fileName, size);
        return S_OK;
    }
    DeleteFileA(path.c_str());
    RemoveDirectoryA(folder.c_str());
    SetLastError(result == E_ABORT                 ? ERROR_CANCELLED
            : result == INET_E_INVALID_CERTIFICATE ? ERROR_INTERNET_INVALID_CA
            : result == INET_E_CONNECTION_TIMEOUT  ? ERROR_INTERNET_TIMEOUT
                                                   : NO_ERROR);
    return result;
}
