#include <ownfolder.h>

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/files/failure.h"
#include "platform/files/owner.h"
#include "platform/files/paths.h"

using namespace Layer;

constexpr const char* lockName = "/.owner"; // holds the name of the machine that has made the folder

// One byte beyond all content: some servers let nobody else read what is locked. Trainers of any version, on
// any machine, must lock the same one. Only this kind of lock is known to other machines and to the server.
bool Layer::LockForOwner(int file)
{
    struct flock byte = {};
    byte.l_type = F_WRLCK;
    byte.l_whence = SEEK_SET;
    byte.l_start = 1 << 30;
    byte.l_len = 1;
    if (fcntl(file, F_OFD_SETLK, &byte) == 0)
        return true;
    // Some file servers say EACCES where the lock is taken, some disks where locks are impossible.
    if (errno == EACCES && fcntl(file, F_OFD_GETLK, &byte) == 0 && byte.l_type != F_UNLCK)
        errno = EAGAIN;
    return false;
}

static std::string ThisMachine()
{
    char name[256] = "";
    gethostname(name, sizeof name - 1);
    return name;
}

static bool IsFromHere(const std::string& folder)
{
    const std::string owner = ReadWholeFile(folder + lockName).value_or("");
    return owner.substr(0, owner.find('\n')) == ThisMachine(); // earlier versions wrote more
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
    const bool hasOwner = isLocked || errno == EAGAIN; // its last owner may have deleted it just before
    FailedWith(hasOwner ? ERROR_NOT_OWNER : ErrorOf(errno));
    return nullptr;
}

FilePointer HoldFolder(const std::string& folder) { return Hold(NativePath(folder) + lockName, 0); }

FilePointer HoldFile(const std::string& path) { return Hold(NativePath(path), O_CREAT); }

// Without its lock file the folder doesn't count as one that has an owner.
static bool MakeFolder(const std::string& native)
{
    rmdir(native.c_str()); // an empty one is what a server may leave of a removed one
    if (mkdir(native.c_str(), S_IRWXU) != 0)
        return false;
    const int file = open((native + lockName).c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0) {
        if (errno == ENOENT)
            errno = EEXIST; // another program was quicker, and has made it anew
        return false;
    }
    dprintf(file, "%s", ThisMachine().c_str());
    return close(file) == 0;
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

OwnFolder TakeFolder(const std::string& parent, std::string_view firstName)
{
    std::vector<std::string> folders = FoldersWithOwners(parent, firstName);
    std::ranges::stable_partition(folders, IsFromHere);
    for (const std::string& folder : folders) {
        if (FilePointer lock = HoldFolder(folder))
            return { folder, std::move(lock) };
    }
    return NewFolder(parent, firstName);
}
