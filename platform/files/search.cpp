// Folders listed by pattern.
#include <algorithm>
#include <cstring>
#include <openfile.h>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/base/handles.h"
#include "platform/files/attributes.h"
#include "platform/files/failure.h"
#include "platform/files/names.h"
#include "platform/files/paths.h"
#include "platform/files/patterns.h"

using namespace Layer;

class Search : public KernelObject {
public:
    std::vector<WIN32_FIND_DATAA> found;
    size_t next = 0;
};

bool Layer::Matches(std::string_view name, std::string_view pattern)
{
    size_t at = 0, next = 0;
    size_t star = pattern.npos, behindStar = 0; // where to go on when the rest doesn't fit
    while (at < name.size()) {
        if (next < pattern.size() && pattern[next] == '*') {
            star = next++;
            behindStar = at;
        } else if (next < pattern.size()
            && (pattern[next] == '?' || LowerCase(pattern[next]) == LowerCase(name[at]))) {
            at++, next++;
        } else if (star != pattern.npos) {
            next = star + 1;
            at = ++behindStar;
        } else {
            return false;
        }
    }
    return pattern.find_first_not_of('*', next) == pattern.npos;
}

// Counted in 100 ns since 1601.
static FILETIME FileTime(const timespec& time)
{
    constexpr int64_t secondsTo1970 = 11'644'473'600;
    uint64_t ticks = uint64_t(time.tv_sec + secondsTo1970) * 10'000'000 + uint64_t(time.tv_nsec / 100);
    return { DWORD(ticks), DWORD(ticks >> 32) };
}

static void AddEntries(Search& search, const std::string& folder, const std::vector<std::string>& names,
    const std::string& pattern)
{
    for (const std::string& native : names) {
        std::string name = ShownName(native);
        struct stat status;
        if (name.size() >= MAX_PATH || !Matches(name, pattern)
            || stat((folder + "/" + native).c_str(), &status))
            continue;
        WIN32_FIND_DATAA& entry = search.found.emplace_back();
        entry.dwFileAttributes = AttributesOf(name, status);
        entry.ftCreationTime = FileTime(status.st_ctim);
        entry.ftLastAccessTime = FileTime(status.st_atim);
        entry.ftLastWriteTime = FileTime(status.st_mtim);
        entry.nFileSizeHigh = DWORD(uint64_t(status.st_size) >> 32);
        entry.nFileSizeLow = DWORD(status.st_size);
        strcpy(entry.cFileName, name.c_str());
    }
}

static bool ComesFirst(const WIN32_FIND_DATAA& first, const WIN32_FIND_DATAA& second)
{
    return lstrcmpiA(first.cFileName, second.cFileName) < 0;
}

HANDLE FindFirstFileA(LPCSTR path, WIN32_FIND_DATAA* found)
{
    std::string text = path ? path : "";
    size_t start = text.find_last_of("\\/:") + 1;
    std::string pattern = text.substr(start) == "*.*" ? "*" : text.substr(start);
    std::string folder = NativePath(start ? text.substr(0, start) : ".");
    auto search = std::make_shared<Search>();
    AddEntries(*search, folder, ListFolder(folder), pattern);
    if (folder == OwnDrive()) { // C: shows the system's root too, and has no parent
        std::vector<std::string> root = ListFolder("/");
        std::erase_if(root, IsTheUsers);
        AddEntries(*search, "/", root, pattern);
    } else {
        AddEntries(*search, folder, { ".", ".." }, pattern);
    }
    std::ranges::sort(search->found, ComesFirst);
    if (search->found.empty()) {
        errno = ENOENT;
        Failed(folder + "/" + pattern);
        return INVALID_HANDLE_VALUE;
    }
    HANDLE handle = NewHandle(search);
    FindNextFileA(handle, found);
    return handle;
}

BOOL FindNextFileA(HANDLE handle, WIN32_FIND_DATAA* found)
{
    auto search = FindObject<Search>(handle);
    if (!search)
        return FALSE;
    if (search->next == search->found.size())
        return FailedWith(ERROR_NO_MORE_FILES);
    *found = search->found[search->next++];
    return TRUE;
}

BOOL FindClose(HANDLE search) { return CloseHandle(search); }
