// What the file dialogs know of folders and names, apart from any window.
#pragma once

#include <optional>
#include <string>
#include <vector>
#include <winbase.h>

namespace Layer {

// "C:\folder\name", and "C:\" for a drive. A path that isn't whole counts from the folder.
std::string FullPathIn(const std::string& folder, const std::string& path);
std::string Joined(const std::string& folder, const std::string& name);
std::string ParentOf(const std::string& path); // a drive is its own
bool IsFolder(const std::string& path);
bool IsFile(const std::string& path);

bool FitsOne(std::string_view name, std::string_view patterns); // "*.bmp;*.png"

struct FolderEntry {
    std::string name;
    DWORD attributes;
};

// Its folders, then its links and the files that fit one of the patterns, "*.bmp;*.png"; both by name.
std::vector<FolderEntry> ListForDialog(const std::string& folder, const std::string& patterns);

// A drive, a folder above the given one, or that itself. The folders follow their drive in the list.
struct Location {
    std::string path;
    int depth;
};
std::vector<Location> LocationsAround(const std::string& folder);

}
