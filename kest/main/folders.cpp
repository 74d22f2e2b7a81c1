#include "kest/main/folders.h"

#include "kest/generic/include/text.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/unsaved.h"

#include <algorithm>
#include <windows.h>

static bool IsFolder(const std::string& path)
{
    DWORD attributes = GetFileAttributesA(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && (attributes & FILE_ATTRIBUTE_DIRECTORY);
}

bool CreateFolderPath(const std::string& folder)
{
    for (size_t end = 0; end < folder.size();) {
        end = std::min(folder.find_first_of("\\/", end + 1), folder.size());
        std::string part = folder.substr(0, end);
        if (!IsFolder(part))
            CreateDirectoryA(part.c_str(), nullptr);
    }
    return !folder.empty() && IsFolder(folder);
}

bool SetSnapshotFolder(const std::string& folder)
{
    if (!CreateFolderPath(folder))
        return false;
    SimSettings.PATH_SNP = folder;
    return true;
}

std::string FullPath(const std::string& path)
{
    char full[MAX_PATH] = "";
    DWORD length = GetFullPathNameA(path.c_str(), sizeof full, full, nullptr);
    if (length == 0 || length >= sizeof full)
        return "";
    std::string result = full;
    std::ranges::replace(result, '/', '\\');
    while (result.ends_with('\\'))
        result.pop_back();
    return result;
}

static std::string FromSystem(DWORD (*get)(DWORD, LPSTR))
{
    char path[MAX_PATH] = "";
    return get(sizeof path, path) < sizeof path ? path : "";
}

static std::string FromEnvironment(const char* name)
{
    char path[MAX_PATH] = "";
    return GetEnvironmentVariableA(name, path, sizeof path) < sizeof path ? path : "";
}

// Both are full paths. The folder itself counts too.
static bool IsAbove(const std::string& folder, const std::string& path)
{
    return path.size() >= folder.size() && SameIgnoringCase(path.substr(0, folder.size()), folder)
        && (path.size() == folder.size() || path[folder.size()] == '\\');
}

static bool BelongsToTheProgram(const std::string& folder, std::vector<std::string> others)
{
    bool isRoot = folder.find('\\') == folder.npos;
    if (isRoot)
        return false;
    others.push_back(FromSystem(GetTempPathA));
    others.push_back(
        FromSystem([](DWORD size, LPSTR path) { return DWORD(GetWindowsDirectoryA(path, size)); }));
    others.push_back(FromEnvironment("HOME"));
    others.push_back(FromEnvironment("USERPROFILE"));
    return std::ranges::none_of(
        others, [&](const std::string& other) { return !other.empty() && IsAbove(folder, FullPath(other)); });
}

// After a crash it is all that is left of an author's work.
static bool IsUnsavedWork(const std::string& folder, const std::string& name)
{
    return SameIgnoringCase(name, workingCopyName) || name.ends_with(unsavedNote)
        || !UnsavedFile(folder + "\\" + name).empty();
}

bool PurgeFolder(const std::string& folder, const std::vector<std::string>& inUse)
{
    std::string full = folder.empty() ? "" : FullPath(folder);
    if (full.empty() || !BelongsToTheProgram(full, inUse))
        return false;
    WIN32_FIND_DATAA found;
    HANDLE search = FindFirstFileA((full + "\\*").c_str(), &found);
    if (search == INVALID_HANDLE_VALUE)
        return true;
    do {
        if (found.dwFileAttributes & FILE_ATTRIBUTE_DIRECTORY)
            continue;
        if (IsUnsavedWork(full, found.cFileName))
            continue;
        std::string path = full + "\\" + found.cFileName;
        SetFileAttributesA(path.c_str(), FILE_ATTRIBUTE_NORMAL);
        DeleteFileA(path.c_str());
    } while (FindNextFileA(search, &found));
    FindClose(search);
    return true;
}
