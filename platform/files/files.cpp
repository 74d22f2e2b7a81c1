// Files as wholes: deleted, moved, copied, their attributes, names for temporary ones.
#include <fcntl.h>
#include <filesystem>
#include <openfile.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/files/attributes.h"
#include "platform/files/failure.h"
#include "platform/files/names.h"
#include "platform/files/paths.h"

using namespace Layer;

DWORD Layer::AttributesOf(const std::string& name, const struct stat& status)
{
    DWORD attributes = 0;
    if (S_ISDIR(status.st_mode))
        attributes |= FILE_ATTRIBUTE_DIRECTORY;
    else if (!(status.st_mode & S_IWUSR))
        attributes |= FILE_ATTRIBUTE_READONLY;
    if (name.starts_with('.') && name != "." && name != "..")
        attributes |= FILE_ATTRIBUTE_HIDDEN;
    return attributes ? attributes : FILE_ATTRIBUTE_NORMAL;
}

DWORD GetFileAttributesA(LPCSTR path)
{
    std::string native = NativePath(path ? path : "");
    struct stat status;
    if (stat(native.c_str(), &status) == 0)
        return AttributesOf(native.substr(native.rfind('/') + 1), status);
    Failed(native);
    return INVALID_FILE_ATTRIBUTES;
}

// Only the read-only attribute can be changed: hidden files are those whose name starts with a dot.
BOOL SetFileAttributesA(LPCSTR path, DWORD attributes)
{
    std::string native = NativePath(path ? path : "");
    struct stat status;
    if (stat(native.c_str(), &status) != 0)
        return Failed();
    if (S_ISDIR(status.st_mode))
        return TRUE;
    bool readOnly = attributes & FILE_ATTRIBUTE_READONLY;
    mode_t rights = readOnly ? status.st_mode & ~0222 : status.st_mode | S_IWUSR;
    return chmod(native.c_str(), rights & 0777) == 0 ? TRUE : Failed();
}

BOOL DeleteFileA(LPCSTR path)
{
    DWORD attributes = GetFileAttributesA(path);
    if (attributes == INVALID_FILE_ATTRIBUTES)
        return FALSE;
    if (attributes & (FILE_ATTRIBUTE_READONLY | FILE_ATTRIBUTE_DIRECTORY))
        return FailedWith(ERROR_ACCESS_DENIED);
    return unlink(NativePath(path).c_str()) == 0 ? TRUE : Failed();
}

BOOL MoveFileA(LPCSTR from, LPCSTR to)
{
    if (!from || !to || !*from || !*to)
        return FailedWith(ERROR_PATH_NOT_FOUND);
    std::string source = NativePath(from), target = NativePath(to);
    PathParts asked = SplitPath(to);
    if (target == source && !asked.names.empty()) // only the letters' case changes
        target = target.substr(0, target.rfind('/') + 1) + NativeName(asked.names.back());
    else if (access(target.c_str(), F_OK) == 0)
        return FailedWith(ERROR_ALREADY_EXISTS);
    if (rename(source.c_str(), target.c_str()) == 0)
        return TRUE;
    if (errno != EXDEV)
        return Failed();
    return CopyFileA(from, to, TRUE) && unlink(source.c_str()) == 0;
}

BOOL CopyFileA(LPCSTR from, LPCSTR to, BOOL failIfExists)
{
    std::optional<std::string> content = from ? ReadWholeFile(from) : std::nullopt;
    if (!content)
        return Failed();
    DWORD there = GetFileAttributesA(to);
    if (there != INVALID_FILE_ATTRIBUTES && failIfExists)
        return FailedWith(ERROR_FILE_EXISTS);
    if (!to || !ReplaceWholeFile(to, *content))
        return FailedWith(there == INVALID_FILE_ATTRIBUTES ? ERROR_PATH_NOT_FOUND : ERROR_ACCESS_DENIED);
    std::error_code failure;
    std::string source = NativePath(from), target = NativePath(to);
    std::filesystem::last_write_time(target, std::filesystem::last_write_time(source, failure), failure);
    return SetFileAttributesA(to, GetFileAttributesA(from));
}

DWORD GetTempPathA(DWORD size, LPSTR buffer)
{
    std::error_code failure;
    std::string folder = std::filesystem::temp_directory_path(failure);
    return GiveText(ShownPath(failure ? "/tmp" : folder) + "\\", buffer, size);
}

static std::string TempFileName(const std::string& folder, LPCSTR prefix, UINT number)
{
    char name[16];
    snprintf(name, sizeof name, "%.3s%X.TMP", prefix ? prefix : "", number & 0xFFFF);
    return folder.ends_with('\\') ? folder + name : folder + "\\" + name;
}

// A number of zero asks for a name that is free; its file is made, so that nobody else gets it.
UINT GetTempFileNameA(LPCSTR folder, LPCSTR prefix, UINT number, LPSTR buffer)
{
    if (number) {
        GiveText(TempFileName(folder, prefix, number), buffer, MAX_PATH);
        return number;
    }
    static UINT next = UINT(getpid());
    for (int tries = 0; tries < 0xFFFF; tries++) {
        UINT candidate = 1 + next++ % 0xFFFF;
        std::string path = TempFileName(folder, prefix, candidate);
        int file = open(NativePath(path).c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0666);
        if (file < 0 && errno == EEXIST)
            continue;
        if (file < 0)
            break;
        close(file);
        GiveText(path, buffer, MAX_PATH);
        return candidate;
    }
    return UINT(Failed());
}
