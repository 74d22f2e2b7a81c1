#include "kest/lessons/files/fetching.h"

#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/boxes.h"
#include "kest/lessons/model/paths.h"

#include <map>
#include <mutex>
#include <urlmon.h>
#include <utility>
#include <windows.h>

NetfetchLibrary netfetch;
std::string (*WholeLessonName)(const std::string& name) = [](const std::string& name) { return name; };

static std::mutex downloadsLock;
static std::map<std::string, std::string> downloads; // local files by address or cabinet's version
static std::vector<std::string> folders; // in the cache, with all that has been fetched and unpacked

void ForgetDownloads()
{
    std::lock_guard hold(downloadsLock);
    downloads.clear();
    for (const std::string& folder : std::exchange(folders, {}))
        RemoveCacheFolder(folder);
}

void ForgetDownload(const std::string& file)
{
    std::lock_guard hold(downloadsLock);
    std::erase_if(downloads, [&](const auto& entry) { return entry.second == file; });
}

void KeepDownload(const std::string& file)
{
    std::lock_guard hold(downloadsLock);
    std::erase_if(folders, [&](const std::string& folder) { return file.starts_with(folder + '\\'); });
}

static void NoteFolder(const std::string& folder)
{
    std::lock_guard hold(downloadsLock);
    folders.push_back(folder);
}

// A lesson may have more films than the cache holds: the oldest are deleted to make room for the next one.
static void MakeRoom()
{
    std::lock_guard hold(downloadsLock);
    while (!folders.empty() && !HasCacheRoom()) {
        const std::string oldest = folders.front();
        std::erase_if(downloads, [&](const auto& entry) { return entry.second.starts_with(oldest + '\\'); });
        folders.erase(folders.begin());
        RemoveCacheFolder(oldest);
    }
}

// Whoever cancels one download doesn't want to wait for others that are asked for together with it either.
static thread_local std::optional<int32_t> cancelledAt; // moves on with each download refused since

void AllowDownloads() { cancelledAt.reset(); }

// In frames while a lesson plays, for a message box may hold a frame for long; in ms in the editor.
static int32_t Now() { return engine.player ? engine.frames : LessonClock(); }

static void NoteCancel()
{
    if (GetLastError() == ERROR_CANCELLED)
        cancelledAt = Now();
}

static bool IsStillCancelled()
{
    const int32_t together = engine.player ? 5 : 1500; // frames or ms; a later request is fetched again
    if (!cancelledAt || Now() - *cancelledAt >= together)
        return false;
    cancelledAt = Now();
    return true;
}

static bool IsCabinet(const std::string& file) { return NameOf(file).find(".cab") != file.npos; }

// A cabinet stands for its last file. Each is unpacked into its own folder, where it can replace nothing.
static std::string Unpacked(const std::string& file)
{
    if (!IsCabinet(file))
        return file;
    if (!netfetch.CabFileExtract) {
        YLPE_ErrorBox("Fatal Error: boxunpack.dll not found!\n");
        return "";
    }
    MakeRoom();
    const std::string folder = NewCacheFolder();
    char last[Netfetch::pathSize];
    SetLastError(NO_ERROR);
    if (!folder.empty() && netfetch.CabFileExtract(file.c_str(), folder.c_str(), last)) {
        NoteFolder(folder);
        return last;
    }
    NoteCancel();
    RemoveCacheFolder(folder);
    return "";
}

static std::string CabinetOf(const std::string& address)
{
    const size_t end = std::min(address.find('?'), address.size());
    const size_t last = address.find_last_of("./\\", end);
    return address.substr(0, address[last] == '.' ? last : end) + ".cab" + address.substr(end);
}

static bool IsWebPage(const std::string& file)
{
    char start[512] = "";
    if (const FilePointer opened = OpenFilePath(file, "rb"))
        fread(start, 1, sizeof start - 1, opened.get());
    const std::string text = LowerCase(start);
    return text.find("<!doctype html") != text.npos || text.find("<html") != text.npos;
}

static std::string Downloaded(const std::string& address, WebPages pages)
{
    char file[longestName + 1];
    MakeRoom();
    auto download = [&](const std::string& from) {
        SetLastError(NO_ERROR);
        if (!netfetch.WebURLDownloadToCacheFile(from.c_str(), file, sizeof file))
            return false;
        if (pages == WebPages::areWanted || !IsWebPage(file))
            return true;
        RemoveCacheFolder(FolderOf(file));
        return false;
    };
    // Without a path, what looks like an extension is the end of the host's name.
    const bool hasPath = IsWebAddress(FolderOf(address)) && FolderOf(address) != address;
    auto isWaitOver
        = [] { return GetLastError() == ERROR_CANCELLED || GetLastError() == ERROR_INTERNET_TIMEOUT; };
    if (!download(address) && (isWaitOver() || !hasPath || !download(CabinetOf(address)))) {
        NoteCancel();
        return "";
    }
    const std::string unpacked = Unpacked(file);
    if (unpacked == file)
        NoteFolder(FolderOf(file));
    else
        RemoveCacheFolder(FolderOf(file)); // the cabinet has done its work
    return unpacked;
}

// Its name and date: a cabinet on the disk may be replaced while the trainer runs.
static std::string VersionOf(const std::string& cabinet)
{
    WIN32_FIND_DATAA found {};
    FindClose(FindFirstFileA(cabinet.c_str(), &found));
    const FILETIME written = found.ftLastWriteTime;
    return Printed("%s %u %u", cabinet.c_str(), written.dwHighDateTime, written.dwLowDateTime);
}

std::string LocalLessonFile(const std::string& given, WebPages pages)
{
    const std::string name = WholeLessonName(given);
    const bool isRemote = IsWebAddress(name);
    if (!isRemote && !IsCabinet(name))
        return name;
    const std::string version = isRemote ? name : VersionOf(name);
    if (std::lock_guard hold(downloadsLock); downloads.contains(version))
        return downloads[version];
    const std::string file = !isRemote ? Unpacked(name) : IsStillCancelled() ? "" : Downloaded(name, pages);
    if (std::lock_guard hold(downloadsLock); !file.empty())
        downloads[version] = file;
    return file;
}

FilePointer YLPE_OpenLessonFile(const std::string& name, const char* mode)
{
    return OpenFilePath(LocalLessonFile(name), mode);
}
