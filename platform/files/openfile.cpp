#include <openfile.h>

#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/files/failure.h"
#include "platform/files/owner.h"
#include "platform/files/paths.h"

static std::optional<std::string> ReadAll(FILE* file)
{
    std::string content;
    struct stat status;
    if (fstat(fileno(file), &status) == 0 && S_ISREG(status.st_mode))
        content.reserve(size_t(status.st_size));
    char block[65536];
    while (size_t size = fread(block, 1, sizeof block, file))
        content.append(block, size);
    if (ferror(file))
        return {};
    return content;
}

// Text files may come with line ends of two characters; their readers expect one.
static FilePointer WithPlainLineEnds(FilePointer file)
{
    std::string content = ReadAll(file.get()).value_or("");
    rewind(file.get());
    if (content.find("\r\n") == std::string::npos)
        return file;
    std::string plain;
    for (size_t at = 0; at < content.size(); at++) {
        if (content.compare(at, 2, "\r\n") != 0)
            plain += content[at];
    }
    FilePointer memory(fmemopen(nullptr, plain.size() + 1, "w+")); // its memory goes with it
    if (!memory || fwrite(plain.data(), 1, plain.size(), memory.get()) != plain.size())
        return nullptr;
    rewind(memory.get());
    return memory;
}

FilePointer OpenFilePath(const std::string& path, const char* mode)
{
    std::string native = NativePath(path);
    struct stat status;
    if (stat(native.c_str(), &status) == 0 && S_ISDIR(status.st_mode)) {
        errno = EISDIR;
        return nullptr;
    }
    std::string kind = mode;
    FilePointer file(fopen(native.c_str(), (kind + "e").c_str())); // e: outside programs don't inherit it
    bool readsText = kind == "r" || kind == "rt";
    return file && readsText ? WithPlainLineEnds(std::move(file)) : std::move(file);
}

std::optional<std::string> ReadWholeFile(const std::string& path)
{
    FilePointer file = OpenFilePath(path, "rb");
    if (!file)
        return {};
    return ReadAll(file.get());
}

static bool WriteAll(int file, std::string_view content)
{
    while (!content.empty()) {
        ssize_t size = write(file, content.data(), content.size());
        if (size < 0 && errno != EINTR)
            return false;
        if (size > 0)
            content.remove_prefix(size_t(size));
    }
    return fdatasync(file) == 0;
}

// A new file beside the target. Whoever finds it without its owner's lock takes it for a left-over.
static int OpenBeside(const std::string& target, std::string& beside)
{
    static std::atomic<int> count;
    for (int tries = 0; tries < 100; tries++) {
        beside = target + "." + std::to_string(getpid()) + "-" + std::to_string(count++) + ".new";
        const int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
        if (file < 0 && errno != EEXIST)
            return file;
        if (file < 0)
            continue; // another machine's process has the same number
        const bool isTaken = !Layer::LockForOwner(file) && errno == EAGAIN;
        if (!isTaken && access(beside.c_str(), F_OK) == 0)
            return file;
        close(file);
    }
    return -1;
}

// Owner, group and rights, as far as the disk allows. Another group than before gets no more than everybody.
static void KeepRights(int file, const struct stat& replaced)
{
    mode_t rights = replaced.st_mode & 0777;
    if (fchown(file, replaced.st_uid, replaced.st_gid) != 0 && fchown(file, -1, replaced.st_gid) != 0)
        rights = (rights & 0707) | (rights & 07) << 3;
    fchmod(file, rights);
}

// A program that was killed while it wrote has left its file, "target.PROCESS-COUNT.new".
static void RemoveLeftOvers(const std::string& target)
{
    const std::string folder = target.substr(0, target.rfind('/') + 1);
    const std::string start = target.substr(folder.size()) + ".";
    for (const std::string& name : Layer::ListFolder(folder.empty() ? "." : folder)) {
        int end = 0;
        if (!name.starts_with(start))
            continue;
        sscanf(name.c_str() + start.size(), "%*9d-%*9d.new%n", &end);
        if (end == 0 || start.size() + size_t(end) != name.size())
            continue;
        const int file = open((folder + name).c_str(), O_WRONLY | O_NOFOLLOW | O_CLOEXEC);
        if (file >= 0 && Layer::LockForOwner(file))
            unlink((folder + name).c_str());
        close(file);
    }
}

bool ReplaceWholeFile(const std::string& path, std::string_view content)
{
    std::string target = NativePath(path);
    if (target.empty())
        return Layer::FailedWith(ERROR_PATH_NOT_FOUND);
    if (char* behindLinks = realpath(target.c_str(), nullptr)) {
        target = behindLinks;
        free(behindLinks);
    }
    struct stat status;
    bool exists = stat(target.c_str(), &status) == 0;
    if (exists && !(S_ISREG(status.st_mode) && status.st_mode & S_IWUSR)) // rename doesn't check that
        return Layer::FailedWith(ERROR_ACCESS_DENIED);
    RemoveLeftOvers(target);
    std::string beside;
    const int file = OpenBeside(target, beside);
    if (file < 0)
        return Layer::Failed(target);
    if (exists)
        KeepRights(file, status);
    const bool isReplaced = WriteAll(file, content) && rename(beside.c_str(), target.c_str()) == 0;
    if (!isReplaced) {
        Layer::Failed(target);
        unlink(beside.c_str());
    }
    close(file); // the lock has lasted until nobody can mistake the file
    return isReplaced;
}
