// The cache lies on the user's own drive: a folder for each process, named by its id, with numbered folders.
#include <urlmon.h>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <filesystem>
#include <mutex>
#include <openfile.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/files/paths.h"
#include "platform/net/fetching.h"

using namespace Layer;

static void RemoveFolder(const std::string& native)
{
    std::error_code failure; // the next program tries again
    std::filesystem::remove_all(native, failure);
}

// Of programs that were killed; one of them may have had this process's id.
static void RemoveLeftOvers(const std::string& cache)
{
    for (const std::string& name : ListFolder(cache)) {
        const int process = atoi(name.c_str());
        if (process <= 0 || name != std::to_string(process))
            continue;
        if (process == getpid() || (kill(process, 0) != 0 && errno == ESRCH))
            RemoveFolder(cache + "/" + name);
    }
}

namespace {

class Cache {
public:
    ~Cache() { Empty(); }

    std::string NewFolder()
    {
        std::lock_guard hold(lock);
        if (own.empty() && !Open())
            return "";
        const std::string folder = own + "/" + std::to_string(++folders);
        return mkdir(folder.c_str(), S_IRWXU) == 0 ? ShownPath(folder) : "";
    }

    void Remove(const std::string& folder)
    {
        std::lock_guard hold(lock);
        if (Holds(folder))
            RemoveFolder(folder);
    }

    int64_t RoomFor(const std::string& file)
    {
        std::lock_guard hold(lock);
        return Holds(file) ? std::clamp<int64_t>(largestCache - Size(), 0, largestDownload) : largestDownload;
    }

    void Empty()
    {
        std::lock_guard hold(lock);
        if (!own.empty())
            RemoveFolder(own);
        own.clear();
    }

private:
    bool Holds(const std::string& native) const { return !own.empty() && native.starts_with(own + "/"); }

    int64_t Size() const
    {
        int64_t bytes = 0;
        std::error_code failure; // of what goes meanwhile
        for (std::filesystem::recursive_directory_iterator at(own, failure), end; !failure && at != end;
             at.increment(failure)) {
            if (at->is_regular_file(failure))
                bytes += int64_t(at->file_size(failure));
        }
        return bytes;
    }

    bool Open()
    {
        const std::string cache = OwnDrive() + "/Download cache";
        std::error_code failure; // shows with the folder in it
        std::filesystem::create_directories(cache, failure);
        RemoveLeftOvers(cache);
        const std::string folder = cache + "/" + std::to_string(getpid());
        if (mkdir(folder.c_str(), S_IRWXU) == 0)
            own = folder;
        return !own.empty();
    }

    std::mutex lock;
    std::string own; // native; empty while the program has nothing in the cache
    int folders = 0;
};

Cache cache;

}

int64_t Layer::RoomFor(const std::string& path) { return cache.RoomFor(NativePath(path)); }

std::string NewCacheFolder() { return cache.NewFolder(); }

void RemoveCacheFolder(const std::string& folder) { cache.Remove(NativePath(folder)); }

void EmptyDownloadCache() { cache.Empty(); }
