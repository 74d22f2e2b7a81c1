#include "netfetch/netfetch.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <setupapi.h>
#include <urlmon.h>

static std::atomic<IUnknown*> controllingObject;

EXPORTED IUnknown* WebSetControllingUnknown(IUnknown* object) { return controllingObject = object; }

EXPORTED int WebURLDownloadToCacheFile(const char* address, char* fileName, int capacity)
{
    std::string request = address;
    std::ranges::replace(request, '\\', '/');
    return request.size() < MAX_PATH && capacity > 0
        && URLDownloadToCacheFileA(controllingObject, request.c_str(), fileName, capacity, 0, nullptr)
        == S_OK;
}

namespace {

struct Extraction {
    std::string lastTarget, folder;
};

}

static bool StaysInFolder(std::string_view name)
{
    return name.find_first_of("\\/") != 0 && name.find(':') == name.npos && name.find("..") == name.npos;
}

static UINT AnswerCabinet(LPVOID context, UINT notification, UINT_PTR first, UINT_PTR)
{
    if (notification != SPFILENOTIFY_FILEINCABINET)
        return NO_ERROR;
    auto& [target, folder] = *static_cast<Extraction*>(context);
    auto& file = *reinterpret_cast<FILE_IN_CABINET_INFO_A*>(first);
    target = folder + '\\' + file.NameInCabinet;
    if (!StaysInFolder(file.NameInCabinet) || target.size() >= Netfetch::pathSize) {
        SetLastError(ERROR_INVALID_NAME);
        return FILEOP_ABORT;
    }
    strcpy(file.FullTargetName, target.c_str());
    return FILEOP_DOIT;
}

// The message names YLPE_DrawBitmap on purpose, although no bitmap is drawn here.
static void ShowLastError()
{
    const DWORD error = GetLastError();
    if (error == NO_ERROR || error == ERROR_CANCELLED)
        return;
    char reason[256] = "";
    FormatMessageA(FORMAT_MESSAGE_FROM_SYSTEM, nullptr, error, 0, reason, sizeof reason, nullptr);
    MessageBoxA(GetActiveWindow(), (std::string("YLPE_DrawBitmap(): ") + reason).c_str(), nullptr, MB_OK);
}

EXPORTED int CabFileExtract(const char* cabinet, const char* folder, char* lastFile)
{
    if (!strstr(cabinet, ".cab") || strlen(cabinet) >= Netfetch::pathSize)
        return 0;
    Extraction extraction = { cabinet, folder };
    if (!SetupIterateCabinetA(cabinet, 0, AnswerCabinet, &extraction)) {
        ShowLastError();
        return 0;
    }
    strcpy(lastFile, extraction.lastTarget.c_str());
    return 1;
}
