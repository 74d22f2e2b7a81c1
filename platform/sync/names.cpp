#include "platform/sync/names.h"

#include <algorithm>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <mutex>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/random.h>
#include <sys/stat.h>
#include <unistd.h>
#include <winbase.h>

namespace Layer {

// What this process needs to take part: a private folder with a file for each name, and the gate, a file
// whose lock orders all changes and whose first word is the bell. The kernel frees locks when their process
// dies.
struct NameRoom {
    std::mutex lock; // the gate's lock counts for the whole process
    std::string folder, set;
    int gate = -1;
    std::atomic<uint32_t>* bell = nullptr;

    NameRoom();
    bool Open(const std::string& place);
    void RemoveLeftOvers();
};

static NameRoom& Room()
{
    static NameRoom& room = *new NameRoom;
    return room;
}

// Where the machine gives no private folder for the names, this process keeps them to itself.
bool NamesArePrivate()
{
    static const bool arePrivate
        = std::string_view(getenv("LAYER_NAMES") ?: "") == "private" || Room().gate < 0;
    return arePrivate;
}

// A number that no other process has had or will have, in the upper half.
static int64_t ProcessKey()
{
    static const int64_t key = [] {
        uint32_t random = 0;
        if (getrandom(&random, sizeof random, 0) != sizeof random)
            random = uint32_t(getpid());
        return int64_t { random >> 2 } << 32;
    }();
    return key;
}

static bool LockFile(int file, int operation)
{
    int result;
    while ((result = flock(file, operation)) != 0 && errno == EINTR) { }
    return result == 0;
}

static int OpenOwn(const std::string& path)
{
    return open(path.c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600);
}

// Nobody else may have prepared the folder for us.
static bool IsPrivateFolder(const std::string& path)
{
    mkdir(path.c_str(), 0700);
    struct stat info;
    return lstat(path.c_str(), &info) == 0 && S_ISDIR(info.st_mode) && info.st_uid == geteuid()
        && (info.st_mode & 077) == 0;
}

static bool HasRoomForNames(const std::string& folder)
{
    const std::string trial = folder + "/trial";
    const int file = OpenOwn(trial);
    const bool hasRoom = posix_fallocate(file, 0, 1 << 20) == 0;
    unlink(trial.c_str());
    close(file);
    return hasRoom;
}

NameRoom::NameRoom()
{
    const char* wanted = getenv("LAYER_NAMES");
    set = wanted ? wanted : "";

    if (Open("/dev/shm") || Open("/tmp"))
        RemoveLeftOvers();
    else
        bell = new std::atomic<uint32_t>(0);
}

// The gate's bytes are allocated at once: where the disk is full, writing to mapped memory ends the program.
bool NameRoom::Open(const std::string& place)
{
    folder = place + "/trainer-" + std::to_string(geteuid());
    const int file = IsPrivateFolder(folder) && HasRoomForNames(folder) ? OpenOwn(folder + "/gate") : -1;
    if (file < 0)
        return false;
    void* word = posix_fallocate(file, 0, sizeof *bell) == 0
        ? mmap(nullptr, sizeof *bell, PROT_READ | PROT_WRITE, MAP_SHARED, file, 0)
        : MAP_FAILED;
    if (word == MAP_FAILED) {
        close(file);
        return false;
    }
    gate = file;
    bell = static_cast<std::atomic<uint32_t>*>(word);
    return true;
}

// Files of processes that were killed.
void NameRoom::RemoveLeftOvers()
{
    LockFile(gate, LOCK_EX);
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
        int file = entry.path().filename() == "gate" ? -1 : OpenOwn(entry.path());
        if (file < 0)
            continue;
        if (LockFile(file, LOCK_EX | LOCK_NB))
            unlink(entry.path().c_str());
        close(file);
    }
    LockFile(gate, LOCK_UN);
}

void LockNames()
{
    Room().lock.lock();
    LockFile(Room().gate, LOCK_EX);
}

void UnlockNames()
{
    LockFile(Room().gate, LOCK_UN);
    Room().lock.unlock();
}

struct NameGate {
    NameGate() { LockNames(); }
    ~NameGate() { UnlockNames(); }
};

