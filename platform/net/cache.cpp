// The cache lies on the user's own drive: a folder for each program that runs, with numbered folders.
#include <urlmon.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <mutex>
#include <ownfolder.h>
#include <sys/stat.h>

#include "platform/files/paths.h"
#include "platform/net/fetching.h"

using namespace Layer;

static void RemoveFolder(const std::string& native)
{
    std::error_code failure; // the next program tries again
    std::filesystem::remove_all(native, failure);
}

// Earlier versions named their folders by the process alone. On another machine one may still run.
static void RemoveEarlierVersions(const std::string& native)
{
    using namespace std::filesystem;
    std::error_code failure;
    for (const std::string& name : ListFolder(native)) {
        const file_time_type lastUse = last_write_time(native + "/" + name, failure);
        if (!failure && name.find_first_not_of("0123456789") == name.npos
            && file_time_type::clock::now() - lastUse > std::chrono::days(1))
            RemoveFolder(native + "/" + name);
    }
}

// Folders of programs that were killed.
static void RemoveLeftOvers(const std::string& cache, const char* name)
{
    for (const std::string& folder : FoldersWithOwners(cache, name)) {
        if (const FilePointer lock = HoldFolder(folder))
            RemoveFolder(NativePath(folder));
    }
}

namespace {

class Cache {
public:
    ~Cache() { Empty(); }

    std::string NewFolder()
    {
        std::lock_guard hold(lock);
        if (own.path.empty() && !Open())
            return "";
        const std::string folder = own.path + "\\" + std::to_string(++folders);
        return mkdir(NativePath(folder).c_str(), S_IRWXU) == 0 ? folder : "";
    }

    void Remove(const std::string& native)
    {
        std::lock_guard hold(lock);
        if (Holds(native))
            RemoveFolder(native);
    }

    int64_t RoomFor(const std::string& native)
    {
        std::lock_guard hold(lock);
        return Holds(native) ? std::clamp<int64_t>(largestCache - Size(), 0, largestDownload)
                             : largestDownload;
    }

    bool HasRoom()
    {
        std::lock_guard hold(lock);
        return own.path.empty() || largestCache - Size() >= largestDownload;
    }

    void Empty()
    {
        std::lock_guard hold(lock);
        if (!own.path.empty())
            RemoveFolder(NativePath(own.path));
        own = {};
    }

private:
    bool Holds(const std::string& native) const
    {
        return !own.path.empty() && native.starts_with(NativePath(own.path) + "/");
    }

    int64_t Size() const
    {
        int64_t bytes = 0;
        std::error_code failure; // a file may go meanwhile
        for (std::filesystem::recursive_directory_iterator at(NativePath(own.path), failure), end;
             !failure && at != end; at.increment(failure)) {
            if (at->is_regular_file(failure))
                bytes += int64_t(at->file_size(failure));
        }
        return bytes;
    }

    bool TakeIn(const std::string& parent, const char* name)
    {
        RemoveLeftOvers(ShownPath(parent), name);
        own = TakeFolder(ShownPath(parent), name);
        return !own.path.empty();
    }

    bool Open()
    {
        const std::string cache = OwnDrive() + "/Download cache";
        std::error_code failure; // shows when a folder in it is made
        std::filesystem::create_directories(cache, failure);
        RemoveEarlierVersions(cache);
        // Some homes' disks know no locks. The temporary folder has other folders named "trainer-NUMBER".
        return TakeIn(cache, "trainer-")
            || TakeIn(std::filesystem::temp_directory_path(failure), "trainer-downloads-");
    }

    std::mutex lock;
    OwnFolder own; // none while the program has nothing in the cache
    int folders = 0;
};

Cache cache;

}

int64_t Layer::RoomFor(const std::string& path) { return cache.RoomFor(NativePath(path)); }

std::string NewCacheFolder() { return cache.NewFolder(); }

void RemoveCacheFolder(const std::string& folder) { cache.Remove(NativePath(folder)); }

bool HasCacheRoom() { return cache.HasRoom(); }

void EmptyDownloadCache() { cache.Empty(); }
