// Folders that the program makes and empties for itself.
#pragma once

#include <string>
#include <vector>

bool CreateFolderPath(const std::string& folder); // with the folders above it
bool SetSnapshotFolder(const std::string& folder); // makes it, and then it is PATH_SNP
std::string FullPath(const std::string& path);

// Deletes the files in a folder that belongs to the program alone. Whoever set it to a folder that holds
// other things loses nothing: a root, a home, the system's folders, the folders given here and all above them
// are left alone.
bool PurgeFolder(const std::string& folder, const std::vector<std::string>& inUse);