std::atomic<uint32_t>& Bell() { return *Room().bell; }

// Names hold any character and any length, file names don't. Other versions look for the same file.
static uint64_t Hash(std::string_view text)
{
    uint64_t hash = 0xCBF29CE484222325;
    for (char character : text)
        hash = (hash ^ uint8_t(character)) * 0x100000001B3;
    return hash;
}

std::unique_ptr<NamedMemory> NamedMemory::Open(std::string_view kind, std::string_view name, size_t size,
    const std::function<void(void* bytes)>& prepare)
{
    auto memory = std::make_unique<NamedMemory>();
    if (NamesArePrivate()) {
        memory->OpenPrivate(std::string(kind) + '\n' + std::string(name), size, prepare);
        return memory;
    }
    NameRoom& room = Room();
    uint64_t hash = Hash(std::string(kind) + '\n' + room.set + '\n' + std::string(name));
    memory->path = room.folder + "/" + std::string(kind) + "-" + std::to_string(hash);
    memory->bell = 1u << (hash >> 59); // the same in all versions

    NameGate gate;
    memory->file = OpenOwn(memory->path);
    memory->existed = !LockFile(memory->file, LOCK_EX | LOCK_NB);
    struct stat info;
    bool sized
        = memory->existed || (ftruncate(memory->file, 0) == 0 && posix_fallocate(memory->file, 0, size) == 0);
    memory->size = sized && fstat(memory->file, &info) == 0 ? info.st_size : 0;
    memory->bytes = mmap(nullptr, memory->size, PROT_READ | PROT_WRITE, MAP_SHARED, memory->file, 0);
    if (memory->bytes == MAP_FAILED) {
        SetLastError(ERROR_NOT_ENOUGH_MEMORY);
        return nullptr;
    }
    if (!memory->existed && prepare)
        prepare(memory->bytes);
    LockFile(memory->file, LOCK_SH);
    return memory;
}

// No other process takes part, so there is neither a file nor a gate nor a bell.
void NamedMemory::OpenPrivate(
    const std::string& key, size_t wantedSize, const std::function<void(void* bytes)>& prepare)
{
    static auto& lock = *new std::mutex;
    static auto& names = *new std::map<std::string, std::weak_ptr<std::vector<char>>>;
    std::lock_guard hold(lock);
    std::erase_if(names, [](const auto& name) { return name.second.expired(); });
    privateBytes = names[key].lock();
    existed = privateBytes != nullptr;
    if (!existed)
        names[key] = privateBytes = std::make_shared<std::vector<char>>(wantedSize);
    bytes = privateBytes->data();
    size = privateBytes->size();
    bell = 0;
    if (!existed && prepare)
        prepare(bytes);
}

NamedMemory::~NamedMemory()
{
    if (privateBytes)
        return;
    if (bytes != MAP_FAILED)
        munmap(bytes, size);
    if (file < 0)
        return;
    NameGate gate;
    LockFile(file, LOCK_UN); // by hand: a program that starts just now may still hold the file open
    if (LockFile(file, LOCK_EX | LOCK_NB))
        unlink(path.c_str());
    close(file);
}

int64_t HolderKey(uint32_t thread) { return ProcessKey() + thread; }

// A holder locks the byte of its number, far beyond the end of the gate's file.
static struct flock ByteOf(int64_t key, short type)
{
    struct flock byte = {};
    byte.l_type = type;
    byte.l_whence = SEEK_SET;
    byte.l_start = key;
    byte.l_len = 1;
    return byte;
}

void ShowHolder(int64_t key)
{
    struct flock byte = ByteOf(key, F_WRLCK);
    fcntl(Room().gate, F_OFD_SETLK, &byte);
}

void HideHolder(int64_t key)
{
    struct flock byte = ByteOf(key, F_UNLCK);
    fcntl(Room().gate, F_OFD_SETLK, &byte);
}

bool HolderLives(int64_t key)
{
    struct flock byte = ByteOf(key, F_WRLCK);
    return fcntl(Room().gate, F_OFD_GETLK, &byte) == 0 && byte.l_type != F_UNLCK;
}

}
