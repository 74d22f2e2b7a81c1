// The current folder, full paths, folders made and removed.
#include <cstring>
#include <filesystem>
#include <openfile.h>
#include <sys/stat.h>
#include <unistd.h>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/files/failure.h"
#include "platform/files/paths.h"

using namespace Layer;

static std::string CurrentFolder()
{
    std::error_code failure;
    return ShownPath(std::filesystem::current_path(failure));
}

DWORD GetCurrentDirectoryA(DWORD size, LPSTR buffer) { return GiveText(CurrentFolder(), buffer, size); }

BOOL SetCurrentDirectoryA(LPCSTR path)
{
    std::string native = NativePath(path ? path : "");
    return chdir(native.c_str()) == 0 ? TRUE : Failed(native);
}

static std::string FullPath(const std::string& path)
{
    PathParts parts = SplitPath(path);
    bool startsHere = !parts.rooted && (!parts.drive || parts.drive == 'c');
    if (startsHere)
        parts = SplitPath(CurrentFolder() + "\\" + path.substr(parts.drive ? 2 : 0));
    std::string full = parts.drive ? std::string { UpperCase(parts.drive), ':' } : "C:";
    for (const std::string& name : parts.names)
        full += "\\" + name;
    return full.size() > 2 ? full : full + "\\";
}

DWORD GetFullPathNameA(LPCSTR path, DWORD size, LPSTR buffer, LPSTR* fileName)
{
    if (!path || !*path) {
        SetLastError(ERROR_INVALID_NAME);
        return 0;
    }
    std::string full = FullPath(path);
    bool isFolder = strchr("\\/", path[strlen(path) - 1]);
    if (isFolder && !full.ends_with('\\'))
        full += '\\';
    DWORD length = GiveText(full, buffer, size);
    if (fileName)
        *fileName = length > full.size() || isFolder ? nullptr : buffer + full.rfind('\\') + 1;
    return length;
}

BOOL CreateDirectoryA(LPCSTR path, SECURITY_ATTRIBUTES*)
{
    std::string native = NativePath(path ? path : "");
    return mkdir(native.c_str(), 0777) == 0 ? TRUE : Failed(native);
}

BOOL RemoveDirectoryA(LPCSTR path)
{
    std::string native = NativePath(path ? path : "");
    return rmdir(native.c_str()) == 0 ? TRUE : Failed(native);
}
