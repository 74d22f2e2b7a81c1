#include "platform/dialogs/folderlisting.h"

#include <algorithm>

#include "platform/base/codepage.h"
#include "platform/files/paths.h"
#include "platform/files/patterns.h"
#include "platform/shell/fileinfo.h"

namespace Layer {

std::string Joined(const std::string& folder, const std::string& name)
{
    return folder + (folder.ends_with('\\') ? "" : "\\") + name;
}

std::string FullPathIn(const std::string& folder, const std::string& path)
{
    PathParts parts = SplitPath(path);
    if (parts.drive && !parts.rooted)
        parts = SplitPath(path.substr(0, 2) + "\\" + path.substr(2));
    else if (!parts.drive)
        parts = SplitPath(parts.rooted ? folder.substr(0, 2) + path : Joined(folder, path));
    std::string full = { UpperCase(parts.drive), ':', '\\' };
    for (const std::string& name : parts.names)
        full = Joined(full, name);
    return full;
}

std::string ParentOf(const std::string& path) { return FullPathIn(path, ".."); }

bool IsFolder(const std::string& path)
{
    const DWORD attributes = GetFileAttributesA(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && attributes & FILE_ATTRIBUTE_DIRECTORY;
}

bool IsFile(const std::string& path)
{
    return !(GetFileAttributesA(path.c_str()) & FILE_ATTRIBUTE_DIRECTORY);
}

bool FitsOne(std::string_view name, std::string_view patterns)
{
    while (!patterns.empty()) {
        const std::string_view pattern = patterns.substr(0, patterns.find(';'));
        if (Matches(name, pattern == "*.*" ? "*" : pattern))
            return true;
        patterns.remove_prefix(std::min(patterns.find_first_not_of("; ", pattern.size()), patterns.size()));
    }
    return false;
}

std::vector<FolderEntry> ListForDialog(const std::string& folder, const std::string& patterns)
{
    std::vector<FolderEntry> entries;
    WIN32_FIND_DATAA found;
    const HANDLE search = FindFirstFileA(Joined(folder, "*").c_str(), &found);
    if (search == INVALID_HANDLE_VALUE)
        return entries;
    do {
        const std::string_view name = found.cFileName;
        const bool isHidden = name.starts_with('.') || found.dwFileAttributes & FILE_ATTRIBUTE_HIDDEN;
        if (!isHidden
            && (found.dwFileAttributes & FILE_ATTRIBUTE_DIRECTORY || IsLinkName(name)
                || FitsOne(name, patterns)))
            entries.push_back({ found.cFileName, found.dwFileAttributes });
    } while (FindNextFileA(search, &found));
    FindClose(search);
    std::ranges::stable_partition(
        entries, [](const FolderEntry& entry) { return entry.attributes & FILE_ATTRIBUTE_DIRECTORY; });
    return entries;
}

std::vector<Location> LocationsAround(const std::string& folder)
{
    const PathParts parts = SplitPath(folder);
    const DWORD drives = GetLogicalDrives();
    std::vector<Location> locations;
    for (char letter = 'A'; letter <= 'Z'; letter++) {
        if (!(drives >> (letter - 'A') & 1))
            continue;
        locations.push_back({ { letter, ':', '\\' }, 0 });
        for (size_t i = 0; letter == UpperCase(parts.drive) && i < parts.names.size(); i++)
            locations.push_back({ Joined(locations.back().path, parts.names[i]), int(i + 1) });
    }
    return locations;
}

}
