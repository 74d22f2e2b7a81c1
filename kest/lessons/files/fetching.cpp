#include "kest/lessons/files/fetching.h"

#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/boxes.h"
#include "kest/lessons/model/paths.h"

#include <atomic>
#include <map>
#include <mutex>
#include <urlmon.h>

NetfetchLibrary netfetch;
std::string (*WholeLessonName)(const std::string& name) = [](const std::string& name) { return name; };

static std::mutex downloadsLock;
static std::map<std::string, std::string> downloads; // local files by their address
static std::atomic<bool> isCancelled; // whoever cancels one doesn't want to wait for the next either

void ForgetDownloads()
{
    std::lock_guard hold(downloadsLock);
    downloads.clear();
}

void AllowDownloads() { isCancelled = false; }

// A cabinet stands for its last file. Each gets a folder of its own, where it can replace nothing.
static std::string Unpacked(const std::string& file)
{
    if (NameOf(file).find(".cab") == file.npos)
        return file;
    if (!netfetch.CabFileExtract) {
        YLPE_ErrorBox("Fatal Error: boxunpack.dll not found!\n");
        return "";
    }
    const std::string folder = NewCacheFolder();
    char last[Netfetch::pathSize];
    if (!folder.empty() && netfetch.CabFileExtract(file.c_str(), folder.c_str(), last))
        return last;
    RemoveDirectoryA(folder.c_str());
    return "";
}

static std::string CabinetOf(const std::string& address)
{
    const size_t end = std::min(address.find('?'), address.size());
    const size_t last = address.find_last_of("./\\", end);
    return address.substr(0, address[last] == '.' ? last : end) + ".cab" + address.substr(end);
}

static std::string Downloaded(const std::string& address)
{
    char file[longestName + 1];
    auto download = [&](const std::string& from) {
        SetLastError(NO_ERROR);
        return netfetch.WebURLDownloadToCacheFile(from.c_str(), file, sizeof file);
    };
    // Without a path, what looks like an extension is the end of the host's name.
    const bool hasPath = IsWebAddress(FolderOf(address)) && FolderOf(address) != address;
    if (!download(address)) {
        isCancelled = GetLastError() == ERROR_CANCELLED;
        if (isCancelled || !hasPath || !download(CabinetOf(address)))
            return "";
    }
    return Unpacked(file);
}

std::string LocalLessonFile(const std::string& given)
{
    const std::string name = WholeLessonName(given);
    if (!IsWebAddress(name))
        return Unpacked(name);
    if (std::lock_guard hold(downloadsLock); downloads.contains(name))
        return downloads[name];
    const std::string file = isCancelled ? "" : Downloaded(name);
    if (std::lock_guard hold(downloadsLock); !file.empty())
        downloads[name] = file;
    return file;
}

FilePointer YLPE_OpenLessonFile(const std::string& name, const char* mode)
{
    return OpenFilePath(LocalLessonFile(name), mode);
}
