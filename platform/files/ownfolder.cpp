#include <ownfolder.h>

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <linux/magic.h>
#include <sys/stat.h>
#include <sys/vfs.h>
#include <unistd.h>

#include "platform/files/failure.h"
#include "platform/files/owner.h"
#include "platform/files/paths.h"

using namespace Layer;

constexpr const char* lockName = "/.owner"; // tells the machine that had the folder last

// One byte beyond all content: some servers let nobody else read what is locked. Only this kind of lock is
// known to other machines and to the server itself.
bool Layer::LockForOwner(int file)
{
    struct flock byte = {};
    byte.l_type = F_WRLCK;
    byte.l_whence = SEEK_SET;
    byte.l_start = 1 << 30;
    byte.l_len = 1;
    if (fcntl(file, F_OFD_SETLK, &byte) == 0)
        return true;
    if (errno == EACCES) // as some servers put it
        errno = EAGAIN;
    return false;
}

// Its name, and below it a number that stays when it gets another name, as a laptop may from each network.
static std::string ThisMachine()
{
    char name[256] = "";
    gethostname(name, sizeof name - 1);
    return std::string(name) + '\n' + ReadWholeFile("/etc/machine-id").value_or("");
}

// Else other machines may have folders there, and all that were copied from one have its number.
static bool IsOnOwnDisk(const std::string& folder)
{
    constexpr long zfs = 0x2FC12FC1,
                   own[] = { EXT4_SUPER_MAGIC, BTRFS_SUPER_MAGIC, XFS_SUPER_MAGIC, F2FS_SUPER_MAGIC, zfs,
                       ECRYPTFS_SUPER_MAGIC, OVERLAYFS_SUPER_MAGIC, TMPFS_MAGIC };
    struct statfs system = {};
    return statfs(NativePath(folder).c_str(), &system) == 0 && std::ranges::count(own, system.f_type);
}

enum class Owner { thisMachine, thisMachineRenamed, another };

static Owner LastOwnerOf(const std::string& folder)
{
    const std::string owner = ReadWholeFile(folder + lockName).value_or(""), machine = ThisMachine();
    auto nameIn = [](const std::string& text) { return text.substr(0, text.find('\n')); };
    if (nameIn(owner) == nameIn(machine))
        return Owner::thisMachine;
    const std::string number = machine.substr(machine.find('\n'));
    const bool isRenamed = number.size() > 1 && owner.ends_with(number) && IsOnOwnDisk(folder);
    return isRenamed ? Owner::thisMachineRenamed : Owner::another;
}

static bool HasOwners(const std::string& folder)
{
    return access((NativePath(folder) + lockName).c_str(), F_OK) == 0;
}

std::vector<std::string> FoldersWithOwners(const std::string& parent, std::string_view firstName)
{
    std::vector<std::string> folders;
    for (const std::string& name : ListFolder(NativePath(parent))) {
        const bool isNumbered = name.starts_with(firstName) && name.size() > firstName.size()
            && name.find_first_not_of("0123456789", firstName.size()) == name.npos;
        if (isNumbered && HasOwners(parent + "\\" + name))
            folders.push_back(parent + "\\" + name);
    }
    std::ranges::sort(
        folders, {}, [](const std::string& folder) { return std::pair(folder.size(), folder); });
    return folders;
}

static FilePointer Hold(const std::string& native, int flags)
{
    const int file = open(native.c_str(), O_RDWR | O_NOFOLLOW | O_CLOEXEC | flags, 0600);
    FilePointer lock(file < 0 ? nullptr : fdopen(file, "r+"));
    const bool isLocked = lock && LockForOwner(file);
    if (isLocked && access(native.c_str(), F_OK) == 0)
        return lock;
    const bool hasOwner = isLocked || errno == EAGAIN; // the last one may have taken it away just before
    FailedWith(hasOwner ? ERROR_NOT_OWNER : ErrorOf(errno));
    return nullptr;
}

FilePointer HoldFolder(const std::string& folder) { return Hold(NativePath(folder) + lockName, 0); }

FilePointer HoldFile(const std::string& path) { return Hold(NativePath(path), O_CREAT); }

// Nobody takes it for a folder of this kind before its file is there.
static bool MakeFolder(const std::string& native)
{
    rmdir(native.c_str()); // an empty one is what a server may leave of a removed one
    if (mkdir(native.c_str(), S_IRWXU) != 0)
        return false;
    const int file = open((native + lockName).c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0 && errno == ENOENT)
        errno = EEXIST; // another program was quicker, and has made it anew
    return file >= 0 && close(file) == 0;
}

static OwnFolder NewFolder(const std::string& parent, std::string_view firstName)
{
    for (int number = 1;; number++) {
        const std::string folder = parent + "\\" + std::string(firstName) + std::to_string(number);
        const std::string native = NativePath(folder);
        if (!MakeFolder(native)) {
            if (errno != EEXIST)
                return {};
        } else if (FilePointer lock = HoldFolder(folder)) {
            return { folder, std::move(lock) };
        } else if (GetLastError() != ERROR_NOT_OWNER) { // else another program was quicker, and has it now
            std::error_code failure;
            std::filesystem::remove_all(native, failure);
            return {};
        }
    }
}

OwnFolder TakeFolder(
    const std::string& parent, std::string_view firstName, bool (*isKept)(const std::string& name))
{
    std::vector<std::string> folders = FoldersWithOwners(parent, firstName);
    std::ranges::stable_sort(folders, {}, LastOwnerOf);
    std::erase_if(folders, [&](const std::string& folder) {
        return LastOwnerOf(folder) == Owner::another
            && std::ranges::any_of(ListFolder(NativePath(folder)), isKept);
    });
    OwnFolder own;
    for (const std::string& folder : folders) {
        if ((own.lock = HoldFolder(folder))) {
            own.path = folder;
            break;
        }
    }
    if (!own.lock)
        own = NewFolder(parent, firstName);
    if (own.lock && ftruncate(fileno(own.lock.get()), 0) == 0) {
        fputs(ThisMachine().c_str(), own.lock.get());
        fflush(own.lock.get());
    }
    return own;
}
